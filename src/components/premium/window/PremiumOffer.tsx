/*
 * Shows the offer: the given header, the prices, one row for each feature, and a footer with the
 * button to buy. The price options and the footer are left out for subscribers, while the features
 * stay. The selected period is kept here as a number of months and looked up in `promo` on each
 * render. It decides which option is checked, which price the button names, and what is passed to
 * `onSubscribe`. Scrolling only switches a small title on and off.
 */
import Vexel, {
  type ElementEvent,
  memo,
  useDeferredEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { selectPremiumLimit } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { formatCurrency } from '../../../shared/formats/numberFormats';
import type { AppPremiumPromo } from '../../../shared/types';
import { renderTextWithEntities } from '../../common/formattedText/renderTextWithEntities';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import IconButton from '../../ui/IconButton';
import PremiumFeatureItem from '../PremiumFeatureItem';
import PremiumSubscriptionOption from '../PremiumSubscriptionOption';
import { getFeatureLook, orderFeatures, type PremiumFeature } from '../premiumFeatures';
import './PremiumOffer.scss';

/**
 * The component only reports clicks. Opening a feature, buying and closing are up to the parent.
 */
type OwnProps = {
  promo: AppPremiumPromo;
  isPremium: boolean;
  hasLegalText: boolean;
  /**
   * If it is missing, the features appear in the client's own order.
   */
  premiumPromoOrder?: readonly string[];
  /** The content above the prices. */
  children: VexelNode;
  onFeature: (feature: PremiumFeature) => void;
  /**
   * Receives the number of selected months as a string, such as "12".
   */
  onSubscribe: (startParam?: string) => void;
  onClose: () => void;
};

/** At this scroll position, the large title has left the visible area. */
const COMPACT_HEADER_SCROLL_PX = 150;
/**
 * Fills the last placeholder in the description of the doubled limits.
 */
const MAX_FILE_SIZE_GB = 4;

/** The first page of the dialog, with the prices, the list of features and the button to buy. */
const PremiumOffer = ({
  promo,
  isPremium,
  hasLegalText,
  premiumPromoOrder,
  children,
  onFeature,
  onSubscribe,
  onClose,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const [isScrolled, setIsScrolled] = useState(false);
  // Undefined until the user picks an option.
  const [selectedMonths, setSelectedMonths] = useState<number>();
  const { options, statusText, statusEntities } = promo;
  // Falls back to the first option if nothing is picked or the picked period isn't on offer.
  // Without options it is undefined, and the footer disappears.
  const selected = options.find(({ months }) => months === selectedMonths) ?? options[0];
  // The price of the option for a single month, with which the others can be compared. It is
  // undefined if there is no such option.
  const fullMonthlyAmount = options.find(({ months }) => months === 1)?.amount;
  const features = orderFeatures(premiumPromoOrder);

  // A new opening brings a new `promo` object, so an earlier selection doesn't carry over to it.
  useDeferredEffect(() => setSelectedMonths(undefined), [promo]);

  // Stores only whether the threshold is passed, not the position. At 150 px the small title is
  // still hidden, and at 151 px it is shown.
  const handleScroll = useStableCallback(({ currentTarget }: ElementEvent<HTMLDivElement>) =>
    setIsScrolled(currentTarget.scrollTop > COMPACT_HEADER_SCROLL_PX),
  );

  // The text on doubled limits is the only one that needs numbers.
  function describeFeature(feature: PremiumFeature, description: string) {
    if (feature !== 'double_limits') return translate(description);
    // The order of the names must match the placeholders in the translation. The limits are read
    // directly from the global state, so a change there doesn't render the offer again by itself.
    const limits = (['channels', 'dialogFilters', 'dialogFolderPinned', 'channelsPublic'] as const).map((name) =>
      selectPremiumLimit(getGlobal(), name),
    );
    // Five values in all: the four limits, then the file size.
    return translate(description, [...limits, MAX_FILE_SIZE_GB]);
  }

  return (
    <div className="PremiumOffer">
      <IconButton icon="close" className="close-button" ariaLabel={translate('Close')} onClick={onClose} />
      <div className={joinClassNames('compact-header', isScrolled && 'shown')} aria-hidden>
        {translate('ParlevoxPremium')}
      </div>
      <div className="offer-content custom-scroll" onScroll={handleScroll}>
        {children}
        {!isPremium && (
          <div className="subscription-options">
            {options.map((option) => (
              <PremiumSubscriptionOption
                key={option.amount}
                option={option}
                name="premium_option"
                checked={option.months === selected?.months}
                fullMonthlyAmount={fullMonthlyAmount}
                onChange={setSelectedMonths}
              />
            ))}
          </div>
        )}
        {features.map((feature, index) => {
          // Both texts are still language keys here. The title is translated directly, while the
          // description goes through `describeFeature` for its numbers.
          const { iconUrl, title, description } = getFeatureLook(feature);
          return (
            <PremiumFeatureItem
              key={feature}
              icon={iconUrl}
              title={translate(title)}
              text={describeFeature(feature, description)}
              index={index}
              count={features.length}
              onClick={() => onFeature(feature)}
            />
          );
        })}
        <div className="about">
          <p>{renderText(translate('AboutPremiumDescription'), ['simple_markdown'])}</p>
          <p>{renderText(translate('AboutPremiumDescription2'), ['simple_markdown'])}</p>
          {hasLegalText && <p dir="auto">{renderTextWithEntities({ text: statusText, entities: statusEntities })}</p>}
        </div>
      </div>
      {!isPremium && selected && (
        <div className="offer-footer">
          <Button isShiny withPremiumGradient ripple onClick={() => onSubscribe(String(selected.months))}>
            {translate('SubscribeToPremium', formatCurrency(selected.amount, selected.currency, translate.code))}
          </Button>
        </div>
      )}
    </div>
  );
};

export default memo(PremiumOffer);
