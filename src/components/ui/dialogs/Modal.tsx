import Vexel, {
  attachKeyHandlers,
  enterOverlayLayer,
  leaveOverlayLayer,
  type Ref,
  startHeavyAnimation,
  useDeferredEffect,
  useEffectWithPreviousDeps,
  useHistoryLayer,
  useImmediateEffect,
  useInstanceUniqueId,
  useMutatePhaseEffect,
  useOpenCloseTransition,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { holdFocus, trapFocus } from '../focus/dialogFocus';
import { useSecondPressGuard } from '../helpers/doubleClick';
import { freezeWhenClosed } from '../helpers/freezeWhenClosed';
import { findFocusedControl, pressControl } from '../helpers/pressFocusedControl';
import { useOutsideQuestion } from '../helpers/useReadingTime';
import IconButton from '../IconButton';
import Portal from '../Portal';
import { isWindowBlack } from './useFrontLayer';
import './Modal.scss';

export type ModalProps = {
  dialogRef?: Ref<HTMLDivElement | undefined>;
  title?: VexelNode;
  /** Replaces the default header. */
  header?: VexelNode;
  /** The name of the dialog for screen readers, if it has no visible title. */
  ariaLabel?: string;
  hasCloseButton?: boolean;
  className?: string;
  contentClassName?: string;
  isOpen?: boolean;
  isSlim?: boolean;
  noBackdrop?: boolean;
  noBackdropClose?: boolean;
  /**
   * An update has opened the dialog. A text field in which the user may be writing keeps the focus. Without a value, this
   * depends on whether they are writing just then.
   */
  isUnasked?: boolean;
  children?: VexelNode;
  style?: string;
  onClose?: () => void;
  /** Called for the browser's Back, in place of `onClose`. Returns true if the dialog stays open. */
  onBack?: () => boolean;
  onCloseAnimationEnd?: () => void;
  onEnter?: () => void;
  shouldSkipHistoryAnimations?: boolean;
};

const ANIMATION_DURATION_MS = 200;

const Modal = ({
  dialogRef,
  title,
  header,
  ariaLabel,
  hasCloseButton,
  className,
  contentClassName,
  isOpen = false,
  isSlim,
  noBackdrop,
  noBackdropClose,
  isUnasked,
  children,
  style,
  onClose,
  onBack,
  onCloseAnimationEnd,
  onEnter,
  shouldSkipHistoryAnimations,
}: ModalProps) => {
  const translate = useTranslateFunction();
  const ownRef = usePersistentRef<HTMLDivElement>();
  const boxRef = dialogRef ?? ownRef;
  const titleId = useInstanceUniqueId();
  const close = useStableCallback(() => onClose?.());
  const { isFromOutside, isInterrupting, isReadable } = useOutsideQuestion(isOpen, isUnasked !== undefined);
  const keepsTyping = isUnasked || isInterrupting;
  // The dialog stays dark while it closes, even if the viewer below it has already gone.
  const isDarkRef = usePersistentRef(false);
  useImmediateEffect(() => {
    if (isOpen) isDarkRef.current = isWindowBlack();
  }, [isOpen]);

  const { shouldRender, transitionClassNames } = useOpenCloseTransition(
    isOpen,
    onCloseAnimationEnd,
    shouldSkipHistoryAnimations,
    'fast',
    shouldSkipHistoryAnimations,
    undefined,
    shouldSkipHistoryAnimations,
  );

  const handleEnter = useStableCallback((event: KeyboardEvent) => {
    // The key that opened the dialog may still be held down.
    if (event.repeat) return true;

    const control = findFocusedControl(boxRef.current);
    if (!control && !onEnter) return false;

    event.preventDefault();
    if (control) pressControl(control);
    // A dialog that a link has opened ignores Enter, because the user may be typing something else.
    else if (!isFromOutside) onEnter?.();
    return true;
  });

  // The handlers are attached in the frame in which the dialog
  // opens. Otherwise the first key could reach the page below.
  useMutatePhaseEffect(
    () => (isOpen ? attachKeyHandlers({ onEsc: close, onEnter: handleEnter }) : undefined),
    [isOpen],
  );
  useSecondPressGuard(boxRef, isOpen);

  useDeferredEffect(() => {
    if (!isOpen) return undefined;

    const releaseTrap = trapFocus(boxRef.current!);
    enterOverlayLayer();
    return () => {
      leaveOverlayLayer();
      releaseTrap();
    };
  }, [isOpen]);
  useDeferredEffect(() => (isOpen ? holdFocus(boxRef.current!, keepsTyping) : undefined), [isOpen, keepsTyping]);

  useHistoryLayer({ isActive: isOpen, isInFront: true, onBack: onBack ?? close });

  useEffectWithPreviousDeps(
    ([wasOpen]) => {
      if (isOpen || wasOpen) startHeavyAnimation(ANIMATION_DURATION_MS);
      if (!isOpen) return undefined;

      document.body.classList.add('has-open-dialog');
      return () => document.body.classList.remove('has-open-dialog');
    },
    [isOpen],
  );

  if (!shouldRender) return undefined;

  return (
    <Portal>
      <div
        className={joinClassNames(
          'Modal',
          className,
          transitionClassNames,
          noBackdrop && 'transparent-backdrop',
          isSlim && 'slim',
          isDarkRef.current && 'component-theme-dark',
        )}
        dir={translate.isRtl ? 'rtl' : undefined}
      >
        <div className="modal-container">
          {/* biome-ignore lint/a11y: keyboard users press Escape */}
          <div className="modal-backdrop" onClick={noBackdropClose ? undefined : close} />
          <div
            ref={boxRef}
            className="modal-dialog"
            tabIndex={-1}
            role="dialog"
            aria-modal
            aria-label={ariaLabel}
            aria-labelledby={title && !header ? titleId : undefined}
          >
            {header ||
              (title && (
                <div className="modal-header">
                  {hasCloseButton && <IconButton icon="close" ariaLabel={translate('Close')} onClick={close} />}
                  <div className="modal-title" id={titleId}>
                    {title}
                  </div>
                </div>
              ))}
            <div
              className={joinClassNames('modal-content custom-scroll', contentClassName)}
              inert={!isReadable}
              style={style}
            >
              {children}
            </div>
          </div>
        </div>
      </div>
    </Portal>
  );
};

export default freezeWhenClosed(Modal);
