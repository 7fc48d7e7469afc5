import { isMobileLayoutNow, REM } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { writeTabState } from '../../../global/reducers';
import { selectChatMessage, selectIsChatOpen, selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { getDefaultLeftColumnWidth } from '../../../shared/leftColumnWidth';
import type { AppUpdateOf } from '../../../shared/types';

/** A visible emoji starts its effect at once, so the effect isn't needed any more after this time. */
const UNTAKEN_MS = 3000;

/** Plays the effect of an animated emoji that the other person has tapped, in all tabs that show the chat. */
export function playEmojiInteraction(
  global: GlobalState,
  { id: chatId, messageId, emoji }: AppUpdateOf<'updateStartEmojiInteraction'>,
): GlobalState {
  let newGlobal = global;
  if (selectChatMessage(global, chatId, messageId)?.content.text?.text !== emoji) return global;
  for (const tabId of Object.keys(global.byTabId).map(Number)) {
    if (!selectIsChatOpen(global, chatId, tabId)) continue;
    const interaction = { id: Math.random(), animatedEffect: emoji, messageId };
    const others = selectTabRecord(global, tabId)?.activeEmojiInteractions ?? [];
    newGlobal = writeTabState(newGlobal, { activeEmojiInteractions: [...others, interaction] }, tabId);
    setTimeout(() => dropUntaken(interaction.id, tabId), UNTAKEN_MS);
  }
  return newGlobal;
}

/**
 * Removes an effect that has not started to play. Otherwise, it would play hours later, when the user
 * scrolls to the message.
 */
function dropUntaken(id: number, tabId: number) {
  const interactions = selectTabRecord(getGlobal(), tabId)?.activeEmojiInteractions;
  const isUntaken = interactions?.some((interaction) => interaction.id === id && interaction.startSize === undefined);
  if (isUntaken) getActions().stopActiveEmojiInteraction({ id, tabId });
}

/** Positions are sent relative to the open chat, not to the window. */
export function toMiddleColumnX(global: GlobalState, x: number) {
  const isBesideLeftColumn = selectTabRecord(global).isLeftColumnShown && !isMobileLayoutNow();
  return isBesideLeftColumn ? x - (global.leftColumnWidth ?? getDefaultLeftColumnWidth(window.innerWidth, REM)) : x;
}
