import { useDeferredEffect, useStableCallback, useState } from '../../../framework';
import { SUPPORTED_PHOTO_CONTENT_TYPES } from '../../../shared/constants';
import { DropAreaState } from './dropAreaState';

/** Shows the drop area when files are dragged over the chat. */
export function useDropArea(chatId: string | undefined, canPost: boolean) {
  const [dropAreaState, setDropAreaState] = useState(DropAreaState.None);

  useDeferredEffect(() => setDropAreaState(DropAreaState.None), [chatId]);

  const handleDragEnter = useStableCallback(({ dataTransfer }: DragEvent) => {
    const items = Array.from(dataTransfer?.items ?? []).filter(({ type }) => type !== 'text/uri-list');
    // Texts and links of the page itself can also be dragged.
    if (!canPost || !items.some(({ kind }) => kind === 'file')) return;

    const isPicture = ({ kind, type }: DataTransferItem) => kind === 'file' && SUPPORTED_PHOTO_CONTENT_TYPES.has(type);
    setDropAreaState(items.every(isPicture) ? DropAreaState.QuickFile : DropAreaState.Document);
  });

  const hideDropArea = useStableCallback(() => setDropAreaState(DropAreaState.None));

  return { dropAreaState, handleDragEnter, hideDropArea };
}
