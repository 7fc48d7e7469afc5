import { addBeforeLockCallback } from '../../app/session/screenLock';
import {
  useBeforeUnload,
  useDeferredEffect,
  useMountEffect,
  useMutatePhaseEffect,
  usePersistentRef,
  useStableCallback,
  useWindowFocusCallbacks,
} from '../../framework';
import { getActions } from '../../global';
import type { RequestedDraft } from '../../global/types';
import { formattedTextToEditorHtml } from '../common/formattedText/editorHtml';
import type { ComposerState } from './composerState';
import { focusWhenWritten } from './input/focusWhenWritten';
import { forgetEdits } from './input/forgetEdits';
import { useComposerDraft } from './useComposerDraft';
import { type EditingOptions, useComposerEditing } from './useComposerEditing';

type Options = Omit<EditingOptions, 'editedMessage' | 'replyToMsgId'> & { state: ComposerState };

/**
 * Fills the input with either the draft of the thread or the message that is being edited. The text is stored when the
 * input changes to the other one, and when the user leaves.
 */
export function useComposerText({ state, ...options }: Options) {
  const { messageList, inputRef, getHtml, setHtml } = options;
  const { isForCurrentMessageList, editedMessage, draftText, replyToMsgId, canSendPlainText } = state;
  const { requestedDraft } = state;

  const { isEditing, loadEdit, keepEdit, completeEdit } = useComposerEditing({
    ...options,
    editedMessage,
    replyToMsgId,
  });
  const isActive = isForCurrentMessageList && (isEditing || canSendPlainText);
  /** The text that was put into the input, as long as the user hasn't changed it. */
  const untouchedHtmlRef = usePersistentRef<string>();
  const isTextUntouched = useStableCallback(() => getHtml() === untouchedHtmlRef.current);
  const fillIn = useStableCallback((html: string) => {
    untouchedHtmlRef.current = html;
    setHtml(html);
  });
  useDeferredEffect(() => {
    if (!isTextUntouched()) untouchedHtmlRef.current = undefined;
  }, [getHtml]);

  const { loadDraft, saveDraft, dropDraft } = useComposerDraft({
    messageList,
    draftText,
    isActive: isActive && !isEditing,
    getHtml,
    setHtml: fillIn,
  });

  useMutatePhaseEffect(() => {
    if (!isActive) return undefined;
    if (isEditing) loadEdit();
    else loadDraft();
    // Even if both texts are empty, what was deleted from one mustn't return to the other.
    if (inputRef.current) forgetEdits(inputRef.current);
    return isEditing ? keepEdit : saveDraft;
  }, [isActive, isEditing && editedMessage?.id]);

  const queryRef = usePersistentRef<{ html: string; formerHtml: string }>();
  /** Adds the text below the one that the user hasn't sent yet. */
  const addRequestedText = useStableCallback(({ text, isInlineQuery }: RequestedDraft) => {
    if (!text) return;
    const addedHtml = formattedTextToEditorHtml({ text });
    let formerHtml = getHtml();
    // Somebody who presses one button of a bot after the other only wants the last query.
    if (isInlineQuery && formerHtml === queryRef.current?.html) formerHtml = queryRef.current.formerHtml;
    if (formerHtml === addedHtml) formerHtml = '';
    const html = [formerHtml, addedHtml].filter(Boolean).join('<br>');
    queryRef.current = isInlineQuery ? { html, formerHtml } : undefined;
    if (isInlineQuery && !formerHtml) setHtml(html);
    else fillIn(html);
  });

  const keepText = useStableCallback(() => {
    if (isActive) (isEditing ? keepEdit : saveDraft)();
  });
  useWindowFocusCallbacks(keepText);
  useBeforeUnload(keepText);
  useMountEffect(() => addBeforeLockCallback(keepText));

  useDeferredEffect(() => {
    // With files, the text becomes their caption. The composer handles that.
    if (!requestedDraft?.text || requestedDraft.files?.length || !isActive || isEditing) return;
    getActions().resetOpenChatWithDraft();
    addRequestedText(requestedDraft);
    focusWhenWritten(inputRef);
  }, [requestedDraft, isActive, isEditing]);

  return { isEditing, completeEdit, dropDraft, addRequestedText, isTextUntouched };
}
