/*
 * Renders the symbol menu into a portal and ties its open state to the rest of the page. While
 * it's open, a class on the body lets the styles move the page, and the Escape key and the back
 * action both lead to the owner's close handler. The menu never closes itself: it calls the
 * handler and waits for `isOpen` to change.
 */
import Vexel, {
  attachEscHandler,
  queueMutateTask,
  useDeferredEffect,
  useHistoryLayer,
  useOpenCloseTransition,
  usePersistentRef,
  useStableCallback,
  type VexelNode,
} from '../../../framework';
import { withGlobal } from '../../../global';
import { selectIsRightColumnShown, selectTabRecord } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { focusMenuFromKeyboard } from '../../ui/focus/menuFocus';
import Portal from '../../ui/Portal';

type OwnProps = {
  className?: string;
  isOpen: boolean;
  /** The menu belongs to a dialog or the story viewer, so these move up instead of the chat. */
  isInFront?: boolean;
  children: VexelNode;
  onClose: () => void;
};

type StateProps = { isChatCovered: boolean };

/** The symbol menu on phones. It takes the place of the keyboard, and the page moves up above it. */
const MobileSymbolMenu = ({
  className,
  isOpen,
  isInFront,
  isChatCovered,
  children,
  onClose,
}: OwnProps & StateProps) => {
  const close = useStableCallback(onClose);
  const ref = usePersistentRef<HTMLDivElement>();
  const { transitionClassNames } = useOpenCloseTransition(isOpen, undefined, false, false);

  useHistoryLayer({ isActive: isOpen, onBack: close });
  // Everything set up here is undone when the menu closes or unmounts. The cleanup keeps the class
  // name chosen at opening, so it removes the same class even if `isInFront` has changed since.
  useDeferredEffect(() => {
    if (!isOpen) return undefined;

    const bodyClassName = isInFront ? 'is-dialog-symbol-menu-open' : 'is-symbol-menu-open';
    const detachEscHandler = attachEscHandler(close);
    const returnFocus = focusMenuFromKeyboard(ref.current);
    queueMutateTask(() => document.body.classList.add(bodyClassName));
    return () => {
      detachEscHandler();
      returnFocus();
      queueMutateTask(() => document.body.classList.remove(bodyClassName));
    };
  }, [isOpen]);

  // When a side column slides over the chat, the menu would be left without its input, so it
  // closes. This responds to a change of the cover and not to the opening of the menu, and it
  // leaves a menu in front alone.
  useDeferredEffect(() => {
    if (isChatCovered && isOpen && !isInFront) close();
  }, [isChatCovered]);

  return (
    <Portal>
      <div ref={ref} className={joinClassNames('SymbolMenu mobile-menu', className, transitionClassNames)}>
        {children}
      </div>
    </Portal>
  );
};

export default withGlobal<OwnProps>(
  (global): StateProps => ({
    isChatCovered: selectTabRecord(global).isLeftColumnShown || selectIsRightColumnShown(global, true),
  }),
)(MobileSymbolMenu);
