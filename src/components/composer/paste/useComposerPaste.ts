import type { Ref } from '../../../framework';
import type { AppFormattedText } from '../../../shared/types';
import type { useComposerAttachments } from '../attachments/useComposerAttachments';
import type { ComposerState } from '../composerState';
import type { useTextInsertion } from '../input/useTextInsertion';
import { useClipboardPaste } from './useClipboardPaste';
import { usePremiumEmojiHint } from './usePremiumEmojiHint';

type Options = {
  state: Pick<ComposerState, 'isForCurrentMessageList' | 'canUseCustomEmoji'>;
  isEditing: boolean;
  inputRef: Ref<HTMLDivElement | undefined>;
  insertText: ReturnType<typeof useTextInsertion>;
  files: ReturnType<typeof useComposerAttachments>;
};

/** Inserts pasted text where the user is writing, and attaches pasted files. */
export function useComposerPaste({ state, isEditing, inputRef, insertText, files }: Options) {
  const pasteText = (text: AppFormattedText) => insertText(text, findFocusedInput() ?? inputRef.current);

  useClipboardPaste({
    isActive: state.isForCurrentMessageList,
    isEditing,
    shouldStripCustomEmoji: !state.canUseCustomEmoji,
    onCustomEmojiStripped: usePremiumEmojiHint(),
    onText: pasteText,
    async onFiles(pastedFiles, text) {
      const areAttached = await files.appendFiles(pastedFiles);
      // The user may have opened another chat while the files were read.
      if (!text || !inputRef.current) return;
      if (areAttached) files.keepNextText(text);
      else pasteText(text);
    },
  });
}

/** Returns the focused text input, which can also be the one for captions. */
function findFocusedInput() {
  const { activeElement } = document;
  return activeElement instanceof HTMLElement && activeElement.isContentEditable ? activeElement : undefined;
}
