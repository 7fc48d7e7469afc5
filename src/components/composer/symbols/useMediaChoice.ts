/*
 * Connects the sticker and GIF tabs of the symbol menu to the composer. The permissions in `state`
 * pass straight through, and a choice goes on to `sendSticker` or `sendGif` with all its
 * arguments. Browsing stickers sends a typing status for this chat and thread.
 */
import { useMemo, useStableCallback } from '../../../framework';
import type { NoneToVoid } from '../../../shared/schedulers';
import type { SymbolMenuProps } from '../../common/symbols/SymbolMenu';
import type { ComposerState } from '../composerState';
import { useTypingSender } from '../useTypingSender';

type MediaProps = NonNullable<SymbolMenuProps['media']>;

type Options = {
  chatId: string;
  threadId: number;
  state: Pick<ComposerState, 'canSendStickers' | 'canSendGifs' | 'isChatWithSelf'>;
  sendSticker: MediaProps['onStickerSelect'];
  sendGif: MediaProps['onGifSelect'];
  closeSymbolMenu: NoneToVoid;
};

/** Returns the handlers that send what is chosen in the symbol menu. Each choice closes the menu. */
export function useMediaChoice({
  chatId,
  threadId,
  state,
  sendSticker,
  sendGif,
  closeSymbolMenu,
}: Options): MediaProps {
  const { canSendStickers, canSendGifs, isChatWithSelf } = state;
  const sendTyping = useTypingSender(chatId, threadId);
  const onStickersBrowse = useStableCallback(() => sendTyping({ type: 'chooseSticker' }));

  const onStickerSelect: MediaProps['onStickerSelect'] = useStableCallback((...choice) => {
    // The menu closes before sending is tried, so it's closed even if nothing is sent in the end.
    closeSymbolMenu();
    sendSticker(...choice);
  });
  const onGifSelect: MediaProps['onGifSelect'] = useStableCallback((...choice) => {
    closeSymbolMenu();
    sendGif(...choice);
  });

  // The handlers aren't dependencies, since `useStableCallback` keeps their identity. The object
  // is only replaced when one of the three flags changes.
  return useMemo(
    () => ({
      canSendStickers,
      canSendGifs,
      isSavedMessages: isChatWithSelf,
      onStickerSelect,
      onGifSelect,
      onStickersBrowse,
    }),
    [canSendStickers, canSendGifs, isChatWithSelf],
  );
}
