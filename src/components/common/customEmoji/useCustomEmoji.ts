/*
 * Gives a component the custom emoji for an id and updates it when the emoji arrives or the
 * setting for animations changes. Rendering puts missing ids into a set shared by the components,
 * which a throttled function empties in batches. A second set gathers drawn ids to report them
 * together.
 */
import { useDeferredEffect, useStableCallback, useState } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectCanPlayAnimatedEmojis } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { throttle } from '../../../shared/schedulers';
import type { AppSticker } from '../../../shared/types';
import { addCustomEmojiCallback, addCustomEmojiReadyCallback, removeCustomEmojiCallback } from './customEmojiRegistry';

const INTERVAL_MS = 200;
const MAX_IDS_PER_LOAD = 100;

const waitingIds = new Set<string>();
const drawnIds = new Set<string>();

const loadWaiting = throttle(
  () => {
    // With 250 waiting ids, three runs request 100, 100 and 50.
    const ids = Array.from(waitingIds).slice(0, MAX_IDS_PER_LOAD);
    for (const id of ids) waitingIds.delete(id);
    getActions().loadCustomEmojis({ ids });
    if (waitingIds.size) loadWaiting();
  },
  INTERVAL_MS,
  false,
);

const reportDrawn = throttle(
  () => {
    // A set keeps the order of insertion, so a, b, c is reported as c, b, a.
    const ids = Array.from(drawnIds).reverse();
    drawnIds.clear();
    getActions().updateLastRenderedCustomEmojis({ ids });
  },
  INTERVAL_MS,
  false,
);

// Emoji filled in within the message input count as drawn too.
addCustomEmojiReadyCallback(noteDrawn);

function noteDrawn(documentId: string) {
  drawnIds.add(documentId);
  reportDrawn();
}

/** Returns a custom emoji. If it's missing, it's requested together with others. */
export function useCustomEmoji(documentId: string | undefined) {
  const [customEmoji, setCustomEmoji] = useState(readCustomEmoji(documentId));
  const [canPlay, setCanPlay] = useState(selectCanPlayAnimatedEmojis(getGlobal()));

  if (documentId) {
    noteDrawn(documentId);
    if (!readCustomEmoji(documentId)) {
      waitingIds.add(documentId);
      loadWaiting();
    }
  }

  // The registry passes the changed emoji, while the effect below passes nothing and reads the
  // current state.
  const update = useStableCallback((customEmojis: GlobalState['customEmojis'] = getGlobal().customEmojis) => {
    setCustomEmoji(readCustomEmoji(documentId, customEmojis));
    setCanPlay(selectCanPlayAnimatedEmojis(getGlobal()));
  });

  useDeferredEffect(() => {
    // Catches an emoji that arrived between rendering and subscribing, and replaces the old one
    // after a change of id.
    update();
    if (!documentId) return undefined;

    addCustomEmojiCallback(update, documentId);
    return () => removeCustomEmojiCallback(update);
  }, [documentId, update]);

  return { customEmoji, canPlay };
}

function readCustomEmoji(documentId: string | undefined, { byId } = getGlobal().customEmojis) {
  return documentId ? (byId[documentId] as AppSticker | undefined) : undefined;
}
