/*
 * Shows the game that is open in this tab as an outside page inside a dialog. The container at the
 * end reads the game, its title and the right to post from the global state and hands them to the
 * component. From there a timer reports that the user is playing, and the share events of the page
 * lead to the forward menu. Closing the dialog, sharing from the game and the removal of the page
 * all end in the closeGame action, which the open state has to follow.
 */
import { expectOutsideQuestion } from '../../app/page/outsideQuestions';
import { isUserWriting } from '../../app/page/userInput';
import Vexel, {
  memo,
  usePersistentRef,
  useRepeatingTimer,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { getCanPostInChat } from '../../global/helpers';
import { selectChat, selectChatMessage, selectTabRecord } from '../../global/selectors';
import type { TabState } from '../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import OutsidePage from '../common/outsidePage/OutsidePage';
import type { PageEvent } from '../common/outsidePage/pageEvents';
import Modal from '../ui/dialogs/Modal';
import { freezeWhenClosed } from '../ui/helpers/freezeWhenClosed';
import './GameModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = { openedGame?: TabState['openedGame']; gameTitle?: string; canPost?: boolean };

/** The "playing" status is sent again at this interval, because others only see it for a few seconds. */
const PLAYING_INTERVAL_MS = 5000;

const GameModal = ({ isOpen, openedGame, gameTitle, canPost }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const frameRef = usePersistentRef<HTMLIFrameElement>();
  // The defaults only keep the hooks below working while no game is open; without a url nothing is
  // drawn.
  const { url, chatId = '', messageId = 0 } = openedGame ?? {};

  // An interval is given only while the dialog is open and the user can post. For an unknown chat
  // canPost is undefined, which counts as no.
  useRepeatingTimer(
    () => getActions().sendMessageAction({ chatId, threadId: CHAT_MAIN_THREAD_ID, action: { type: 'playingGame' } }),
    isOpen && canPost ? PLAYING_INTERVAL_MS : undefined,
  );

  const handleEvent = useStableCallback(({ eventType }: PageEvent) => {
    // The page can still send events when the dialog is closed, and a late one must not open the
    // forward menu.
    if (!isOpen || (eventType !== 'share_score' && eventType !== 'share_game')) return;
    const withMyScore = eventType === 'share_score';
    expectOutsideQuestion();
    getActions().openForwardMenu({ fromChatId: chatId, messageIds: [messageId], withMyScore });
    getActions().closeGame();
  });

  // This return has to stay below all hooks, because they must run in the same order at each
  // render.
  if (!url) return undefined;
  return (
    <Modal
      className="GameModal"
      isOpen={isOpen}
      title={gameTitle || translate('AttachGame')}
      hasCloseButton
      onClose={() => getActions().closeGame()}
    >
      <OutsidePage
        frameRef={frameRef}
        className="game-frame"
        url={url}
        title={translate('AttachGame')}
        sandbox="allow-scripts allow-same-origin allow-orientation-lock"
        allow="fullscreen"
        onEvent={handleEvent}
        // The game must not hear the rest of a sentence.
        onLoad={() => !isUserWriting() && frameRef.current?.focus()}
        onRemove={() => getActions().closeGame()}
      />
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { isOpen }): StateProps => {
    const { openedGame } = selectTabRecord(global);
    // With no open game there is no chat or message to look up, so all props stay undefined.
    if (!isOpen || !openedGame) return {};
    const { chatId, messageId } = openedGame;
    const chat = selectChat(global, chatId);
    return {
      openedGame,
      gameTitle: selectChatMessage(global, chatId, messageId)?.content.game?.title,
      canPost: chat && getCanPostInChat(chat),
    };
  })(freezeWhenClosed(GameModal)),
);
