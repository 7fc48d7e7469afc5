/*
 * Lets the user pick a duration of Premium for another person and then opens the payment link of
 * that option. The recipient and the gift options come from the global state, looked up through
 * the user id in the state of the tab. The choice itself is local and is stored as a number of
 * months, from which the selected option is found on each render. Confirming closes the dialog and
 * hands over to the URL of the option.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFirstOrLastName } from '../../../global/helpers';
import { selectTabRecord, selectUser, selectUserFullInfo } from '../../../global/selectors';
import { formatCurrency } from '../../../shared/formats/numberFormats';
import type { AppPremiumGiftOption, AppUser } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import Modal from '../../ui/dialogs/Modal';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';
import IconButton from '../../ui/IconButton';
import Link from '../../ui/Link';
import PremiumSubscriptionOption from '../PremiumSubscriptionOption';
import { getGiftMonthlyAmount } from '../subscriptionPrices';
import './GiftPremiumModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = {
  user?: AppUser;
  gifts?: readonly AppPremiumGiftOption[];
  monthlyCurrency?: string;
  monthlyAmount?: number;
};

/**
 * Splits a text around its first pair of asterisks: "See the *terms* here" gives "See the ",
 * "terms" and " here". The s flag lets the parts contain line breaks.
 */
const LINK_IN_TERMS = /^(.*?)\*(.+?)\*(.*)$/s;

/** Buys Premium as a gift for another person. */
const GiftPremiumModal = ({ isOpen, user, gifts = [], monthlyCurrency, monthlyAmount }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [selectedMonths, setSelectedMonths] = useState<number>();
  // The first gift is the default, both before a choice and when no gift has the chosen number of
  // months. With an empty list this is undefined, which disables the button.
  const selected = gifts.find(({ months }) => months === selectedMonths) ?? gifts[0];
  const fullMonthlyAmount = getGiftMonthlyAmount(gifts, monthlyCurrency, monthlyAmount);

  // Forgets the choice whenever the dialog opens or closes, so the next recipient starts with the
  // default.
  useDeferredEffect(() => setSelectedMonths(undefined), [isOpen]);

  const close = useStableCallback(() => getActions().closeGiftPremiumModal());

  // The selected option is a constant of the render, so closing first does not lose its URL.
  const give = useStableCallback(() => {
    if (!selected) return;
    close();
    getActions().openUrl({ url: selected.botUrl, shouldSkipModal: true });
  });

  // A translation without asterisks gives no match. The empty array then leaves linkText
  // undefined, and the paragraph with the terms is left out.
  const [, beforeLink, linkText, afterLink] = LINK_IN_TERMS.exec(translate('GiftPremiumListFeaturesAndTerms')) ?? [];
  const title = translate('GiftParlevoxPremiumTitle');
  return (
    <Modal className="GiftPremiumModal" isOpen={isOpen && Boolean(user)} ariaLabel={title} onClose={close}>
      <IconButton icon="close" className="close-button" ariaLabel={translate('Close')} onClick={close} />
      <Avatar peer={user} size="jumbo" />
      <h2>{title}</h2>
      <p className="description">
        {renderText(translate('GiftParlevoxPremiumDescription', getUserFirstOrLastName(user)), [
          'emoji',
          'simple_markdown',
        ])}
      </p>
      <div className="gift-options">
        {gifts.map((gift) => (
          <PremiumSubscriptionOption
            key={gift.amount}
            option={gift}
            name="gift_option"
            checked={gift.months === selected?.months}
            fullMonthlyAmount={fullMonthlyAmount}
            onChange={setSelectedMonths}
          />
        ))}
      </div>
      {linkText && (
        <p className="terms">
          {beforeLink}
          <Link isPrimary onClick={() => getActions().openPremiumModal()}>
            {linkText}
          </Link>
          {afterLink}
        </p>
      )}
      <Button isShiny withPremiumGradient ripple disabled={!selected} onClick={give}>
        {translate(
          'GiftSubscriptionFor',
          selected && formatCurrency(selected.amount, selected.currency, translate.code),
        )}
      </Button>
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { isOpen }): StateProps => {
    const modal = isOpen ? selectTabRecord(global).giftPremiumModal : undefined;
    // Without a recipient there are no props at all, and the missing user also keeps the dialog
    // closed.
    if (!modal?.forUserId) return {};
    const { forUserId, monthlyCurrency, monthlyAmount } = modal;
    return {
      user: selectUser(global, forUserId),
      gifts: selectUserFullInfo(global, forUserId)?.premiumGifts,
      monthlyCurrency,
      monthlyAmount: monthlyAmount ? Number(monthlyAmount) : undefined,
    };
  })(freezeWhenClosed(GiftPremiumModal)),
);
