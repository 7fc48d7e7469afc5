import type { TranslateFunction } from '../../../../shared/translateFunction';
import type { AppKeyboardButton } from '../../../../shared/types';

/** What bots write stands as it is, also where it is the key of a text: "Filters" would become "Chat Folders". */
export function getInlineButtonText(translate: TranslateFunction, { type, text }: AppKeyboardButton) {
  return type === 'receipt' ? translate(text) : text;
}
