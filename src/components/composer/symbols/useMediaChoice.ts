import { useMemo, useStableCallback } from '../../../framework';
import type { SymbolMenuProps } from '../../common/symbols/SymbolMenu';
import type { ComposerState } from '../composerState';
import { useTypingSender } from '../useTypingSender';

type MediaProps = NonNullable<SymbolMenuProps['media']>;

type Options = {
  chatId: string;
  threadId: number;
  state: ComposerState;
  sendSticker: MediaProps['onStickerSelect'];
  sendGif: MediaProps['onGifSelect'];
};

/** What the symbol menu offers to send. */
export function useMediaChoice({ chatId, threadId, state, sendSticker, sendGif }: Options): MediaProps {
  const { canSendStickers, canSendGifs, isChatWithSelf } = state;
  const sendTyping = useTypingSender(chatId, threadId);
  const onStickersBrowse = useStableCallback(() => sendTyping({ type: 'chooseSticker' }));

  return useMemo(
    () => ({
      canSendStickers,
      canSendGifs,
      isSavedMessages: isChatWithSelf,
      onStickerSelect: sendSticker,
      onGifSelect: sendGif,
      onStickersBrowse,
    }),
    [canSendStickers, canSendGifs, isChatWithSelf],
  );
}
