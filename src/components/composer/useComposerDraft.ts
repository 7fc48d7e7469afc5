import {
  type Signal,
  type SignalSetter,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
} from '../../framework';
import { getActions, getGlobal } from '../../global';
import { selectDraft } from '../../global/selectors';
import type { MessageListEntry } from '../../global/types';
import { valuesDeepEqual } from '../../shared/equality';
import type { AppFormattedText } from '../../shared/types';
import { unfinishedTextFromHtml } from '../../text/formattedTextFromHtml';
import { formattedTextToEditorHtml } from '../common/formattedText/editorHtml';

const DRAFT_SAVE_DELAY = 10000;

type Options = {
  messageList: MessageListEntry;
  draftText?: AppFormattedText;
  /** The input contains a new message, not one that is being edited. */
  isActive: boolean;
  getHtml: Signal<string>;
  setHtml: SignalSetter<string>;
};

/** Stores the unsent text as the draft of the thread, and shows changes of the draft from other devices. */
export function useComposerDraft({ messageList, draftText, isActive, getHtml, setHtml }: Options) {
  const { chatId, threadId } = messageList;
  /** The content of the input when it was last equal to the draft. */
  const agreedHtmlRef = usePersistentRef('');
  const savedTextRef = usePersistentRef<AppFormattedText>();

  const saveDraft = useStableCallback(() => {
    const html = getHtml();
    const isOnServer = !selectDraft(getGlobal(), chatId, threadId)?.isLocal;
    if (html === agreedHtmlRef.current && isOnServer) return;

    const text = unfinishedTextFromHtml(html);
    agreedHtmlRef.current = html;
    savedTextRef.current = text.text ? text : undefined;
    if (text.text) getActions().saveDraft({ chatId, threadId, text });
    else getActions().clearDraft({ chatId, threadId, shouldKeepReply: true });
  });

  const loadDraft = useStableCallback(() => {
    const html = formattedTextToEditorHtml(selectDraft(getGlobal(), chatId, threadId)?.text);
    agreedHtmlRef.current = html;
    setHtml(html);
  });

  /** If the text was sent, the server deletes the draft itself. */
  const dropDraft = useStableCallback((isTextSent: boolean) => {
    getActions().clearDraft({ chatId, threadId, isLocalOnly: isTextSent });
    agreedHtmlRef.current = '';
    savedTextRef.current = undefined;
  });

  useDeferredEffect(() => {
    // A saved draft returns without its markdown signs. It must not replace the text that the user has typed.
    if (!isActive || (draftText && valuesDeepEqual(draftText, savedTextRef.current))) return;

    const isTouched = getHtml() !== agreedHtmlRef.current;
    const html = formattedTextToEditorHtml(draftText);
    agreedHtmlRef.current = html;
    savedTextRef.current = undefined;
    if (!isTouched) setHtml(html);
  }, [draftText]);

  useDeferredEffect(() => {
    if (!isActive || getHtml() === agreedHtmlRef.current) return undefined;
    if (!getHtml()) {
      saveDraft();
      return undefined;
    }
    const timer = setTimeout(saveDraft, DRAFT_SAVE_DELAY);
    return () => clearTimeout(timer);
  }, [getHtml, isActive]);

  return { loadDraft, saveDraft, dropDraft };
}
