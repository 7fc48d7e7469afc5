import Vexel, {
  memo,
  useContextMenuTrigger,
  useDeferredEffect,
  useMediaHashUrl,
  usePersistentRef,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getDocumentMediaHash } from '../../../global/helpers';
import { selectTheme } from '../../../global/selectors';
import type { ThemeKey } from '../../../global/types';
import { ApiMediaFormat } from '../../../shared/constants';
import type { AppAttachBot } from '../../../shared/types';
import ContextActionsMenu from '../../ui/menus/ContextActionsMenu';
import MenuItem from '../../ui/menus/MenuItem';
import { renderText } from '../helpers/renderText';
import { toIconUrl } from './toIconUrl';
import './AttachMenuBotItem.scss';

type OwnProps = {
  bot: AppAttachBot;
  /** The chat in which the web app is opened. If it's missing, the item belongs to the main menu. */
  chatId?: string;
  threadId?: number;
  /** While the context menu of this item is open, the menu around it must not close. */
  onMenuToggle: (isOpen: boolean) => void;
};
type StateProps = { theme: ThemeKey };

/** A menu item that opens the web app of a bot. */
const AttachMenuBotItem = ({ bot, chatId, threadId, onMenuToggle, theme }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const trigger = useContextMenuTrigger(ref);
  const icon = bot.icons.find(({ name }) => name === 'default_static');
  const svg = useMediaHashUrl(icon && getDocumentMediaHash(icon.document), !icon, ApiMediaFormat.Text);
  // The cleanup also runs if this item disappears, because the bot was removed on another device.
  useDeferredEffect(() => {
    if (!trigger.isContextMenuOpen) return undefined;
    onMenuToggle(true);
    return () => onMenuToggle(false);
  }, [trigger.isContextMenuOpen]);

  const open = () => getActions().callAttachBot(chatId ? { bot, chatId, threadId } : { bot, isFromSideMenu: true });
  const remove = () => getActions().toggleAttachBot({ botId: bot.id, isEnabled: false });

  return (
    <div
      ref={ref}
      className="AttachMenuBotItem"
      onMouseDown={trigger.handleBeforeContextMenu}
      onContextMenu={trigger.handleContextMenu}
    >
      <MenuItem
        icon="bots"
        customIcon={svg && <img className="bot-icon" src={toIconUrl(svg, theme === 'dark')} alt="" draggable={false} />}
        onClick={open}
      >
        <span className="menu-item-name">{renderText(bot.shortName)}</span>
        {!chatId && bot.isDisclaimerNeeded && <span className="new-badge">{translate('New')}</span>}
      </MenuItem>
      {trigger.contextMenuPosition && (
        <ContextActionsMenu
          actions={[{ title: translate('WebApp.RemoveBot'), icon: 'stop', destructive: true, handler: remove }]}
          triggerRef={ref}
          trigger={trigger}
          ariaLabel={bot.shortName}
        />
      )}
    </div>
  );
};

export default memo(withGlobal<OwnProps>((global): StateProps => ({ theme: selectTheme(global) }))(AttachMenuBotItem));
