import Vexel, {
  useCloseOnMouseLeave,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { IconName } from '../../../shared/types';
import IconButton from '../../ui/IconButton';
import Menu from '../../ui/menus/Menu';
import './BotMenu.scss';

type OwnProps = {
  id: string;
  className: string;
  icon: IconName;
  isOpen: boolean;
  /** The menu opens at the end of the composer instead of the start. */
  isAtEnd?: boolean;
  children?: VexelNode;
  onOpen: () => void;
  onClose: () => void;
};

/** A button beside the message input, with a menu above that contains what a bot offers. */
const BotMenu = ({ id, className, icon, isOpen, isAtEnd = false, children, onOpen, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const rootRef = usePersistentRef<HTMLDivElement>();
  const [handleMouseEnter, handleMouseLeave, markMouseInside] = useCloseOnMouseLeave(isOpen, onClose);

  const toggle = useStableCallback(() => {
    if (isOpen) {
      onClose();
      return;
    }
    markMouseInside();
    onOpen();
  });

  return (
    <div
      ref={rootRef}
      className={joinClassNames('BotMenu', className)}
      onMouseEnter={handleMouseEnter}
      onMouseLeave={handleMouseLeave}
    >
      <IconButton
        icon={icon}
        size="default"
        id={id}
        className={isOpen ? 'activated' : undefined}
        ariaLabel={translate('Open bot command keyboard')}
        hasPopup
        isExpanded={isOpen}
        onClick={toggle}
      />
      <Menu
        containerRef={rootRef}
        isOpen={isOpen}
        positionX={isAtEnd === translate.isRtl ? 'left' : 'right'}
        positionY="bottom"
        noCompact
        // The menu stays open when one of its buttons opens a dialog.
        backdropExcludedSelector=".Modal"
        ariaLabelledBy={id}
        onClose={onClose}
      >
        {children}
      </Menu>
    </div>
  );
};

export default BotMenu;
