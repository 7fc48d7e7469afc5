import { translate } from '../../../app/localization';
import { getActions } from '../../../global';

export function showPremiumEmojiHint() {
  getActions().showNotification({ message: translate('UnlockPremiumEmojiHint') });
}
