import type { AppKeyboardButton } from '../../shared/types';

const USABLE_TYPES: ReadonlySet<AppKeyboardButton['type']> = new Set([
  'callback',
  'command',
  'requestPoll',
  'switchBotInline',
  'url',
  'userProfile',
]);

/** The other buttons of bots are shown disabled. */
export function isBotButtonUsable({ type }: AppKeyboardButton) {
  return USABLE_TYPES.has(type);
}
