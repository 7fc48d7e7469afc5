import { hasOverlayLayer, useDeferredEffect, useStableCallback } from '../../../framework';
import { containsCustomEmoji, stripCustomEmoji } from '../../../global/helpers';
import { EDITABLE_INPUT_ID, EDITABLE_INPUT_MODAL_ID, EDITABLE_STORY_INPUT_ID } from '../../../shared/constants';
import type { AppFormattedText } from '../../../shared/types';
import { formattedTextFromHtml } from '../../../text/formattedTextFromHtml';
import { collectDroppedFiles } from '../attachments/collectDroppedFiles';
import { cleanPastedHtml, hasWords } from './cleanPastedHtml';

type Options = {
  isActive: boolean;
  /** Files can't be attached to a message that is being edited. */
  isEditing: boolean;
  shouldStripCustomEmoji: boolean;
  onCustomEmojiStripped: () => void;
  onText: (text: AppFormattedText) => void;
  /** `text` was pasted together with the files. It's used if the files aren't sent. */
  onFiles: (files: File[], text: AppFormattedText | undefined) => void;
};

const INPUT_IDS = new Set([EDITABLE_INPUT_ID, EDITABLE_INPUT_MODAL_ID, EDITABLE_STORY_INPUT_ID]);

/** Handles pasted text and files, also if no input has the focus. */
export function useClipboardPaste({ isActive, ...options }: Options) {
  const { isEditing, shouldStripCustomEmoji, onCustomEmojiStripped, onText, onFiles } = options;

  const handlePaste = useStableCallback(async (event: ClipboardEvent) => {
    const { clipboardData } = event;
    const { activeElement } = document;
    const isInInput = INPUT_IDS.has(activeElement?.id ?? '');
    if (!clipboardData || !(isInInput || (activeElement === document.body && !hasOverlayLayer()))) return;

    event.preventDefault();
    const html = clipboardData.getData('text/html');
    const text = readText(clipboardData.getData('text/plain'), html);
    // Office programs add a picture of the copied text, which is ignored. A copied picture has no words beside it.
    const files = isEditing || (text && hasWords(html)) ? undefined : await collectDroppedFiles(clipboardData);

    if (files) onFiles(files, text);
    else if (text) onText(text);
  });

  function readText(plainText: string, html: string): AppFormattedText | undefined {
    if (!plainText) return undefined;

    const formatted = html ? formattedTextFromHtml(cleanPastedHtml(html, plainText), false, true) : undefined;
    if (!formatted?.entities) return { text: plainText.replace(/\r\n?/g, '\n') };
    if (!shouldStripCustomEmoji || !containsCustomEmoji(formatted)) return formatted;

    onCustomEmojiStripped();
    return stripCustomEmoji(formatted);
  }

  useDeferredEffect(() => {
    if (!isActive) return undefined;
    document.addEventListener('paste', handlePaste);
    return () => document.removeEventListener('paste', handlePaste);
  }, [isActive]);
}
