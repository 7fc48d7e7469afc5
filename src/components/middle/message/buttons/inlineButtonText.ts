import type { TranslateFunction } from '../../../../shared/translateFunction';
import type { AppKeyboardButton } from '../../../../shared/types';

/**
 * Texts of bots aren't translated, even if they equal the key of a translation: "Filters" would become "Chat Folders".
 */
export function getInlineButtonText(translate: TranslateFunction, { type, text }: AppKeyboardButton) {
  return type === 'receipt' ? translate(text) : text;
}
