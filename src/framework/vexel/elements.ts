import type { ComponentInstance } from './componentInstance';

export enum ElementKind {
  Empty = 0,
  Text = 1,
  Tag = 2,
  Component = 3,
  Fragment = 4,
}

export const Fragment = Symbol('Fragment');

export type ElementKey = string | number;
export type Props = Record<string, unknown>;

export type EmptyElement = { type: ElementKind.Empty; target: Text | undefined };
export type TextElement = { type: ElementKind.Text; value: string; target: Text | undefined };
export type TagElement = {
  type: ElementKind.Tag;
  tag: string;
  key: ElementKey | undefined;
  props: Props;
  children: VirtualElement[];
  target: HTMLElement | SVGElement | undefined;
};
export type ComponentElement = {
  type: ElementKind.Component;
  Component: AnyComponent;
  key: ElementKey | undefined;
  props: Props;
  /** Created when the element is mounted, or taken over from the element that it replaces. */
  componentInstance: ComponentInstance | undefined;
};
export type FragmentElement = { type: ElementKind.Fragment; key: undefined; children: VirtualElement[] };

export type ParentElement = TagElement | ComponentElement | FragmentElement;
export type VirtualElement = EmptyElement | TextElement | ParentElement;

/** Everything that a component can return and that an element can contain. */
export type VexelNode = VirtualElement | string | number | boolean | null | undefined | readonly VexelNode[];

export type Component<OwnProps = object> = {
  (props: OwnProps): VexelNode;
  /** For a wrapper: the name of the component inside. */
  innerDebugName?: string;
  /** Set by `memo`: a parent's render reaches the component only when its props differ. */
  isMemo?: true;
  /** The template for clones of the component's output, and how often it has been mounted. */
  template?: TagElement;
  mountCount?: number;
};
/** Any component, whatever its props. */
export type AnyComponent = Component<never>;

export const NO_PROPS: Props = Object.freeze({});

export function createElement(type: typeof Fragment, props?: object | null, ...children: VexelNode[]): FragmentElement;
export function createElement<OwnProps extends object>(
  type: Component<OwnProps>,
  props?: OwnProps | null,
  ...children: VexelNode[]
): ComponentElement;
export function createElement(type: string, props?: object | null, ...children: VexelNode[]): TagElement;
export function createElement(
  type: typeof Fragment | AnyComponent | string,
  props?: object | null,
  ...children: VexelNode[]
): ParentElement {
  if (typeof type === 'string') {
    const tagProps = (props as Props | null | undefined) ?? NO_PROPS;
    return {
      type: ElementKind.Tag,
      tag: type,
      key: tagProps.key as ElementKey | undefined,
      props: tagProps,
      children: normalizeChildren(children),
      target: undefined,
    };
  }

  if (type === Fragment) {
    return { type: ElementKind.Fragment, key: undefined, children: normalizeOutput(children) };
  }

  const componentProps = (props as Props | null | undefined) ?? {};
  if (children.length) componentProps.children = children.length === 1 ? children[0] : children;
  return {
    type: ElementKind.Component,
    Component: type as AnyComponent,
    key: componentProps.key as ElementKey | undefined,
    props: componentProps,
    componentInstance: undefined,
  };
}

/**
 * Turns the output of a component or the content of a fragment into a list of elements. The list is never empty, since
 * its first node marks the place in the page.
 */
export function normalizeOutput(output: VexelNode): VirtualElement[] {
  if (isParentElement(output)) return [output];

  const elements = normalizeChildren([output], true);
  return elements.length ? elements : [createEmpty()];
}

/**
 * Removes empty values at the end of a list and turns others into empty elements. This way, the position of a child
 * doesn't depend on whether the children before it are shown.
 */
function normalizeChildren(children: readonly VexelNode[], shouldKeepOne = false): VirtualElement[] {
  // Most calls pass only elements, a single text, or a single list of elements. These are quick to handle.
  if (isElementList(children)) return children;
  if (children.length === 1) {
    const [child] = children;
    if (typeof child === 'string' && child) return [createText(child)];
    // The list is copied, since its owner may show it elsewhere as well.
    if (Array.isArray(child) && child.length && isElementList(child)) return child.slice();
  }

  const elements: VirtualElement[] = [];
  appendNormalized(elements, children, shouldKeepOne);
  return elements;
}

function isElementList(list: readonly VexelNode[]): list is ParentElement[] {
  for (let i = 0; i < list.length; i++) {
    if (!isParentElement(list[i])) return false;
  }
  return true;
}

function appendNormalized(elements: VirtualElement[], children: readonly VexelNode[], shouldKeepOne: boolean) {
  let { length } = children;
  while (length > 0 && isEmptyValue(children[length - 1])) length--;
  if (!length && shouldKeepOne && children.length) length = 1;

  for (let i = 0; i < length; i++) {
    const child = children[i];
    if (isParentElement(child)) {
      elements.push(child);
    } else if (isEmptyValue(child)) {
      elements.push(createEmpty());
    } else if (Array.isArray(child)) {
      appendNormalized(elements, child, shouldKeepOne);
    } else {
      elements.push(createText(String(child)));
    }
  }
}

function createText(value: string): TextElement {
  return { type: ElementKind.Text, value, target: undefined };
}

function createEmpty(): EmptyElement {
  return { type: ElementKind.Empty, target: undefined };
}

function isEmptyValue(value: unknown) {
  return !value && value !== 0;
}

export function isParentElement(value: unknown): value is ParentElement {
  return typeof value === 'object' && value !== null && (value as VirtualElement).type >= ElementKind.Tag;
}

/** Whether the new element needs new nodes or a new instance, because those of the old one don't fit. */
export function hasElementChanged(a: VirtualElement, b: VirtualElement) {
  if (a.type !== b.type) return true;

  switch (a.type) {
    case ElementKind.Tag:
      return a.tag !== (b as TagElement).tag || a.key !== (b as TagElement).key;
    case ElementKind.Component:
      return a.Component !== (b as ComponentElement).Component || a.key !== (b as ComponentElement).key;
    default:
      return false;
  }
}

/** Copies an element in order to show it in another place as well. */
export function copyElement(element: VirtualElement): VirtualElement {
  switch (element.type) {
    case ElementKind.Component:
      return { ...element, componentInstance: undefined };
    case ElementKind.Fragment:
      return { ...element, children: element.children.map(copyElement) };
    case ElementKind.Tag:
      return { ...element, children: element.children.map(copyElement), target: undefined };
    default:
      return { ...element, target: undefined };
  }
}

export function isSoleText(elements: VirtualElement[]): elements is [TextElement] {
  return elements.length === 1 && elements[0].type === ElementKind.Text;
}
