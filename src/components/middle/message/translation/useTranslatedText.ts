import { useDeferredEffect, usePersistentRef } from '../../../../framework';
import { isMessageTranslatable } from '../../../../global/helpers';
import type { MessageTranslation } from '../../../../global/types';
import type { AppFormattedText, AppMessage } from '../../../../shared/types';
import { queueTranslation } from './translationQueue';

export type TranslatedText = { isPending: boolean; translatedText?: AppFormattedText };

const ORIGINAL: TranslatedText = { isPending: false };

/** Returns a message's translation into the language that the user has chosen. If it's missing, it is requested. */
export function useTranslatedText(
  message: AppMessage,
  toLanguageCode: string | undefined,
  translation: MessageTranslation | undefined,
): TranslatedText {
  const { chatId, id } = message;
  const isWanted = Boolean(toLanguageCode) && isMessageTranslatable(message);
  const { text, isPending } = translation ?? {};

  useDeferredEffect(() => {
    // After a failed translation, `isPending` is false. It's only repeated when the user asks for it.
    if (isWanted && !text && isPending === undefined) queueTranslation(chatId, id, toLanguageCode!);
  }, [isWanted, chatId, id, toLanguageCode, text, isPending]);

  // While a translation into another language is loading, the previous one stays visible.
  const lastTextRef = usePersistentRef<AppFormattedText>();
  if (!isWanted) lastTextRef.current = undefined;
  else if (text || isPending === false) lastTextRef.current = text;

  return isWanted ? { isPending: Boolean(isPending), translatedText: lastTextRef.current } : ORIGINAL;
}
