import { showPremiumEmojiHint } from '../../../actions/stickers/premiumEmojiHint';
import { usePersistentRef, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal } from '../../../global';

/** Says why custom emoji are missing, and by turns that they can be tried out in Saved Messages. */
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
