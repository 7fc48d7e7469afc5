/*
 * Ties together writing, attaching, recording, editing and sending for one message list. Rights,
 * drafts and the edited message come from the global state through a selector, while the text
 * lives in one local signal that the hooks read with getHtml and change with setHtml. The order of
 * the hooks matters: the text, file, symbol, voice and calendar hooks run first because the
 * sending hook takes their results, and the bot and media hooks then take its send functions. The
 * attachment dialog edits the same signal as its caption, so text typed before files are picked
 * carries over.
 */
import { useBundleModule } from '../../app/hooks/useBundleModule';
import { lateComponent } from '../../app/lateComponent';
import Vexel, {
  memo,
  useDeferredEffect,
  useLayoutFlags,
  useLingeringValue,
  usePersistentRef,
  useSignalRef,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { MessageListEntry, MessageListType } from '../../global/types';
import { joinClassNames } from '../../shared/classNames';
import { EDITABLE_INPUT_ID } from '../../shared/constants';
import SymbolMenuButton from '../common/symbols/SymbolMenuButton';
import { useScheduleCalendar } from '../modals/calendar/useScheduleCalendar';
import { READING_MS } from '../ui/helpers/useReadingTime';
import AttachMenu from './attachments/AttachMenu';
import { DropAreaState } from './attachments/dropAreaState';
import { useComposerAttachments } from './attachments/useComposerAttachments';
import ComposerEmbeddedMessage from './bars/ComposerEmbeddedMessage';
import WebPagePreview from './bars/WebPagePreview';
import BotKeyboard from './bots/BotKeyboard';
import BotWebAppButton from './bots/BotWebAppButton';
import BotCommandMenu from './bots/commands/BotCommandMenu';
import InlineBotSpinner from './bots/inline/InlineBotSpinner';
import { useBotSuggestions } from './bots/useBotSuggestions';
import { type ComposerState, selectComposerState } from './composerState';
import { useTextInsertion } from './input/useTextInsertion';
import MainButton from './MainButton';
import MessageInput from './MessageInput';
import { useComposerPaste } from './paste/useComposerPaste';
import NewPoll from './poll/NewPoll';
import ScheduledMessagesButton from './ScheduledMessagesButton';
import SendAs from './sendAs/SendAs';
import { useMediaChoice } from './symbols/useMediaChoice';
import { useSymbolMenu } from './symbols/useSymbolMenu';
import ComposerTooltips from './tooltips/ComposerTooltips';
import { useComposerText } from './useComposerText';
import { useDeletePrompt } from './useDeletePrompt';
import { useSending } from './useSending';
import { useTypingSender } from './useTypingSender';
import CancelRecording from './voice/CancelRecording';
import RecordingTime from './voice/RecordingTime';
import { useVoiceRecording } from './voice/useVoiceRecording';
import './Composer.scss';

/**
 * Both components come from the same 'attachments' bundle, whose loading state also decides below
 * when the dialog takes over from the input.
 */
const AttachmentModal = lateComponent('attachments', 'AttachmentModal');
const DropArea = lateComponent('attachments', 'DropArea');

type OwnProps = {
  chatId: string;
  threadId: number;
  /**
   * The value 'scheduled' changes how the main button, the delete prompt and the dialog behave,
   * and only 'thread' hands the message list to the attach menu.
   */
  messageListType: MessageListType;
  isReady: boolean;
  /**
   * The parent owns this state. The composer only reads it and reports through onDropHide when the
   * area should go away.
   */
  dropAreaState: DropAreaState;
  onDropHide: () => void;
};

/** The area below the messages in which users write. It's never reused for another message list. */
const Composer = ({
  chatId,
  threadId,
  messageListType: type,
  isReady,
  dropAreaState,
  onDropHide,
  ...state
}: OwnProps & ComposerState) => {
  // The rest object holds what the selector returned. It's also passed whole to several hooks, so
  // a field that isn't unpacked here may still be in use.
  const { isForCurrentMessageList, isSelectModeActive, isForwarding, slowMode } = state;
  const { canSendPlainText, canAttachEmbedLinks, canAttachMedia, requestedDraft } = state;
  const { isChatWithSelf, canScheduleUntilOnline, contentToBeScheduled } = state;
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const inputRef = usePersistentRef<HTMLDivElement>();
  // The text is kept in a signal, so that typing only renders the components that depend on it.
  const [getHtml, setHtml] = useSignalRef('');
  // The ref keeps the object from the first render, so the hooks get the same reference each time.
  // This is only correct because a composer never changes its list.
  const { current: messageList } = usePersistentRef<MessageListEntry>({ chatId, threadId, type });

  // The text hook calls askToDelete through onDelete, and the prompt itself is rendered at the end
  // of the markup.
  const [askToDelete, deletePrompt] = useDeletePrompt(state.editedMessage, type === 'scheduled');
  const { isEditing, completeEdit, dropDraft, addRequestedText, isTextUntouched } = useComposerText({
    messageList,
    state,
    inputRef,
    getHtml,
    setHtml,
    onDelete: askToDelete,
  });

  // An edit needs no right to send new text. With canSendPlainText false and an edit open, this is
  // true, so the input stays usable and the effect below doesn't clear the text.
  const canWrite = canSendPlainText || isEditing;

  const insertText = useTextInsertion(getHtml, setHtml);
  const files = useComposerAttachments({
    chatId,
    rights: state,
    fileSizeLimit: state.fileSizeLimit,
    // The text hook for insertion needs a target element, which the file hook doesn't know, so the
    // main input is filled in here at the time of the call.
    insertText: (text) => insertText(text, inputRef.current),
  });
  // Until the dialog with the files has loaded, the user goes on writing here.
  const isDialogLoaded = Boolean(useBundleModule('attachments', 'AttachmentModal', !files.attachments.length));
  // Later code tests this and not the number of files. With two files picked and the bundle still
  // loading it's false, so the input stays active. It turns true once the dialog can really show
  // them.
  const hasAttachments = isDialogLoaded && files.attachments.length > 0;

  const { closeSymbolMenu, ...symbols } = useSymbolMenu({
    inputRef,
    getHtml,
    setHtml,
    canUseCustomEmoji: state.canUseCustomEmoji,
  });

  const voice = useVoiceRecording(messageList, state);
  const [askForTime, calendar] = useScheduleCalendar(canScheduleUntilOnline);
  // These functions share one onSent callback, so cleaning up after a message is done in one place
  // whichever of them was used.
  const { send, sendAttachments, sendSticker, sendGif, sendPoll, sendInlineResult, startAnew } = useSending({
    messageList,
    inputRef,
    attachments: files.attachments,
    isForwarding,
    voice,
    getHtml,
    setHtml,
    askForTime,
    // The draft hook is told whether the text itself went out, since a message can also be sent
    // without it. Files are handed over only if the dialog was showing them, so files still
    // waiting for the bundle stay in the list.
    onSent(isTextSent) {
      dropDraft(isTextSent);
      if (hasAttachments) files.handOverAttachments();
      closeSymbolMenu();
    },
  });
  const [getBotHelp, bots] = useBotSuggestions({ state, isTextUntouched, sendInlineResult, startAnew });
  const media = useMediaChoice({ chatId, threadId, state, sendSticker, sendGif, closeSymbolMenu });
  // A press that was meant for something else, or Enter, must not send a text that has just come from outside.
  const isTextNew = useLingeringValue(requestedDraft?.isFromOutside || undefined, READING_MS);
  // Editing is checked first, so a freshly inserted text never blocks saving an edit. The main
  // button also gets the plain send function as onSend, which skips both checks.
  const handleSend = useStableCallback(() => {
    if (isEditing) completeEdit();
    else if (!isTextNew) send();
  });

  // The last argument is a function, so that the emptiness of the text is read from the signal
  // when it's needed and not fixed at render time.
  const sendTyping = useTypingSender(chatId, threadId, () => !getHtml());
  // Serves both the main input and the caption field of the dialog. Deleting the last character
  // gives an empty string, which is stored but doesn't report typing.
  const handleUpdate = useStableCallback((html: string) => {
    setHtml(html);
    if (!isEditing && html) sendTyping({ type: 'typing' });
  });

  useComposerPaste({ state, isEditing, inputRef, insertText, files });

  // Handles only requests that bring files. If one arrives during an edit, nothing is reset, and
  // the effect runs again when isEditing changes, so the files are taken then.
  useDeferredEffect(() => {
    // The caption of the files would replace the text of the edited message.
    if (!requestedDraft?.files?.length || !isForCurrentMessageList || isEditing) return;
    // The request is cleared in the global state first. The constant in this closure still holds
    // it, so the two calls below can go on using it.
    getActions().resetOpenChatWithDraft();
    addRequestedText(requestedDraft);
    void files.selectFiles(requestedDraft.files);
  }, [requestedDraft, isForCurrentMessageList, isEditing]);

  // Example: in a chat that allows media but no text, a caption may be written while the dialog is
  // open. When the files are gone, hasAttachments turns false and the leftover caption is cleared,
  // as it couldn't be sent alone.
  useDeferredEffect(() => {
    // Files may have a caption even where text messages aren't allowed.
    if (!canWrite && !hasAttachments) setHtml('');
  }, [canWrite, hasAttachments]);

  useDeferredEffect(() => {
    // The content sits in the global state, where other composers could see it too, so only the
    // one for the current list opens the calendar.
    if (!contentToBeScheduled || !isForCurrentMessageList) return;
    // The chosen time comes after the spread, so it replaces a scheduledAt that the content may
    // already have.
    askForTime((scheduledAt) => getActions().sendMessage({ ...contentToBeScheduled, scheduledAt }));
  }, [contentToBeScheduled]);

  // The first match wins. A missing right to write hides the bot's hint, and the bot's hint goes
  // before the topic title, so with both set the title isn't shown.
  function getPlaceholder() {
    // While a phone records, there is only room for the time.
    if (voice.isRecording && isMobile) return '';
    if (!canWrite) return translate('Chat.PlaceholderTextNotAllowed');
    if (state.botKeyboardPlaceholder) return state.botKeyboardPlaceholder;
    if (state.topicTitle) return translate('Chat.InputPlaceholderReplyInTopic', state.topicTitle);
    return translate(state.isInGeneralTopic ? 'Message.Placeholder.MessageInGeneral' : 'Message');
  }

  // An edit removes the parts that would start a different message, such as the attach menu, the
  // bot controls and the drop area. The dialog, the poll form and the main button stay mounted and
  // react to their props instead. The link preview and the tooltips are switched off while the
  // dialog is open, since both follow the text that is then its caption.
  return (
    <div
      className={joinClassNames('Composer', isSelectModeActive && 'covered', isTextNew && 'just-appeared')}
      dir={translate.isRtl ? 'rtl' : undefined}
      inert={isSelectModeActive}
    >
      <div className="composer-wrapper">
        <ComposerEmbeddedMessage
          chatId={chatId}
          threadId={threadId}
          messageListType={type}
          isEditing={isEditing}
          isActive={isForCurrentMessageList}
        />
        <WebPagePreview
          chatId={chatId}
          threadId={threadId}
          getHtml={getHtml}
          isDisabled={!canAttachEmbedLinks || !isForCurrentMessageList || hasAttachments}
        />
        <div className="message-input-wrapper">
          <MessageInput
            ref={inputRef}
            id="message-input-text"
            chatId={chatId}
            threadId={threadId}
            customEmojiPrefix="composer"
            editableInputId={EDITABLE_INPUT_ID}
            isReady={isReady}
            isActive={!hasAttachments}
            getHtml={getHtml}
            placeholder={getPlaceholder()}
            getForcedPlaceholder={getBotHelp}
            timedPlaceholderLangKey={slowMode?.nextSendDate && canWrite ? 'SlowModeWait' : undefined}
            timedPlaceholderDate={slowMode?.nextSendDate}
            canSendPlainText={canWrite}
            canAutoFocus={isForCurrentMessageList && !hasAttachments}
            noFocusInterception={!isForCurrentMessageList || hasAttachments}
            {...symbols.inputProps}
            onUpdate={handleUpdate}
            onSend={handleSend}
          />
          <ComposerTooltips
            chatId={chatId}
            threadId={threadId}
            isEnabled={isReady && isForCurrentMessageList && canWrite && !hasAttachments}
            inputRef={inputRef}
            getHtml={getHtml}
            onStickerSelect={state.canSendStickers && !isEditing ? sendSticker : undefined}
            bots={isEditing ? undefined : bots}
          />
          {!isEditing && <SendAs chatId={chatId} isReady={isReady} onOpen={closeSymbolMenu} />}
          {!isEditing && (
            <BotWebAppButton chatId={chatId} threadId={threadId} getHtml={getHtml} isDisabled={voice.isRecording} />
          )}
          {!isEditing && !voice.isRecording && <BotCommandMenu chatId={chatId} onOpen={closeSymbolMenu} />}
          {(canWrite || state.canSendStickers || state.canSendGifs) && (
            <SymbolMenuButton
              {...symbols.buttonProps}
              chatId={chatId}
              isReady={isReady}
              canSendPlainText={canWrite}
              media={media}
            />
          )}
          {isForCurrentMessageList && <InlineBotSpinner />}
          <ScheduledMessagesButton chatId={chatId} threadId={threadId} messageListType={type} isReady={isReady} />
          {voice.isRecording && <RecordingTime getElapsed={voice.getElapsed} isPaused={voice.isPaused} />}
          {!isEditing && !voice.isRecording && <BotKeyboard chatId={chatId} threadId={threadId} />}
          {!isEditing && !voice.isRecording && (
            <AttachMenu
              canAttachMedia={canAttachMedia}
              canAttachPolls={state.canAttachPolls}
              canSendPhotos={state.canSendPhotos}
              canSendVideos={state.canSendVideos}
              canSendAudios={state.canSendAudios}
              canSendDocuments={state.canSendDocuments}
              messageList={type === 'thread' ? messageList : undefined}
              onFileSelect={files.selectFiles}
            />
          )}
        </div>
      </div>
      <CancelRecording voice={voice} />
      <MainButton
        isEditing={isEditing}
        isScheduling={type === 'scheduled'}
        getHtml={getHtml}
        hasAttachments={hasAttachments}
        isForwarding={isForwarding}
        voice={voice}
        canAttachMedia={canAttachMedia}
        isChatWithSelf={isChatWithSelf}
        canScheduleUntilOnline={canScheduleUntilOnline}
        onClick={handleSend}
        onSend={send}
      />
      {canAttachMedia && isReady && !isEditing && (
        <DropArea
          isOpen={dropAreaState !== DropAreaState.None && isForCurrentMessageList}
          withQuick={dropAreaState === DropAreaState.QuickFile}
          onFileSelect={files.selectFiles}
          onHide={onDropHide}
        />
      )}
      <AttachmentModal
        isOpen={hasAttachments}
        chatId={chatId}
        threadId={threadId}
        attachments={files.attachments}
        getHtml={getHtml}
        isReady={isReady}
        isForCurrentMessageList={isForCurrentMessageList}
        isChatWithSelf={isChatWithSelf}
        canUseCustomEmoji={state.canUseCustomEmoji}
        shouldSchedule={type === 'scheduled'}
        shouldSuggestCompression={files.shouldSuggestCompression}
        shouldForceCompression={files.shouldForceCompression}
        shouldForceAsFile={files.shouldForceAsFile}
        onCaptionUpdate={handleUpdate}
        onSend={sendAttachments}
        onFileAppend={files.appendFiles}
        onAttachmentsUpdate={files.setAttachments}
        onClear={files.clearAttachments}
      />
      <NewPoll chatId={chatId} isActive={isForCurrentMessageList} onSend={sendPoll} />
      {calendar}
      {deletePrompt}
    </div>
  );
};

/**
 * The own props choose the list, and the selector's result is merged into them. Since the composer
 * unpacks its own props by name, the remaining ones are exactly this state.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, threadId, messageListType: type }): ComposerState =>
      selectComposerState(global, { chatId, threadId, type }),
  )(Composer),
);
