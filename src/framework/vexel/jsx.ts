// What JSX accepts. Most props are set as properties of the node, so their names and types are those of the DOM itself.
import type { AnyComponent, ElementKey, VexelNode, VirtualElement } from './elements';

type Scalar = string | number | boolean;

/** The types of events by the names in handler props: `Blur` belongs to `onBlur`. */
type EventTypes = {
  AnimationCancel: AnimationEvent;
  AnimationEnd: AnimationEvent;
  AnimationIteration: AnimationEvent;
  AnimationStart: AnimationEvent;
  AuxClick: MouseEvent;
  BeforeInput: InputEvent;
  Blur: FocusEvent;
  CanPlay: Event;
  CanPlayThrough: Event;
  Change: Event;
  Click: MouseEvent;
  CompositionEnd: CompositionEvent;
  CompositionStart: CompositionEvent;
  CompositionUpdate: CompositionEvent;
  ContextMenu: MouseEvent;
  Copy: ClipboardEvent;
  Cut: ClipboardEvent;
  DoubleClick: MouseEvent;
  Drag: DragEvent;
  DragEnd: DragEvent;
  DragEnter: DragEvent;
  DragLeave: DragEvent;
  DragOver: DragEvent;
  DragStart: DragEvent;
  Drop: DragEvent;
  DurationChange: Event;
  Emptied: Event;
  Ended: Event;
  Error: Event;
  Focus: FocusEvent;
  Input: InputEvent;
  KeyDown: KeyboardEvent;
  KeyPress: KeyboardEvent;
  KeyUp: KeyboardEvent;
  Load: Event;
  LoadedData: Event;
  LoadedMetadata: Event;
  LoadStart: Event;
  MouseDown: MouseEvent;
  MouseEnter: MouseEvent;
  MouseLeave: MouseEvent;
  MouseMove: MouseEvent;
  MouseOut: MouseEvent;
  MouseOver: MouseEvent;
  MouseUp: MouseEvent;
  Paste: ClipboardEvent;
  Pause: Event;
  Play: Event;
  Playing: Event;
  PointerCancel: PointerEvent;
  PointerDown: PointerEvent;
  PointerEnter: PointerEvent;
  PointerLeave: PointerEvent;
  PointerMove: PointerEvent;
  PointerUp: PointerEvent;
  Progress: Event;
  RateChange: Event;
  Reset: Event;
  Scroll: Event;
  Seeked: Event;
  Seeking: Event;
  Select: Event;
  Stalled: Event;
  Submit: SubmitEvent;
  Suspend: Event;
  TimeUpdate: Event;
  TouchCancel: TouchEvent;
  TouchEnd: TouchEvent;
  TouchMove: TouchEvent;
  TouchStart: TouchEvent;
  TransitionEnd: TransitionEvent;
  TransitionStart: TransitionEvent;
  VolumeChange: Event;
  Waiting: Event;
  Wheel: WheelEvent;
};

/** An event as the handler of an element gets it. */
export type ElementEvent<Node, Type = Event> = Type & { readonly currentTarget: Node };

type EventProps<Node> = {
  [Name in keyof EventTypes as `on${Name}` | `on${Name}Capture`]?: (
    event: ElementEvent<Node, EventTypes[Name]>,
  ) => void;
};

type IsSame<A, B> = (<T>() => T extends A ? 1 : 2) extends <T>() => T extends B ? 1 : 2 ? true : false;
type IsWritable<Node, Name extends keyof Node> = IsSame<
  { [Key in Name]: Node[Key] },
  { -readonly [Key in Name]: Node[Key] }
>;
type NonProps =
  'className' | 'innerHTML' | 'outerHTML' | 'innerText' | 'outerText' | 'textContent' | 'nodeValue' | 'form';
type NodePropNames<Node> = {
  [Name in keyof Node]-?: NonNullable<Node[Name]> extends Scalar
    ? Name extends NonProps
      ? never
      : IsWritable<Node, Name> extends true
        ? Name
        : never
    : never;
}[keyof Node];

type NodeProps<Node> = { [Name in NodePropNames<Node>]?: NonNullable<Node[Name]> };

type AttributeProps = {
  [Name in `data-${string}` | `aria-${string}`]?: Scalar;
};

/** The props that every element can have. */
export type CommonProps<Node> = AttributeProps & {
  key?: ElementKey;
  ref?: { current: Node | undefined } | ((node: Node | undefined) => void);
  className?: string;
  /** Style text as in a `style` attribute. */
  style?: string;
  role?: string;
  children?: VexelNode;
  dangerouslySetInnerHTML?: { __html: string };
  /** Treats the children as a list with keys: each child keeps its nodes when it moves in the list. */
  vexelFastList?: boolean;
  /** Inside a `vexelFastList`, a child isn't moved as long as its order key stays the same. */
  vexelOrderKey?: number | string;
};

type FormProps = {
  autoPlay?: boolean;
  autoComplete?: string;
  form?: string;
  defaultValue?: string | number;
  defaultChecked?: boolean;
  value?: string | number;
  /** The field shows only what its props say, also between two renders. */
  vexelExperimentControlled?: boolean;
};

/** Props of an HTML element: `HtmlProps<HTMLButtonElement>`. */
export type HtmlProps<Node extends HTMLElement> = CommonProps<Node> &
  EventProps<Node> &
  Omit<NodeProps<Node>, keyof FormProps | 'contentEditable' | 'role' | 'style'> &
  FormProps & { contentEditable?: boolean | 'true' | 'false' | 'plaintext-only' } & FrameProps<Node>;

/** The type of `sandbox` in the DOM is a list, but it can be set as a text. */
type FrameProps<Node> = Node extends HTMLIFrameElement ? { sandbox?: string } : unknown;

type SvgAttributeName =
  | 'attributeName'
  | 'begin'
  | 'clip-path'
  | 'clip-rule'
  | 'clipPathUnits'
  | 'cx'
  | 'cy'
  | 'd'
  | 'dur'
  | 'dx'
  | 'dy'
  | 'end'
  | 'fill'
  | 'fill-opacity'
  | 'fill-rule'
  | 'filter'
  | 'font-family'
  | 'font-size'
  | 'font-weight'
  | 'from'
  | 'gradientTransform'
  | 'gradientUnits'
  | 'height'
  | 'href'
  | 'id'
  | 'mask'
  | 'offset'
  | 'opacity'
  | 'patternUnits'
  | 'points'
  | 'preserveAspectRatio'
  | 'r'
  | 'repeatCount'
  | 'rx'
  | 'ry'
  | 'stop-color'
  | 'stop-opacity'
  | 'stroke'
  | 'stroke-dasharray'
  | 'stroke-dashoffset'
  | 'stroke-linecap'
  | 'stroke-linejoin'
  | 'stroke-opacity'
  | 'stroke-width'
  | 'text-anchor'
  | 'to'
  | 'transform'
  | 'type'
  | 'values'
  | 'version'
  | 'viewBox'
  | 'width'
  | 'x'
  | 'x1'
  | 'x2'
  | 'xmlns'
  | 'y'
  | 'y1'
  | 'y2';

/** Props of an SVG element are its attributes, under their own names. */
export type SvgProps<Node extends SVGElement> = CommonProps<Node> &
  EventProps<Node> & { [Name in SvgAttributeName]?: string | number };

type HtmlElements = { [Tag in keyof HTMLElementTagNameMap]: HtmlProps<HTMLElementTagNameMap[Tag]> };
type SvgElements = {
  [Tag in Exclude<keyof SVGElementTagNameMap, keyof HTMLElementTagNameMap>]: SvgProps<SVGElementTagNameMap[Tag]>;
};

declare global {
  namespace JSX {
    type Element = VirtualElement;
    type ElementType = keyof IntrinsicElements | AnyComponent;
    interface ElementChildrenAttribute {
      children: unknown;
    }
    interface IntrinsicAttributes {
      key?: ElementKey;
      vexelOrderKey?: number | string;
    }
    interface IntrinsicElements extends HtmlElements, SvgElements {}
  }
}
