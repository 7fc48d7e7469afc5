/*
 * Joins text, files, voice, stickers and reactions into one composer below a story. The text lives
 * in a signal that the input, the tooltips, the caption of the attachments and the sending share.
 * What the user is doing is summed up in two flags: isAnswering decides which controls are shown,
 * and isBusy is reported to the parent, which pauses the story. Sending therefore ends by giving
 * up the focus. The hooks build on each other, so attachments and voice must be set up before
 * useSending, and sending before the media choice.
 */
import { lateComponent } from '../../../app/lateComponent';
import Vexel, {
  attachEscHandler,
  memo,
  useBooleanState,
  useDeferredEffect,
  useGetterState,
  useMountEffect,
  usePersistentRef,
  useSignalRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { MessageListEntry } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { CHAT_MAIN_THREAD_ID, EDITABLE_STORY_INPUT_ID } from '../../../shared/constants';
import type { AppReaction } from '../../../shared/types';
import ReactionSelector from '../../common/reactions/ReactionSelector';
import { sendReactionAsMessage } from '../../common/reactions/sendReactionAsMessage';
import SymbolMenuButton from '../../common/symbols/SymbolMenuButton';
import { useScheduleCalendar } from '../../modals/calendar/useScheduleCalendar';
import AttachMenu from '../attachments/AttachMenu';
import { useComposerAttachments } from '../attachments/useComposerAttachments';
import { type StoryReplyState, selectStoryReplyState } from '../composerState';
import { useTextInsertion } from '../input/useTextInsertion';
import MainButton from '../MainButton';
import MessageInput from '../MessageInput';
import { useComposerPaste } from '../paste/useComposerPaste';
import { useMediaChoice } from '../symbols/useMediaChoice';
import { useSymbolMenu } from '../symbols/useSymbolMenu';
import ComposerTooltips from '../tooltips/ComposerTooltips';
import { useSending } from '../useSending';
import CancelRecording from '../voice/CancelRecording';
import RecordingTime from '../voice/RecordingTime';
import { useVoiceRecording } from '../voice/useVoiceRecording';
import '../Composer.scss';
import './StoryComposer.scss';

const AttachmentModal = lateComponent('attachments', 'AttachmentModal');

type OwnProps = {
  /** The chat with the author of the story. */
  chatId: string;
  /**
   * Needed only for the reaction picker. Messages go to the chat with the author.
   */
  storyId: number;
  /** Shown beside the main button, such as the button that likes the story. */
  children?: VexelNode;
  /**
   * Offered by the main button only while the user isn't answering.
   */
  onForward?: () => void;
  /** Called when the user starts or stops writing. The story pauses in the meantime. */
  onBusyChange: (isBusy: boolean) => void;
  /** Tells whether there is unsent text, which would be lost when the story closes. */
  onTextChange: (hasText: boolean) => void;
};

/** The composer for replies to stories. It's never reused for another author, and stores no drafts. */
const StoryComposer = ({
  chatId,
  storyId,
  children,
  onForward,
  onBusyChange,
  onTextChange,
  isReactionPickerOpen,
  stealthModeUntil,
  ...state
}: OwnProps & StoryReplyState) => {
  const { isForCurrentMessageList: isShown, isChatWithSelf, canScheduleUntilOnline, canAttachMedia } = state;
  const translate = useTranslateFunction();
  const inputRef = usePersistentRef<HTMLDivElement>();
  // Read the text through getHtml when it's needed. A value that was read during rendering may be
  // out of date in a later callback.
  const [getHtml, setHtml] = useSignalRef('');
  const [isFocused, noteFocus, noteBlur] = useBooleanState();
  const [isAttachMenuOpen, setIsAttachMenuOpen] = useState(false);
  const [isReadingFiles, startReading, endReading] = useBooleanState();
  // Keeps the value of the first render, so that the hooks get the same object each time. A later
  // change of chatId wouldn't reach it, so another author needs a newly mounted composer.
  const { current: messageList } = usePersistentRef<MessageListEntry>({
    chatId,
    threadId: CHAT_MAIN_THREAD_ID,
    type: 'thread',
  });

  const insertText = useTextInsertion(getHtml, setHtml);
  const files = useComposerAttachments({
    chatId,
    rights: state,
    fileSizeLimit: state.fileSizeLimit,
    // The element is looked up at the time of the call, since the ref is still empty during the
    // first render.
    insertText: (text) => insertText(text, inputRef.current),
  });
  const hasAttachments = files.attachments.length > 0;
  // There are no attachments until the files have been read. This flag bridges the gap, so that
  // the story doesn't continue between the choice of the files and the opening of their dialog.
  const selectFiles = useStableCallback(async (chosen: File[], shouldSuggestCompression: boolean) => {
    startReading();
    await files.selectFiles(chosen, shouldSuggestCompression);
    endReading();
  });

  // The function that closes the menu is taken out because sending and choosing media need it too.
  // The rest goes to the button and the input.
  const { closeSymbolMenu, ...symbols } = useSymbolMenu({
    inputRef,
    getHtml,
    setHtml,
    canUseCustomEmoji: state.canUseCustomEmoji,
  });
  const isSymbolMenuOpen = symbols.buttonProps.isOpen;

  const voice = useVoiceRecording(messageList, state);
  // The calendar has to be rendered below for askForTime to work. While it's open, the composer
  // counts as answering, even though the input may have lost the focus.
  const [askForTime, calendar, isAskingForTime] = useScheduleCalendar(canScheduleUntilOnline);
  const { send, sendAttachments, sendSticker, sendGif } = useSending({
    messageList,
    inputRef,
    attachments: files.attachments,
    isForwarding: false,
    voice,
    getHtml,
    setHtml,
    askForTime,
    // The attachments, the symbol menu and the focus each keep the composer busy, so all three are
    // dealt with here.
    onSent() {
      files.handOverAttachments();
      closeSymbolMenu();
      // Without the focus, the story continues.
      inputRef.current?.blur();
    },
  });
  const media = useMediaChoice({ ...messageList, state, sendSticker, sendGif, closeSymbolMenu });
  // Drops the arguments of the event handlers, so that send doesn't take an event for its options.
  // The main button also gets send itself, for calls with arguments.
  const handleSend = useStableCallback(() => send());

  useComposerPaste({ state, isEditing: false, inputRef, insertText, files });

  // The attach menu isn't part of this. While only that menu is open, the story pauses, but the
  // buttons beside the input and the forwarding stay, and no reactions appear.
  const isAnswering =
    isFocused || isSymbolMenuOpen || isReadingFiles || hasAttachments || isAskingForTime || voice.isRecording;
  const isBusy = isAnswering || isAttachMenuOpen;
  // The stable callback lets the effect depend on isBusy alone, and still calls the newest
  // onBusyChange, also on unmounting.
  const reportBusy = useStableCallback(onBusyChange);
  useDeferredEffect(() => reportBusy(isBusy), [isBusy]);
  // If the composer goes away while it's busy, the parent must still hear that it's over, or the
  // story would stay paused.
  useMountEffect(() => () => reportBusy(false));

  // Going from 'a' to 'ab' leaves this true, so the parent is told only when the text begins or
  // ends, not on every key.
  const hasText = useGetterState(() => Boolean(getHtml()), [getHtml]);
  const reportText = useStableCallback(onTextChange);
  useDeferredEffect(() => reportText(hasText), [hasText]);

  // The full info tells whether the author accepts voice messages.
  useMountEffect(() => getActions().loadFullUser({ userId: chatId }));

  // The handler exists only while the input has the focus, so the first Escape leaves the input,
  // and later ones aren't taken here.
  useDeferredEffect(() => {
    if (!isFocused) return undefined;
    return attachEscHandler(() => inputRef.current?.blur());
  }, [isFocused]);

  // As after a message, the focus is given up, so that the story can continue.
  const react = useStableCallback((reaction: AppReaction) => {
    sendReactionAsMessage(reaction);
    inputRef.current?.blur();
  });
  // Once the picker is open, isReactionPickerOpen hides the row of reactions, so the two aren't
  // shown together.
  const showMoreReactions = useStableCallback((position: { x: number; y: number }) =>
    getActions().openStoryReactionPicker({ peerId: chatId, storyId, position, sendAsMessage: true }),
  );

  // An open symbol menu makes isAnswering true, so it has to be excluded again here.
  const canReact = isAnswering && !isReactionPickerOpen && !isSymbolMenuOpen && !isAttachMenuOpen;

  return (
    <div
      className={joinClassNames('Composer StoryComposer component-theme-dark', isBusy && 'busy')}
      dir={translate.isRtl ? 'rtl' : undefined}
    >
      {canReact && (
        <div className="story-reactions" onMouseDown={keepFocus}>
          <ReactionSelector onToggleReaction={react} onShowMore={showMoreReactions} />
        </div>
      )}
      <div className="composer-wrapper">
        <div className="message-input-wrapper">
          <MessageInput
            ref={inputRef}
            id="story-input-text"
            chatId={chatId}
            threadId={messageList.threadId}
            isStoryInput
            customEmojiPrefix="story"
            editableInputId={EDITABLE_STORY_INPUT_ID}
            isReady
            isActive={!hasAttachments}
            getHtml={getHtml}
            placeholder={translate('ReplyPrivately')}
            timedPlaceholderLangKey={stealthModeUntil ? 'StealthModeActiveHint' : undefined}
            timedPlaceholderDate={stealthModeUntil}
            canSendPlainText={state.canSendPlainText}
            canAutoFocus={false}
            {...symbols.inputProps}
            onUpdate={setHtml}
            onSend={handleSend}
            onFocus={noteFocus}
            onBlur={noteBlur}
          />
          <ComposerTooltips
            chatId={chatId}
            threadId={messageList.threadId}
            isEnabled={isShown && !hasAttachments}
            noMentions
            inputRef={inputRef}
            getHtml={getHtml}
            onStickerSelect={state.canSendStickers ? sendSticker : undefined}
          />
          <SymbolMenuButton
            {...symbols.buttonProps}
            chatId={chatId}
            isReady
            canSendPlainText={state.canSendPlainText}
            media={media}
            isInFront
          />
          {voice.isRecording ? (
            <RecordingTime getElapsed={voice.getElapsed} isPaused={voice.isPaused} />
          ) : (
            <AttachMenu
              canAttachMedia={canAttachMedia}
              canAttachPolls={false}
              canSendPhotos={state.canSendPhotos}
              canSendVideos={state.canSendVideos}
              canSendAudios={state.canSendAudios}
              canSendDocuments={state.canSendDocuments}
              onFileSelect={selectFiles}
              onToggle={setIsAttachMenuOpen}
            />
          )}
        </div>
      </div>
      <CancelRecording voice={voice} />
      {!isAnswering && children}
      <MainButton
        isEditing={false}
        isScheduling={false}
        getHtml={getHtml}
        hasAttachments={hasAttachments}
        isForwarding={false}
        voice={voice}
        canAttachMedia={canAttachMedia}
        isChatWithSelf={isChatWithSelf}
        canScheduleUntilOnline={canScheduleUntilOnline}
        onForward={isAnswering ? undefined : onForward}
        onClick={handleSend}
        onSend={send}
      />
      <AttachmentModal
        isOpen={hasAttachments}
        chatId={chatId}
        threadId={messageList.threadId}
        attachments={files.attachments}
        getHtml={getHtml}
        isReady
        isForCurrentMessageList={isShown}
        isChatWithSelf={isChatWithSelf}
        canUseCustomEmoji={state.canUseCustomEmoji}
        shouldSchedule={false}
        shouldSuggestCompression={files.shouldSuggestCompression}
        shouldForceCompression={files.shouldForceCompression}
        shouldForceAsFile={files.shouldForceAsFile}
        forceDarkTheme
        onCaptionUpdate={setHtml}
        onSend={sendAttachments}
        onFileAppend={files.appendFiles}
        onAttachmentsUpdate={files.setAttachments}
        onClear={files.clearAttachments}
      />
      {calendar}
    </div>
  );
};

/**
 * Pressing the mouse would normally move the focus away from the input. isAnswering could then
 * turn false and remove the reactions before the click reaches them.
 */
function keepFocus(event: MouseEvent) {
  event.preventDefault();
}

/**
 * The selected state also serves as the rights for attachments, pasting, recording and media, so
 * it's handed on as a whole.
 */
export default memo(
  withGlobal<OwnProps>((global, { chatId }): StoryReplyState => selectStoryReplyState(global, chatId))(StoryComposer),
);
