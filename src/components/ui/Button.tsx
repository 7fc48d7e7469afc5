/*
 * Renders a button, or a link if there is an `href`, with the same classes and style for both. A
 * press of the button takes one of two paths to `onClick`: mouse down and key down act at once, or
 * the browser's click does. Just one path is connected at a time, since a press would otherwise
 * act twice. Both end in `press`, which checks whether the button may act, calls the handler and
 * shows the clicked look for a moment.
 */
import Vexel, {
  HAS_COARSE_POINTER,
  PointerButton,
  type Ref,
  stopPropagation,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../framework';
import { joinClassNames, joinStyles } from '../../shared/classNames';
import { isPressKey } from './helpers/pressKey';
import Spinner, { type SpinnerColor } from './placeholders/Spinner';
import RippleEffect from './RippleEffect';
import './Button.scss';

export type ButtonProps = {
  /**
   * The element type depends on `href`, so a caller may pass a ref for the button alone or for
   * either element.
   */
  ref?: Ref<HTMLButtonElement | HTMLAnchorElement | undefined> | Ref<HTMLButtonElement | undefined>;
  type?: 'button' | 'submit' | 'reset';
  id?: string;
  children?: VexelNode;
  size?: 'default' | 'smaller' | 'tiny';
  color?:
    | 'primary'
    | 'secondary'
    | 'gray'
    | 'danger'
    | 'translucent'
    | 'translucent-white'
    | 'translucent-black'
    | 'translucent-bordered'
    | 'adaptive'
    | 'dark'
    | 'green';
  backgroundImage?: string;
  className?: string;
  round?: boolean;
  pill?: boolean;
  /** Makes the button only as wide as its content. */
  fluid?: boolean;
  isText?: boolean;
  /**
   * Replaces the content of a button with a spinner and blocks its presses, even with
   * `allowDisabledClick`.
   */
  isLoading?: boolean;
  isShiny?: boolean;
  withPremiumGradient?: boolean;
  ariaLabel?: string;
  ariaControls?: string;
  hasPopup?: boolean;
  /** Whether the menu that the button opens is open. */
  isExpanded?: boolean;
  /** Whether the setting that the button switches is on. */
  isPressed?: boolean;
  /**
   * A non-empty value renders a link. The browser then handles the click, and `onClick` and the
   * other mouse and focus handlers are not attached.
   */
  href?: string;
  download?: string;
  /**
   * Set through a class and `aria-disabled`, not the native attribute, so the element still
   * receives events and can hold the focus.
   */
  disabled?: boolean;
  /** Ignores presses like `disabled`, but looks like an active button. */
  nonInteractive?: boolean;
  /**
   * Lets `onClick` and `onMouseDown` run although the button is disabled or non-interactive.
   */
  allowDisabledClick?: boolean;
  /**
   * Makes the button act when the mouse button is released, not when it goes down. For actions that can't be undone.
   */
  noFastClick?: boolean;
  ripple?: boolean;
  faded?: boolean;
  tabIndex?: number;
  isRtl?: boolean;
  isRectangular?: boolean;
  /**
   * Keeps the browser's default for mouse down, such as moving the focus to the button.
   */
  noPreventDefault?: boolean;
  shouldStopPropagation?: boolean;
  style?: string;
  /**
   * Depending on the path, the event is a `mousedown`, a `click` or a `keydown` cast to
   * `MouseEvent`, so a handler can't count on coordinates.
   */
  onClick?: (event: MouseEvent) => void;
  onContextMenu?: (event: MouseEvent) => void;
  onMouseDown?: (event: MouseEvent) => void;
  onMouseUp?: (event: MouseEvent) => void;
  onMouseEnter?: (event: MouseEvent) => void;
  onMouseLeave?: (event: MouseEvent) => void;
  onFocus?: (event: FocusEvent) => void;
  onTransitionEnd?: (event: TransitionEvent) => void;
};

const CLICKED_CLASS_DURATION_MS = 400;

/**
 * Mouse users get a response as soon as the mouse button goes down, which feels
 * quicker. The press doesn't take the focus from a field in which the user is writing.
 */
const Button = ({
  ref,
  type = 'button',
  id,
  children,
  size = 'default',
  color = 'primary',
  backgroundImage,
  className,
  round,
  pill,
  fluid,
  isText,
  isLoading,
  isShiny,
  withPremiumGradient,
  ariaLabel,
  ariaControls,
  hasPopup,
  isExpanded,
  isPressed,
  href,
  download,
  disabled,
  nonInteractive,
  allowDisabledClick,
  noFastClick = color === 'danger',
  ripple,
  faded,
  tabIndex,
  isRtl,
  isRectangular,
  noPreventDefault,
  shouldStopPropagation,
  style,
  onClick,
  onContextMenu,
  onMouseDown,
  onMouseUp,
  onMouseEnter,
  onMouseLeave,
  onFocus,
  onTransitionEnd,
}: ButtonProps) => {
  const [isClicked, setIsClicked] = useState(false);

  // Decides the disabled look, the ripple and the hover and focus handlers. Loading is not part of
  // it.
  const isInteractive = !disabled && !nonInteractive;
  // A loading button can still be focused, so it must ignore presses.
  const canPress = !isLoading && (isInteractive || allowDisabledClick);
  // True if the browser's click triggers the action. A `danger` button gets here through the
  // default of `noFastClick`, unless the caller passes false.
  const isClickDriven = HAS_COARSE_POINTER || noFastClick;

  // The stop of propagation and the clicked look don't depend on `canPress`, so a disabled button
  // with `shouldStopPropagation` also keeps its press from the elements around it.
  const press = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    if (canPress) onClick?.(event as MouseEvent);
    if (shouldStopPropagation) event.stopPropagation();

    setIsClicked(true);
    setTimeout(() => setIsClicked(false), CLICKED_CLASS_DURATION_MS);
  });

  // Runs on both paths, and for each mouse button. A right press reaches `onMouseDown` but not
  // `press`. For the main button, `onMouseDown` runs before `onClick`.
  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    if (!noPreventDefault) event.preventDefault();
    if (canPress) onMouseDown?.(event);
    if (!isClickDriven && event.button === PointerButton.Main) press(event);
  });

  // Connected only if the button acts on mouse down. On the other path the browser turns Enter or
  // Space into a click, which calls `press`.
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (!isPressKey(event)) return;
    // If a submit button has no handler, the browser turns the key press into a click that submits the form.
    if (type === 'submit' && !onClick) return;

    // Without this the browser would also send a click, and Space could scroll the page. A submit
    // button keeps the default, so the form is still submitted after `onClick` has run.
    if (type !== 'submit') event.preventDefault();
    event.stopPropagation();
    // A held key sends repeated events. Their default is prevented above too, but only the first
    // one presses.
    if (!event.repeat) press(event);
  });

  const fullClassName = joinClassNames(
    'Button',
    className,
    size,
    color,
    round && 'round',
    pill && 'pill',
    fluid && 'fluid',
    !isInteractive && 'disabled',
    nonInteractive && 'non-interactive',
    allowDisabledClick && 'click-allowed',
    isText && 'text',
    isLoading && 'loading',
    ripple && 'has-ripple',
    faded && 'faded',
    isClicked && 'clicked',
    backgroundImage && 'with-image',
    isShiny && 'shiny',
    withPremiumGradient && 'premium',
    isRectangular && 'rectangular',
  );
  const fullStyle = joinStyles(backgroundImage && `background-image: url("${backgroundImage}")`, style) || undefined;
  const dir = isRtl ? 'rtl' : undefined;

  if (href) {
    return (
      <a
        ref={ref as Ref<HTMLAnchorElement | undefined>}
        id={id}
        className={fullClassName}
        href={href}
        title={ariaLabel}
        aria-label={ariaLabel}
        download={download}
        tabIndex={tabIndex}
        dir={dir}
        aria-controls={ariaControls}
        style={fullStyle}
        onTransitionEnd={onTransitionEnd}
      >
        {children}
        {ripple && isInteractive && <RippleEffect />}
      </a>
    );
  }

  return (
    <button
      ref={ref as Ref<HTMLButtonElement | undefined>}
      id={id}
      type={type}
      className={fullClassName}
      title={ariaLabel}
      aria-label={ariaLabel}
      aria-controls={ariaControls}
      aria-haspopup={hasPopup}
      aria-expanded={isExpanded}
      aria-pressed={isPressed}
      aria-disabled={isInteractive ? undefined : true}
      aria-busy={isLoading || undefined}
      tabIndex={tabIndex}
      dir={dir}
      style={fullStyle}
      onClick={isClickDriven ? press : shouldStopPropagation ? stopPropagation : undefined}
      onKeyDown={isClickDriven ? undefined : handleKeyDown}
      onMouseDown={handleMouseDown}
      onMouseUp={onMouseUp}
      onMouseEnter={isInteractive ? onMouseEnter : undefined}
      onMouseLeave={isInteractive ? onMouseLeave : undefined}
      onFocus={isInteractive ? onFocus : undefined}
      onContextMenu={onContextMenu}
      onTransitionEnd={onTransitionEnd}
    >
      {isLoading ? <Waiting color={isText ? 'blue' : 'white'} /> : children}
      {ripple && isInteractive && <RippleEffect />}
    </button>
  );
};

/**
 * `Button` uses this constant above its definition, which works because it is read during
 * rendering, after the module has been evaluated.
 */
const Waiting = ({ color }: { color: SpinnerColor }) => (
  <div dir="auto">
    {useTranslateFunction()('Please wait...')}
    <Spinner color={color} />
  </div>
);

export default Button;
