/*
 * Arranges what stands below the message list, according to what the shown chat allows. The
 * composer is there if the user can post, and a restriction note, an unpin button or, on mobile, a
 * gate button can appear as well. Select mode brings in the toolbar for selected messages and puts
 * the other offers out of sight until it ends.
 */
import { Bundles } from '../../../app/bundles';
import { useBundleModule } from '../../../app/hooks/useBundleModule';
import Vexel from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { PLACEHOLDER_CHAT_ID } from '../../../shared/constants';
import Composer, { type DropAreaState } from '../../composer';
import { getListKey, type ShownChat } from '../column/columnState';
import ChatGateButton from './ChatGateButton';
import FloatingActionButtons from './FloatingActionButtons';
import UnpinAllButton from './UnpinAllButton';
import './MiddleFooter.scss';

type OwnProps = {
  chat: ShownChat;
  isReady: boolean;
  isMobile: boolean;
  /**
   * Removes the notch, the unpin button and the gate button. The restriction note stays in the
   * page and merely loses its 'shown' class.
   */
  isSelectModeActive: boolean;
  isFabShown: boolean;
  isNotchShown: boolean;
  dropAreaState: DropAreaState;
  onDropHide: () => void;
};

/** The area below the messages: the composer, or what replaces it. */
const MiddleFooter = ({
  chat,
  isReady,
  isMobile,
  isSelectModeActive,
  isFabShown,
  isNotchShown,
  dropAreaState,
  onDropHide,
}: OwnProps) => {
  const { chatId, threadId, type, canPost, canUnpin, gate, restriction } = chat;
  // The last argument is true outside select mode, which holds back the request for the module.
  // Nothing is rendered for the toolbar until the module has arrived.
  const MessageSelectToolbar = useBundleModule(Bundles.Extra, 'MessageSelectToolbar', !isSelectModeActive);

  // The key of the composer comes from the list, so another list gets a new composer and takes
  // over no local state from the one before.
  return (
    <div
      className={joinClassNames(
        'middle-column-footer',
        !canPost && 'no-composer',
        canPost && isNotchShown && !isSelectModeActive && 'with-notch',
      )}
    >
      {canPost && (
        <Composer
          key={getListKey(chat)}
          chatId={chatId}
          threadId={threadId}
          messageListType={type}
          isReady={isReady}
          dropAreaState={dropAreaState}
          onDropHide={onDropHide}
        />
      )}
      {MessageSelectToolbar && (
        <MessageSelectToolbar chatId={chatId} threadId={threadId} messageListType={type} canPost={canPost} />
      )}
      {canUnpin && !isSelectModeActive && <UnpinAllButton chatId={chatId} threadId={threadId} />}
      {restriction && (
        <div className={joinClassNames('messaging-disabled', !isSelectModeActive && 'shown')}>
          <span>{restriction}</span>
        </div>
      )}
      {isMobile && gate && !isSelectModeActive && (
        <div className="footer-button">
          <ChatGateButton chatId={chatId} gate={gate} size="smaller" pill color="secondary" />
        </div>
      )}
      <FloatingActionButtons isShown={isFabShown && chatId !== PLACEHOLDER_CHAT_ID} />
    </div>
  );
};

export default MiddleFooter;
