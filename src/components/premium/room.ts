import '../../actions/premium/boosting';
import '../../actions/premium/giftCodes';
import '../../actions/premium/premiumModal';

export { default as BoostModal } from './boost/BoostModal';
export { default as GiftPremiumModal } from './gift/GiftPremiumModal';
export { default as GiftCodeModal } from './giftCode/GiftCodeModal';
export { default as PremiumMainModal } from './window/PremiumMainModal';
