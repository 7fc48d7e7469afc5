/*
 * Renders the attach button and the menu it opens, offering only the entries that the chat's
 * rights allow. Files picked in the system dialog, like the generated debug log, go to
 * `onFileSelect` with a flag that suggests compression or not; polls and bots take their own
 * paths. Open state lives here and is reported through `onToggle`. It is driven by hovering, by
 * activating the button and by the menu's own closing, while an open bot menu blocks closing. The
 * global state supplies the bots, the chat's type and the debug setting.
 */
import { getDebugLogs } from '../../../app/errors/debugLog';
import Vexel, {
  HAS_COARSE_POINTER,
  memo,
  normalizeFileList,
  openFileDialog,
  useBooleanState,
  useCloseOnMouseLeave,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChatType } from '../../../global/selectors';
import type { MessageListEntry } from '../../../global/types';
import {
  SUPPORTED_AUDIO_CONTENT_TYPES,
  SUPPORTED_PHOTO_CONTENT_TYPES,
  SUPPORTED_VIDEO_CONTENT_TYPES,
} from '../../../shared/constants';
import type { AppAttachBot, AppAttachMenuPeerType } from '../../../shared/types';
import AttachMenuBotItem from '../../common/bots/AttachMenuBotItem';
import HoverActivateButton from '../../ui/HoverActivateButton';
import Icon from '../../ui/Icon';
import Menu from '../../ui/menus/Menu';
import MenuItem from '../../ui/menus/MenuItem';
import type { AttachmentRights } from './attachmentKinds';
import './AttachMenu.scss';

const DEBUG_LOG_FILE_NAME = 'pv-log.json';

type OwnProps = AttachmentRights & {
  /**
   * Gates the media item, the document item and the bots together. When it is false, a disabled
   * notice takes their place, whatever the finer `canSend…` rights say.
   */
  canAttachMedia: boolean;
  canAttachPolls: boolean;
  /** If set, the menu also contains the bots that can be used in this chat. */
  messageList?: Pick<MessageListEntry, 'chatId' | 'threadId'>;
  onFileSelect: (files: File[], shouldSuggestCompression: boolean) => void;
  onToggle?: (isOpen: boolean) => void;
};

type StateProps = {
  shouldCollectDebugLogs?: boolean;
  attachBots: Record<string, AppAttachBot>;
  peerType?: AppAttachMenuPeerType;
};

/**
 * Goes by the MIME type that the browser reports for the file, not by the extension in its name.
 */
const isMusic = ({ type }: File) => SUPPORTED_AUDIO_CONTENT_TYPES.has(type);

/** The menu with everything that can be sent besides text. */
const AttachMenu = ({
  canAttachMedia,
  canAttachPolls,
  canSendPhotos,
  canSendVideos,
  canSendAudios,
  canSendDocuments,
  messageList,
  shouldCollectDebugLogs,
  attachBots,
  peerType,
  onFileSelect,
  onToggle,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const rootRef = usePersistentRef<HTMLDivElement>();
  const [isOpen, open, closeNow] = useBooleanState();
  const [isBotMenuOpen, setIsBotMenuOpen] = useState(false);
  // Mouse leave, the button and the menu's `onClose` all close through this function. While a bot
  // item has its own menu open, the request is dropped, because closing would remove the bot item
  // together with the menu that belongs to it.
  const close = useStableCallback(() => {
    if (!isBotMenuOpen) closeNow();
  });
  const [handleMouseEnter, handleMouseLeave, markMouseInside] = useCloseOnMouseLeave(isOpen, close);
  useDeferredEffect(() => onToggle?.(isOpen), [isOpen]);

  const toggle = useStableCallback(() => {
    // With a mouse, the menu has already opened when the pointer reached the button.
    if (isOpen && HAS_COARSE_POINTER) {
      close();
      return;
    }
    // Reached when the menu is closed, and also when it is open on a device with a mouse. In the
    // second case a click leaves the menu open instead of shutting what hovering has just shown.
    markMouseInside();
    open();
  });

  // `accept` is the comma-separated filter of the file dialog, and `areMedia` tells whether
  // compression is suggested. Two songs picked as documents give `true`, since each file is music;
  // a song together with a PDF gives `false`. An empty choice is ignored.
  function chooseFiles(accept: string, areMedia: boolean) {
    openFileDialog(accept, ({ target }) => {
      const files = normalizeFileList((target as HTMLInputElement).files ?? []);
      // The menu has no item for music, so it is chosen as a document. It must not be sent as a plain file.
      if (files?.length) onFileSelect(files, areMedia || files.every(isMusic));
    });
  }

  // The log is built in memory at the moment of the click. Passing `false` keeps it a plain file,
  // and the menu offers this only where documents may be sent.
  function sendDebugLogs() {
    onFileSelect([new File([getDebugLogs()], DEBUG_LOG_FILE_NAME, { type: 'text/plain' })], false);
  }

  // If neither photos nor videos may be sent, the joined string is empty and therefore falsy,
  // which hides the media item in the menu below.
  const mediaTypes = [
    ...(canSendPhotos ? SUPPORTED_PHOTO_CONTENT_TYPES : []),
    ...(canSendVideos ? SUPPORTED_VIDEO_CONTENT_TYPES : []),
  ].join(',');
  // The video label is also the fallback when neither right is given. It is not shown then,
  // because the item depends on `mediaTypes`.
  const mediaLangKey =
    canSendPhotos && canSendVideos
      ? 'AttachmentMenu.PhotoOrVideo'
      : canSendPhotos
        ? 'InputAttach.Popover.Photo'
        : 'InputAttach.Popover.Video';

  return (
    <div ref={rootRef} className="AttachMenu" onMouseEnter={handleMouseEnter} onMouseLeave={handleMouseLeave}>
      <HoverActivateButton
        id="attach-menu-button"
        round
        color="translucent"
        className={isOpen ? 'activated' : undefined}
        ariaLabel={translate('Add an attachment')}
        ariaControls="attach-menu-controls"
        hasPopup
        isExpanded={isOpen}
        onActivate={toggle}
      >
        <Icon name="attach" />
      </HoverActivateButton>
      <Menu
        id="attach-menu-controls"
        className="attach-menu"
        containerRef={rootRef}
        isOpen={isOpen}
        positionX={translate.isRtl ? 'left' : 'right'}
        positionY="bottom"
        autoClose
        ariaLabelledBy="attach-menu-button"
        onClose={close}
      >
        {!canAttachMedia && (
          <MenuItem className="media-disabled" disabled withWrap>
            {translate('Posting media content is not allowed in this group.')}
          </MenuItem>
        )}
        {canAttachMedia && mediaTypes && (
          <MenuItem icon="photo" onClick={() => chooseFiles(mediaTypes, true)}>
            {translate(mediaLangKey)}
          </MenuItem>
        )}
        {canAttachMedia && (canSendDocuments || canSendAudios) && (
          <MenuItem
            icon="document"
            onClick={() => chooseFiles(canSendDocuments ? '*' : [...SUPPORTED_AUDIO_CONTENT_TYPES].join(','), false)}
          >
            {translate(canSendDocuments ? 'AttachDocument' : 'InputAttach.Popover.Music')}
          </MenuItem>
        )}
        {canSendDocuments && shouldCollectDebugLogs && (
          <MenuItem icon="bug" onClick={sendDebugLogs}>
            {translate('DebugSendLogs')}
          </MenuItem>
        )}
        {canAttachPolls && (
          <MenuItem icon="poll" onClick={() => getActions().openPollModal()}>
            {translate('Poll')}
          </MenuItem>
        )}
        {canAttachMedia &&
          messageList &&
          Object.values(attachBots)
            .filter((bot) => isOfferedIn(bot, messageList.chatId, peerType))
            .map((bot) => (
              <AttachMenuBotItem key={bot.id} bot={bot} {...messageList} onMenuToggle={setIsBotMenuOpen} />
            ))}
      </Menu>
    </div>
  );
};

/**
 * A bot is offered if it supports the type of this chat, or if the chat is the one with the bot
 * itself and the bot lists `'self'`. For example, a bot with only `'self'` appears in the chat
 * whose id equals its own, even when `peerType` is undefined.
 */
function isOfferedIn(
  { id, isForAttachMenu, attachMenuPeerTypes }: AppAttachBot,
  chatId: string,
  peerType?: AppAttachMenuPeerType,
) {
  // A bot without a list of peer types is treated as fitting nowhere, not everywhere. The check
  // also has to come before `includes` is called on the list.
  if (!isForAttachMenu || !attachMenuPeerTypes) return false;
  return Boolean(
    (peerType && attachMenuPeerTypes.includes(peerType)) || (id === chatId && attachMenuPeerTypes.includes('self')),
  );
}

export default memo(
  withGlobal<OwnProps>(
    (global, { messageList }): StateProps => ({
      shouldCollectDebugLogs: global.settings.byKey.shouldCollectDebugLogs,
      attachBots: global.attachMenu.bots,
      peerType: messageList && selectChatType(global, messageList.chatId),
    }),
  )(AttachMenu),
);
