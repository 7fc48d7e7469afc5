/*
 * Shows the Premium features in a horizontal pager, with dots and a subscribe button in the
 * footer. Swiping and clicking a dot both end in `currentIndex`, which decides which page is
 * active, which ones are near and how the footer looks. `handleScroll` follows the scroll position
 * and writes it to CSS variables, while `glideTo` sets the index itself and animates the pager
 * there. A new `initialSection` moves the pager without an animation.
 */
import Vexel, {
  animateScrollLeft,
  type ElementEvent,
  memo,
  queueMutateTask,
  queueReflowTask,
  toggleKeptClass,
  useMutatePhaseEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatCurrency } from '../../../shared/formats/numberFormats';
import type { AppPremiumPromo } from '../../../shared/types';
import Button from '../../ui/Button';
import IconButton from '../../ui/IconButton';
import { orderFeaturePages, type PremiumFeature } from '../premiumFeatures';
import PremiumLimitsPreview from './PremiumLimitsPreview';
import PremiumSliderDots from './PremiumSliderDots';
import PremiumStickersPreview from './PremiumStickersPreview';
import PremiumStoriesPreview from './PremiumStoriesPreview';
import PremiumVideoPreview, { getPreviewVideoId } from './PremiumVideoPreview';
import './PremiumFeatureModal.scss';

type OwnProps = {
  promo: AppPremiumPromo;
  initialSection: string;
  isPremium: boolean;
  premiumPromoOrder?: readonly string[];
  onBack: () => void;
  onClickSubscribe: (startParam?: string) => void;
};

const SCROLL_MS = 800;

/** Shows the features as pages, between which the user can swipe. */
const PremiumFeatureModal = ({
  promo,
  initialSection,
  isPremium,
  premiumPromoOrder,
  onBack,
  onClickSubscribe,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const pagerRef = usePersistentRef<HTMLDivElement>();
  // The number of running animations. It is a count because the first one to finish must not end
  // the protection for a later one.
  const glidesRef = usePersistentRef(0);
  const pages = orderFeaturePages(premiumPromoOrder, promo);
  // An unknown section gives -1, which is raised to the first page.
  const initialIndex = Math.max(0, pages.indexOf(initialSection as PremiumFeature));
  const [currentIndex, setCurrentIndex] = useState(initialIndex);
  const [isLimitsListAtEnd, setIsLimitsListAtEnd] = useState(false);
  // In right-to-left languages, `scrollLeft` is negative.
  const direction = translate.isRtl ? -1 : 1;

  useMutatePhaseEffect(() => {
    setCurrentIndex(initialIndex);
    const pager = pagerRef.current!;
    // The width is measured in the reflow phase, and the returned function scrolls in the mutate
    // phase, so the layout isn't forced in between. For page 2 at a width of 400, `scrollLeft`
    // becomes 800, or -800 in right-to-left languages.
    queueReflowTask(() => {
      const { clientWidth } = pager;
      return () => {
        pager.scrollLeft = direction * initialIndex * clientWidth;
      };
    });
  }, [initialSection]);

  // Scrolling only changes CSS variables. The component renders again when another page becomes the current one.
  const handleScroll = useStableCallback(({ currentTarget: pager }: ElementEvent<HTMLDivElement>) => {
    const { clientWidth, scrollLeft } = pager;
    const position = Math.abs(Math.round(scrollLeft));
    const progress = (position % clientWidth) / clientWidth;
    // The 1 is added so that a page exactly in place counts as the outgoing one. At a width of
    // 400, position 400 gives ceil(401 / 400) = 2, so page 2 is coming. Position 500 gives 2 as
    // well, with a progress of 0.25.
    const comingIndex = Math.ceil((position + 1) / clientWidth);
    queueMutateTask(() => {
      pager.style.setProperty('--scroll-progress', String(direction * progress));
      pager.style.setProperty('--abs-scroll-progress', String(progress));
      markComing(comingIndex - 1, false);
      markComing(comingIndex, true);
    });
    // The nearest page becomes the current one, so it changes halfway between two pages. During an
    // animation this is skipped, because the pages passed on the way would each become current for
    // a moment.
    if (!glidesRef.current) setCurrentIndex(Math.round(position / clientWidth));
  });

  const glideTo = useStableCallback(async (index: number) => {
    const pager = pagerRef.current!;
    // Set before the animation, so the dots and the footer show the target at once.
    setCurrentIndex(index);
    // Several of these animations can overlap, because each click starts a new one.
    glidesRef.current++;
    await animateScrollLeft(pager, direction * index * pager.clientWidth, SCROLL_MS);
    glidesRef.current--;
  });

  function renderPage(feature: PremiumFeature, index: number) {
    const isActive = index === currentIndex;
    // Covers the current page and its direct neighbours, the ones a single swipe can reach.
    const isNear = Math.abs(index - currentIndex) <= 1;
    switch (feature) {
      case 'double_limits':
        return <PremiumLimitsPreview onEndReached={setIsLimitsListAtEnd} />;
      case 'premium_stickers':
        return <PremiumStickersPreview isActive={isActive} isNear={isNear} />;
      case 'stories':
        return <PremiumStoriesPreview />;
      // Other features are shown as a video. `videoSections` and `videos` belong together by
      // index: the position of the feature in the first is that of its video in the second.
      default:
        return (
          <PremiumVideoPreview
            feature={feature}
            video={promo.videos[promo.videoSections.indexOf(feature)]}
            index={index}
            isActive={isActive}
            isNear={isNear}
          />
        );
    }
  }

  // Without an option for a single month, the first one is used. If there are no options at all,
  // the subscribe button is left out.
  const monthly = promo.options.find(({ months }) => months === 1) ?? promo.options[0];
  // These two pages get the plain back button, the others a white one.
  const isOnColor = !['double_limits', 'stories'].includes(pages[currentIndex]);
  // On the limits page the footer is raised only once its list is scrolled to the end.
  const isFooterRaised = pages[currentIndex] !== 'double_limits' || isLimitsListAtEnd;
  return (
    <div className="PremiumFeatureModal">
      <IconButton
        icon="arrow-left"
        className="back-button"
        color={isOnColor ? 'translucent-white' : 'translucent'}
        ariaLabel={translate('Back')}
        onClick={onBack}
      />
      <div
        ref={pagerRef}
        className="pager no-scrollbar"
        dir={translate.isRtl ? 'rtl' : undefined}
        onScroll={handleScroll}
      >
        {pages.map((feature, index) => (
          <div key={feature} className="page" inert={index !== currentIndex || undefined}>
            {renderPage(feature, index)}
          </div>
        ))}
      </div>
      <div className={joinClassNames('pager-footer', isFooterRaised && 'raised')}>
        <PremiumSliderDots length={pages.length} active={currentIndex} onSelectSlide={glideTo} />
        {isPremium ? (
          <Button onClick={onBack}>{translate('OK')}</Button>
        ) : (
          monthly && (
            <Button isShiny withPremiumGradient ripple onClick={() => onClickSubscribe(initialSection)}>
              {translate('SubscribeToPremium', formatCurrency(monthly.amount, monthly.currency, translate.code))}
            </Button>
          )
        )}
      </div>
    </div>
  );
};

/** The video of the incoming page moves in the opposite direction of the outgoing one. */
function markComing(index: number, isComing: boolean) {
  // There may be no such element, for example after the last page or for a page without a video.
  const element = document.getElementById(getPreviewVideoId(index));
  if (element) toggleKeptClass(element, 'reverse', isComing);
}

export default memo(PremiumFeatureModal);
