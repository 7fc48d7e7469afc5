/*
 * Keeps the recently used emoji and custom emoji in the global, latest first, without any request.
 */
import { addActionHandler } from '../../global';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    addRecentEmoji: { emoji: string };
    addRecentCustomEmoji: { documentId: string };
    clearRecentCustomEmoji: undefined;
  }
}

const MAX_RECENT = 32;

addActionHandler('addRecentEmoji', (global, _actions, { emoji }) => ({
  ...global,
  recentEmojis: putFirst(global.recentEmojis, emoji),
}));

addActionHandler('addRecentCustomEmoji', (global, _actions, { documentId }) => ({
  ...global,
  recentCustomEmojis: putFirst(global.recentCustomEmojis, documentId),
}));

addActionHandler('clearRecentCustomEmoji', (global) => ({ ...global, recentCustomEmojis: [] }));

function putFirst(ids: readonly string[], id: string) {
  // Filtering before cutting means that a repeated symbol pushes nothing out: with 32 entries,
  // using the last one again only moves it to the front.
  return [id, ...ids.filter((other) => other !== id)].slice(0, MAX_RECENT);
}
