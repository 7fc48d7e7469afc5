/*
 * Starts, places and ends the effects of tapped emoji, and tells the other person about them. The
 * running effects of a tab are the list `activeEmojiInteractions`, which the handlers change
 * through `writeInteractions`. Playing an effect and sending the taps are separate actions, so one
 * works without the other. An effect that the other person started is already in the list when
 * `sendWatchingEmojiInteraction` gives it a place.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectChat, selectIsCurrentUser, selectTabRecord } from '../../global/selectors';
import type { EmojiInteraction, GlobalState } from '../../global/types';
import { toMiddleColumnX } from '../messages/updates/emojiInteractions';

type Place = { x: number; y: number; startSize: number; isReversed?: boolean };

/** Large emoji play an effect when they are tapped. In private chats, the other person sees it, too. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    interactWithAnimatedEmoji: Place & { emoji: string; tabId?: number };
    stopActiveEmojiInteraction: { id: number; tabId?: number };
    /** `interactions` are the times of the taps in seconds, starting with the first. */
    sendEmojiInteraction: { chatId: string; messageId: number; emoji: string; interactions: number[] };
    /** Sets the position of an effect that the other person has started, and confirms that the user has seen it. */
    sendWatchingEmojiInteraction: Place & { id: number; chatId: string; emoticon: string; tabId?: number };
  }
}

const MAX_SHIFT_PX = 20;

/**
 * Shared by all tabs that this module serves, so the ids of effects started here don't repeat
 * while it is loaded.
 */
let nextId = 0;

addActionHandler('interactWithAnimatedEmoji', (global, _actions, { emoji, x, y, startSize, isReversed, tabId }) => {
  const interaction: EmojiInteraction = {
    id: nextId++,
    animatedEffect: emoji,
    x: toMiddleColumnX(global, x) + getRandomShift(),
    y: y + getRandomShift(),
    startSize,
    isReversed,
  };
  return writeInteractions(global, (current) => [...current, interaction], tabId);
});

addActionHandler('stopActiveEmojiInteraction', (global, _actions, { id, tabId }) =>
  writeInteractions(global, (current) => current.filter((interaction) => interaction.id !== id), tabId),
);

addActionHandler('sendEmojiInteraction', (global, _actions, { chatId, messageId, emoji, interactions }) => {
  const chat = selectPartnerChat(global, chatId);
  if (!chat || !emoji) return;
  void callApi('sendEmojiInteraction', { chat, messageId, emoticon: emoji, timestamps: interactions });
});

addActionHandler('sendWatchingEmojiInteraction', (global, _actions, payload) => {
  const { id, chatId, emoticon, x, y, startSize, isReversed, tabId } = payload;
  // The effect may have been stopped before its position was known. Then it is neither placed nor
  // confirmed.
  const isActive = selectTabRecord(global, tabId)?.activeEmojiInteractions?.some(
    (interaction) => interaction.id === id,
  );
  if (!isActive || !selectChat(global, chatId) || selectIsCurrentUser(global, chatId)) return undefined;

  const chat = selectPartnerChat(global, chatId);
  // Without a connection, `chat` is undefined here: the confirmation is skipped, but the effect
  // still gets its place below.
  if (chat) void callApi('sendWatchingEmojiInteraction', { chat, emoticon });

  // Unlike the user's own taps, this position gets no random shift.
  const place = { x: toMiddleColumnX(global, x), y, startSize, isReversed };
  const giveItsPlace = (interaction: EmojiInteraction) =>
    interaction.id === id ? { ...interaction, ...place } : interaction;
  return writeInteractions(global, (current) => current.map(giveItsPlace), tabId);
});

/** Returns the chat if the other person can receive the effect. */
function selectPartnerChat(global: GlobalState, chatId: string) {
  // The chat with oneself has no other person, and nothing is sent or kept for later while the
  // connection isn't ready.
  const isReachable = global.connectionState === 'connectionStateReady' && !selectIsCurrentUser(global, chatId);
  return isReachable ? selectChat(global, chatId) : undefined;
}

function writeInteractions(
  global: GlobalState,
  change: (current: readonly EmojiInteraction[]) => EmojiInteraction[],
  tabId?: number,
) {
  // A missing list counts as empty. `change` must return a new array, because the current one
  // belongs to the state.
  const current = selectTabRecord(global, tabId)?.activeEmojiInteractions ?? [];
  return writeTabState(global, { activeEmojiInteractions: change(current) }, tabId);
}

function getRandomShift() {
  // Gives a value from -20 up to, but not including, 20. For example, 0.75 from `Math.random`
  // becomes (1.5 - 1) * 20 = 10.
  return (Math.random() * 2 - 1) * MAX_SHIFT_PX;
}
