import Vexel, {
  attachEscHandler,
  queueMutateTask,
  useDeferredEffect,
  useHistoryLayer,
  useOpenCloseTransition,
  useStableCallback,
  type VexelNode,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Portal from '../../ui/Portal';

type OwnProps = {
  isOpen: boolean;
  /** The dialog makes room, not the chat. */
  isInDialog?: boolean;
  children: VexelNode;
  onClose: () => void;
};

/** Takes the place of the on-screen keyboard, and the page moves up as it does for that. */
const MobileSymbolMenu = ({ isOpen, isInDialog, children, onClose }: OwnProps) => {
  const close = useStableCallback(onClose);
  const { transitionClassNames } = useOpenCloseTransition(isOpen, undefined, false, false);

  useHistoryLayer({ isActive: isOpen, onBack: close });
  useDeferredEffect(() => {
    if (!isOpen) return undefined;

    const bodyClassName = isInDialog ? 'is-dialog-symbol-menu-open' : 'is-symbol-menu-open';
    const detachEscHandler = attachEscHandler(close);
    queueMutateTask(() => document.body.classList.add(bodyClassName));
    return () => {
      detachEscHandler();
      queueMutateTask(() => document.body.classList.remove(bodyClassName));
    };
  }, [isOpen]);

  return (
    <Portal>
      <div className={joinClassNames('SymbolMenu mobile-menu', transitionClassNames)}>{children}</div>
    </Portal>
  );
};

export default MobileSymbolMenu;
