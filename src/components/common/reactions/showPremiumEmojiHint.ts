/*
 * Shows a notification that custom emoji need Premium, with a button that opens the Premium dialog
 * at the animated emoji section.
 */
import { translate } from '../../../app/localization';
import { getActions } from '../../../global';

export function showPremiumEmojiHint() {
  getActions().showNotification({
    message: translate('UnlockPremiumEmojiHint'),
    action: { action: 'openPremiumModal', payload: { initialSection: 'animated_emoji' } },
    actionText: translate('PremiumMore'),
  });
}
