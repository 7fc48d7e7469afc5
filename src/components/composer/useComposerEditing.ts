import {
  type Ref,
  type Signal,
  type SignalSetter,
  useDeferredEffect,
  useImmediateEffect,
  usePersistentRef,
  useStableCallback,
} from '../../framework';
import { getActions, getGlobal } from '../../global';
import { hasMessageMedia } from '../../global/helpers';
import { selectEditingDraft, selectEditingMessage, selectEditingScheduledDraft } from '../../global/selectors';
import type { MessageListEntry } from '../../global/types';
import { ApiMessageEntityTypes } from '../../shared/constants';
import type { AppFormattedText, AppMessage } from '../../shared/types';
import { formattedTextFromHtml, unfinishedTextFromHtml } from '../../text/formattedTextFromHtml';
import { formattedTextToEditorHtml } from '../common/formattedText/editorHtml';
import { checkLength } from './checkLength';
import { focusWhenWritten } from './input/focusWhenWritten';

export type EditingOptions = {
  messageList: MessageListEntry;
  editedMessage?: AppMessage;
  replyToMsgId?: number;
  inputRef: Ref<HTMLDivElement | undefined>;
  getHtml: Signal<string>;
  setHtml: SignalSetter<string>;
  /** Called when the user saves a message without any text. */
  onDelete: () => void;
};

/** Loads a sent message into the input, so that the user can change it. */
export function useComposerEditing({
  messageList,
  editedMessage,
  replyToMsgId,
  inputRef,
  getHtml,
  setHtml,
  onDelete,
}: EditingOptions) {
  const { chatId, threadId, type } = messageList;
  const editedId = editedMessage?.id;

  // If the user starts a reply while editing, the reply comes first. The edited message returns when the reply has been
  // sent.
  const isInterruptedRef = usePersistentRef(false);
  useImmediateEffect(
    ([previousEditedId, previousReplyId]) => {
      const isNewReply = editedId === previousEditedId && replyToMsgId !== previousReplyId;
      isInterruptedRef.current = isNewReply && Boolean(replyToMsgId);
    },
    [editedId, replyToMsgId],
  );
  const isEditing = Boolean(editedMessage) && !isInterruptedRef.current;

  const loadedIdRef = usePersistentRef<number>();
  const loadEdit = useStableCallback(() => {
    const global = getGlobal();
    const draft =
      type === 'scheduled' ? selectEditingScheduledDraft(global, chatId) : selectEditingDraft(global, chatId, threadId);
    setHtml(formattedTextToEditorHtml(draft?.text ? draft : editedMessage?.content.text));
    loadedIdRef.current = editedId;
    focusWhenWritten(inputRef);
  });

  /**
   * Stores the unfinished text of the edited message. If the message is no longer edited, the stored text is deleted.
   */
  const keepEdit = useStableCallback(() => {
    const isGoingOn = selectEditingMessage(getGlobal(), chatId, threadId, type)?.id === loadedIdRef.current;
    const text = isGoingOn ? unfinishedTextFromHtml(getHtml()) : undefined;
    getActions().setEditingDraft({ chatId, threadId, type, text: text?.text ? text : undefined });
  });

  const completeEdit = useStableCallback(() => {
    if (!editedMessage) return;
    const { text, entities } = formattedTextFromHtml(getHtml());
    const hasMedia = hasMessageMedia(editedMessage);
    if (!text && !hasMedia) onDelete();
    else if (checkLength(text, hasMedia)) getActions().editMessage({ messageList, text, entities });
  });

  // A message that was sent without a link preview must not get one when it's edited.
  const isWithoutPreview = !editedMessage?.content.webPage && hasLink(editedMessage?.content.text);
  useDeferredEffect(() => {
    if (!isEditing || !isWithoutPreview) return undefined;
    const { toggleMessageWebPage } = getActions();
    toggleMessageWebPage({ chatId, threadId, noWebPage: true });
    // The draft that returns to the input may contain a link, which can have a preview.
    return () => toggleMessageWebPage({ chatId, threadId });
  }, [isEditing, editedId]);

  return { isEditing, loadEdit, keepEdit, completeEdit };
}

function hasLink(text?: AppFormattedText) {
  return Boolean(
    text?.entities?.some(({ type }) => type === ApiMessageEntityTypes.Url || type === ApiMessageEntityTypes.TextUrl),
  );
}
