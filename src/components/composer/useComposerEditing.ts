import {
  placeCaretAtEnd,
  queueMutateAfterMeasure,
  type Ref,
  type Signal,
  type SignalSetter,
  useDebouncedRunner,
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
import { formattedTextFromHtml } from '../../text/formattedTextFromHtml';
import { formattedTextToEditorHtml } from '../common/formattedText/editorHtml';

type Options = {
  messageList: MessageListEntry;
  editedMessage?: AppMessage;
  replyToMsgId?: number;
  inputRef: Ref<HTMLDivElement | undefined>;
  getHtml: Signal<string>;
  setHtml: SignalSetter<string>;
  /** Says so itself when the text is too long. */
  checkLength: (text: string, isCaption: boolean) => boolean;
};

const LINK_CHECK_DELAY_MS = 300;

/** Lets the input hold a message that has been sent, to change it. */
export function useComposerEditing({
  messageList,
  editedMessage,
  replyToMsgId,
  inputRef,
  getHtml,
  setHtml,
  checkLength,
}: Options) {
  const { chatId, threadId, type } = messageList;
  const editedId = editedMessage?.id;
  const withoutLinkPreview = Boolean(editedMessage && !editedMessage.content.webPage);

  // A reply that is begun meanwhile comes first. The message returns when the reply has been sent.
  const isInterruptedRef = usePersistentRef(false);
  useImmediateEffect(
    ([previousEditedId, previousReplyId]) => {
      const isNewReply = editedId === previousEditedId && replyToMsgId !== previousReplyId;
      isInterruptedRef.current = isNewReply && Boolean(replyToMsgId);
    },
    [editedId, replyToMsgId],
  );
  const isEditing = Boolean(editedMessage) && !isInterruptedRef.current;

  const loadEdit = useStableCallback(() => {
    const global = getGlobal();
    const draft =
      type === 'scheduled' ? selectEditingScheduledDraft(global, chatId) : selectEditingDraft(global, chatId, threadId);
    setHtml(formattedTextToEditorHtml(draft?.text ? draft : editedMessage?.content.text));
    queueMutateAfterMeasure(() => {
      if (inputRef.current) placeCaretAtEnd(inputRef.current, true);
    });
  });

  /** What is left of a message that is no longer edited belongs to no other. */
  const keepEdit = useStableCallback(() => {
    const isGoingOn = selectEditingMessage(getGlobal(), chatId, threadId, type)?.id === editedId;
    const text = isGoingOn ? formattedTextFromHtml(getHtml()) : undefined;
    getActions().setEditingDraft({ chatId, threadId, type, text: text?.text ? text : undefined });
  });

  const completeEdit = useStableCallback(() => {
    if (!editedMessage) return;
    const { text, entities } = formattedTextFromHtml(getHtml());
    const hasMedia = hasMessageMedia(editedMessage);
    if (!text && !hasMedia) return;
    if (checkLength(text, hasMedia)) getActions().editMessage({ messageList, text, entities });
  });

  const cancelEdit = useStableCallback(() => getActions().setEditingId({ messageId: undefined }));

  // Whoever removed the preview does not want it back with a corrected letter, but with a new link.
  const runWhenQuiet = useDebouncedRunner(LINK_CHECK_DELAY_MS, true);
  useDeferredEffect(() => {
    if (!isEditing || !withoutLinkPreview || !hasLink(editedMessage?.content.text)) return;
    getActions().toggleMessageWebPage({ chatId, threadId, noWebPage: true });
  }, [isEditing, editedId]);
  useDeferredEffect(() => {
    if (!isEditing || !withoutLinkPreview) return;
    runWhenQuiet(() => {
      if (!hasLink(formattedTextFromHtml(getHtml()))) getActions().toggleMessageWebPage({ chatId, threadId });
    });
  }, [getHtml, isEditing]);

  return { isEditing, loadEdit, keepEdit, completeEdit, cancelEdit };
}

function hasLink(text?: AppFormattedText) {
  return Boolean(
    text?.entities?.some(({ type }) => type === ApiMessageEntityTypes.Url || type === ApiMessageEntityTypes.TextUrl),
  );
}
