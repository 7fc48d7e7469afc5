import { addBeforeLockCallback } from '../../app/session/screenLock';
import {
  useBeforeUnload,
  useDeferredEffect,
  useMountEffect,
  useMutatePhaseEffect,
  useStableCallback,
  useWindowFocusCallbacks,
} from '../../framework';
import { getActions } from '../../global';
import { formattedTextToEditorHtml } from '../common/formattedText/editorHtml';
import type { ComposerState } from './composerState';
import { focusWhenWritten } from './input/focusWhenWritten';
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
  const { requestedDraftText, requestedDraftFiles } = state;

  const { isEditing, loadEdit, keepEdit, completeEdit } = useComposerEditing({
    ...options,
    editedMessage,
    replyToMsgId,
  });
  const isActive = isForCurrentMessageList && (isEditing || canSendPlainText);
  const { loadDraft, saveDraft, dropDraft } = useComposerDraft({
    messageList,
    draftText,
    isActive: isActive && !isEditing,
    getHtml,
    setHtml,
  });

  useMutatePhaseEffect(() => {
    if (!isActive) return undefined;
    if (isEditing) loadEdit();
    else loadDraft();
    return isEditing ? keepEdit : saveDraft;
  }, [isActive, isEditing && editedMessage?.id]);

  const keepText = useStableCallback(() => {
    if (isActive) (isEditing ? keepEdit : saveDraft)();
  });
  useWindowFocusCallbacks(keepText);
  useBeforeUnload(keepText);
  useMountEffect(() => addBeforeLockCallback(keepText));

  useDeferredEffect(() => {
    // With files, the text becomes their caption. The composer handles that.
    if (!requestedDraftText || requestedDraftFiles?.length || !isActive || isEditing) return;
    getActions().resetOpenChatWithDraft();
    setHtml(formattedTextToEditorHtml({ text: requestedDraftText }));
    focusWhenWritten(inputRef);
  }, [requestedDraftText, isActive, isEditing]);

  return { isEditing, completeEdit, dropDraft };
}
