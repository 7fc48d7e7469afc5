/*
 * Shows one pinned message at a time next to the chat title, or the first message of a thread that
 * is not a forum topic. The wrapper at the bottom chooses between these two sources, and the
 * component turns the position reported by the message list into an index, and that into the id to
 * show. A press asks `onFocusPinnedMessage` first and focuses the message if it agrees.
 * `PinnedSummary` subscribes to the message itself, so the bar needs no more than ids.
 */
import { useLoadMissingMessage } from '../../../app/hooks/useLoadMissingMessage';
import { useThumbnailDataUri } from '../../../app/hooks/useThumbnailDataUri';
import Vexel, {
  memo,
  REM,
  type Signal,
  useGetterValue,
  useImmediatePress,
  useIsDelayElapsed,
  useMediaHashUrl,
  useOpenCloseTransition,
  usePreviousValue,
  usePreviousWhileEmpty,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getMessageMediaHash, getSenderTitle, hasMessageMediaSpoiler } from '../../../global/helpers';
import { getChatThreadKey } from '../../../global/helpers/keys';
import {
  selectAllowedMessageActions,
  selectChat,
  selectChatMessage,
  selectForwardedSender,
  selectPinnedIds,
  selectSender,
} from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import type { AppMessage, AppPeer } from '../../../shared/types';
import MessageSummary from '../../common/formattedText/MessageSummary';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import { makePressKeyHandler } from '../../ui/helpers/pressKey';
import Icon from '../../ui/Icon';
import IconButton from '../../ui/IconButton';
import Spinner from '../../ui/placeholders/Spinner';
import Transition from '../../ui/transitions/Transition';
import type { PinnedIndexes } from '../column/usePinnedMessage';
import PinnedMessageButton from './PinnedMessageButton';
import PinnedMessageNavigation from './PinnedMessageNavigation';
import './HeaderPinnedMessage.scss';

type OwnProps = {
  chatId: string;
  threadId: number;
  getCurrentPinnedIndexes: Signal<PinnedIndexes>;
  getLoadingPinnedId: Signal<number | undefined>;
  /** Returns whether the click leads to the message. */
  onFocusPinnedMessage: (messageId: number) => boolean;
};

type StateProps = {
  /** Ids of the pinned messages, starting with the newest. In a thread, `topMessageId` is used instead. */
  pinnedIds?: readonly number[];
  /**
   * Equals `threadId`, and stays undefined until that message is in the global state.
   */
  topMessageId?: number;
  topMessageSender?: AppPeer;
  canUnpin: boolean;
};

const SPINNER_DELAY_MS = 450;
const EMOJI_SIZE = 1.125 * REM;

/** The bar in the header that leads through the pinned messages of a chat, or back to the first message of a thread. */
const HeaderPinnedMessage = ({
  chatId,
  threadId,
  getCurrentPinnedIndexes,
  getLoadingPinnedId,
  onFocusPinnedMessage,
  pinnedIds,
  topMessageId,
  topMessageSender,
  canUnpin,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  /** The id is kept while the dialog is open, since another message may get pinned at that time. */
  const [idToUnpin, setIdToUnpin] = useState<number>();

  const knownIndex = useGetterValue(
    (): number | undefined => getCurrentPinnedIndexes()[getChatThreadKey(chatId, threadId)],
    [getCurrentPinnedIndexes, chatId, threadId],
  );
  // Before the list has reported its position, the index is a guess. Correcting it must not be animated like scrolling.
  const wasGuess = usePreviousValue(knownIndex) === undefined;
  // A loading id counts as busy at once, but the spinner replaces the list icon after
  // `SPINNER_DELAY_MS`, so a quick load causes no flicker. Combining both values removes the
  // spinner as soon as the loading ends.
  const isLoading = useGetterValue(() => Boolean(getLoadingPinnedId()), [getLoadingPinnedId]);
  const isDelayElapsed = useIsDelayElapsed([isLoading], isLoading ? SPINNER_DELAY_MS : undefined);
  const isLoadingLong = isLoading && isDelayElapsed;

  const count = topMessageId ? 1 : (pinnedIds?.length ?? 0);
  // The known index may point past the end after messages were unpinned: with index 4 and 3 ids
  // left, the result is 2. For an empty list the inner maximum turns -1 into 0, and `shownId` is
  // then undefined.
  const index = Math.min(knownIndex ?? 0, Math.max(count - 1, 0));
  const shownId = topMessageId ?? pinnedIds?.[index];

  const { shouldRender, transitionClassNames } = useOpenCloseTransition(Boolean(shownId));
  // The bar still renders while it closes, when `shownId` is already empty, so the contents use
  // the last id instead.
  const openId = usePreviousWhileEmpty(shownId);

  const handlePress = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    if (!shownId) return;
    // With Shift, the press goes two places towards the newer messages and wraps around. Of 5
    // messages, index 3 gives 1, while index 0 gives -2, which `at` counts from the end as place
    // 3. The remainder is smaller than `count` in size, so `at` finds an id.
    const messageId = event.shiftKey && pinnedIds && count > 1 ? pinnedIds.at((index - 2) % count)! : shownId;
    if (onFocusPinnedMessage(messageId)) {
      getActions().focusMessage({ chatId, threadId, messageId, noForumTopicPanel: true });
    }
  });
  const { handleClick, handleMouseDown } = useImmediatePress(handlePress);
  const handleKeyDown = makePressKeyHandler(handlePress);

  const handleListClick = useStableCallback(() => {
    // Presses are ignored from the start of a load, also while the spinner is not visible yet.
    if (!isLoading) getActions().openThread({ chatId, threadId, type: 'pinned' });
  });
  const askForUnpin = useStableCallback(() => setIdToUnpin(shownId));
  const dropUnpin = useStableCallback(() => setIdToUnpin(undefined));
  // Closing the dialog first is fine, since `idToUnpin` is a constant of the current render and
  // keeps its value until the function ends.
  const handleUnpin = useStableCallback(() => {
    dropUnpin();
    if (idToUnpin) getActions().pinMessage({ messageId: idToUnpin, isUnpin: true });
  });

  // Hooks have to run on every render, so this exit must stay below them.
  if (!shouldRender || !openId) return undefined;

  const customTitle = topMessageSender && getSenderTitle(translate, topMessageSender);
  // Numbers count from the oldest message, which is #1. Of 5 pinned messages, index 1 gives #4,
  // and the newest one at index 0 gets no number.
  const numberText = index > 0 ? ` #${count - index}` : '';

  // During the closing animation `count` may be 0, hence the minimum of 1 for the navigation. The
  // transition is keyed by the message id, so a new title for the same message does not start a
  // slide.
  return (
    <div className={joinClassNames('HeaderPinnedMessageWrapper', transitionClassNames)}>
      {/* biome-ignore lint/a11y/useSemanticElements: a button may not hold blocks of text */}
      <div
        className="HeaderPinnedMessage"
        role="button"
        tabIndex={0}
        onClick={handleClick}
        onMouseDown={handleMouseDown}
        onKeyDown={handleKeyDown}
      >
        <PinnedMessageNavigation count={Math.max(count, 1)} index={index} />
        <Transition name={wasGuess ? 'none' : 'slideVerticalFade'} activeKey={openId} className="pinned-message-texts">
          <PinnedSummary
            chatId={chatId}
            messageId={openId}
            title={customTitle ?? `${translate('PinnedMessage')}${numberText}`}
          />
        </Transition>
      </div>
      <PinnedMessageButton chatId={chatId} messageId={openId} />
      {canUnpin && <IconButton icon="close" ariaLabel={translate('UnpinMessageAlertTitle')} onClick={askForUnpin} />}
      {(count > 1 || isLoadingLong) && (
        <Button
          round
          size="smaller"
          color="translucent"
          ariaLabel={translate('EventLogFilterPinnedMessages')}
          onClick={handleListClick}
        >
          {isLoadingLong ? <Spinner color="blue" /> : <Icon name="pin-list" />}
        </Button>
      )}
      <ConfirmPrompt
        isOpen={idToUnpin !== undefined}
        text={translate('Would you like to unpin this message?')}
        confirmLabel={translate('Unpin')}
        confirmHandler={handleUnpin}
        onClose={dropUnpin}
      />
    </div>
  );
};

type SummaryProps = { chatId: string; messageId: number; title: string };

/**
 * Looks up its message by id, so each slide of the transition keeps its own text while two of them
 * are visible.
 */
const PinnedSummary = memo(
  withGlobal<SummaryProps>((global, { chatId, messageId }): { message?: AppMessage } => ({
    message: selectChatMessage(global, chatId, messageId),
  }))(({ chatId, messageId, title, message }: SummaryProps & { message?: AppMessage }) => {
    useLoadMissingMessage(chatId, messageId, message);
    const thumbUrl = useThumbnailDataUri(message);
    const hasSpoiler = Boolean(message && hasMessageMediaSpoiler(message));
    const mediaHash = message && getMessageMediaHash(message, 'pictogram');
    const mediaUrl = useMediaHashUrl(mediaHash, hasSpoiler);
    // Under a spoiler the media file is not shown even if it has a URL. The thumbnail takes its
    // place with the class `hidden`, which keeps the picture element in the layout code. A picture
    // also turns off the emoji in the summary.
    const pictureUrl = (!hasSpoiler && mediaUrl) || thumbUrl;

    return (
      <div className="pinned-message-summary">
        {pictureUrl && (
          <img className={joinClassNames('pinned-message-picture', hasSpoiler && 'hidden')} src={pictureUrl} alt="" />
        )}
        <div className="pinned-message-text">
          <div className="title" dir="auto">
            {renderText(title)}
          </div>
          <p dir="auto">
            {message && <MessageSummary message={message} noEmoji={Boolean(pictureUrl)} emojiSize={EMOJI_SIZE} />}
          </p>
        </div>
      </div>
    );
  }),
);

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId }): StateProps => {
    const chat = selectChat(global, chatId);
    const isMainThread = threadId === CHAT_MAIN_THREAD_ID;
    // Without any ids `shownId` is empty, so a restricted chat shows no bar.
    if (chat?.isRestricted) return { canUnpin: false };

    // Outside a forum, the id of a thread is also the id of its first message. The bar appears
    // once that message is loaded, and a forwarded one is titled with its original sender if
    // known.
    if (!isMainThread && !chat?.isForum) {
      const topMessage = selectChatMessage(global, chatId, threadId);
      return {
        topMessageId: topMessage && threadId,
        topMessageSender: topMessage && (selectForwardedSender(global, topMessage) ?? selectSender(global, topMessage)),
        canUnpin: false,
      };
    }

    const pinnedIds = selectPinnedIds(global, chatId, threadId);
    // Unpinning from the bar is offered for a single pinned message. With more of them
    // `onlyMessage` is undefined, and the list button is shown instead. The message must be
    // loaded, as its allowed actions depend on it.
    const onlyMessage = pinnedIds?.length === 1 ? selectChatMessage(global, chatId, pinnedIds[0]) : undefined;
    return {
      pinnedIds,
      canUnpin: Boolean(onlyMessage && selectAllowedMessageActions(global, onlyMessage, threadId).canUnpin),
    };
  })(HeaderPinnedMessage),
);
