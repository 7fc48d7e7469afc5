import { type Ref, usePersistentRef, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import { formatMediaDuration } from '../../shared/formats/durationFormats';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppChatFullInfo } from '../../shared/types';

type SlowMode = NonNullable<AppChatFullInfo['slowMode']>;

type Options = {
  inputRef: Ref<HTMLDivElement | undefined>;
  captionLimit: number;
  /** Only where it holds for the user. */
  slowMode?: SlowMode;
};

export const MAX_TEXT_LENGTH = 4096;

/** What the server would refuse is refused here, where the text can still be changed. Both checks say why. */
export function useSendingLimits({ inputRef, captionLimit, slowMode }: Options) {
  const translate = useTranslateFunction();
  const lastSentAtRef = usePersistentRef<number>();

  const checkLength = useStableCallback((text: string, isCaption: boolean) => {
    const excess = text.length - (isCaption ? captionLimit : MAX_TEXT_LENGTH);
    if (excess <= 0) return true;

    getActions().showDialog({
      data: {
        message: 'MESSAGE_TOO_LONG_PLEASE_REMOVE_CHARACTERS',
        textParams: { '{EXTRA_CHARS_COUNT}': String(excess), '{PLURAL_S}': excess > 1 ? 's' : '' },
        hasErrorKey: true,
      },
    });
    return false;
  });

  const checkSlowMode = useStableCallback(() => {
    const wait = slowMode && getSlowModeWait(slowMode, serverNowSeconds(), lastSentAtRef.current);
    if (!wait) return true;

    getActions().showDialog({
      data: { message: translate('SlowModeHint', formatMediaDuration(wait)), isSlowMode: true, hasErrorKey: false },
    });
    inputRef.current?.blur();
    return false;
  });

  const noteSent = useStableCallback(() => {
    lastSentAtRef.current = serverNowSeconds();
  });

  return { checkLength, checkSlowMode, noteSent };
}

/** In seconds. The server tells the date with some delay, so the last message from here counts as well. */
function getSlowModeWait({ seconds, nextSendDate = 0 }: SlowMode, now: number, lastSentAt = Number.NEGATIVE_INFINITY) {
  return Math.max(nextSendDate > now ? nextSendDate - now : lastSentAt + seconds - now, 0);
}
