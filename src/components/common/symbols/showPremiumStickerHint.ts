import { translate } from '../../../app/localization';
import { getActions } from '../../../global';

/** Says why a sticker with an effect can't be sent. */
export function showPremiumStickerHint() {
  getActions().showNotification({ message: translate('PremiumStickerTooltip') });
}
