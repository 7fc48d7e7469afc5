import { useDeferredEffect, usePersistentRef } from '../../../../framework';
import { isMessageTranslatable } from '../../../../global/helpers';
import type { MessageTranslation } from '../../../../global/types';
import type { AppFormattedText, AppMessage } from '../../../../shared/types';
import { queueTranslation } from './translationQueue';

export type TranslatedText = { isPending: boolean; translatedText?: AppFormattedText };

const ORIGINAL: TranslatedText = { isPending: false };

/** The text of a message in the language in which the user wants to read it. What is missing is asked for. */
export function useTranslatedText(
  message: AppMessage,
  toLanguageCode: string | undefined,
  translation: MessageTranslation | undefined,
): TranslatedText {
  const { chatId, id } = message;
  const isWanted = Boolean(toLanguageCode) && isMessageTranslatable(message);
  const { text, isPending } = translation ?? {};

  useDeferredEffect(() => {
    // One that failed waits for the user to ask again.
    if (isWanted && !text && isPending === undefined) queueTranslation(chatId, id, toLanguageCode!);
  }, [isWanted, chatId, id, toLanguageCode, text, isPending]);

  // Until the next translation is there, the last one can be read.
  const lastTextRef = usePersistentRef<AppFormattedText>();
  if (!isWanted) lastTextRef.current = undefined;
  else if (text || isPending === false) lastTextRef.current = text;

  return isWanted ? { isPending: Boolean(isPending), translatedText: lastTextRef.current } : ORIGINAL;
}
