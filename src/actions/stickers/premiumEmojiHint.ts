/*
 * Tells the user that animated emoji need premium, with a button that opens the premium window at
 * that section.
 */
import { translate } from '../../app/localization';
import { getActions } from '../../global';

export function showPremiumEmojiHint(tabId?: number) {
  getActions().showNotification({
    message: translate('UnlockPremiumEmojiHint'),
    action: { action: 'openPremiumModal', payload: { initialSection: 'animated_emoji', tabId } },
    actionText: translate('PremiumMore'),
    tabId,
  });
}
