import { showPremiumEmojiHint } from '../../../actions/stickers/premiumEmojiHint';
import { usePersistentRef, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal } from '../../../global';

/**
 * Explains why custom emoji are missing. Every second time, it tells instead that they can be tried in Saved Messages.
 */
export function usePremiumEmojiHint() {
  const translate = useTranslateFunction();
  const isSecondRef = usePersistentRef(false);

  return useStableCallback(() => {
    const isSecond = isSecondRef.current;
    isSecondRef.current = !isSecond;
    if (!isSecond) {
      showPremiumEmojiHint();
      return;
    }
    getActions().showNotification({
      message: translate('UnlockPremiumEmojiHint2'),
      actionText: translate('Open'),
      action: { action: 'openChat', payload: { id: getGlobal().currentUserId, shouldReplaceHistory: true } },
    });
  });
}
