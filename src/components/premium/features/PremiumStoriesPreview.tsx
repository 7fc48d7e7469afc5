/*
 * Shows the avatar of the current user inside a drawn ring, above a scrollable list of story
 * features. The user comes from the global state, while the features are fixed in a table of
 * language keys and icons. The ring is painted on a canvas after rendering, and scrolling the list
 * only toggles a class.
 */
import Vexel, {
  type ElementEvent,
  memo,
  REM,
  useMutatePhaseEffect,
  usePersistentRef,
  usePixelRatio,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { withGlobal } from '../../../global';
import { selectUser } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { AppUser, IconName } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { drawStoryCircle } from '../../common/avatar/drawStoryCircle';
import PremiumFeatureItem from '../PremiumFeatureItem';
import './PremiumStoriesPreview.scss';

type StateProps = { currentUser?: AppUser };

/**
 * The icon also serves as the key of the list item, so no two rows may share one.
 */
const FEATURES: [title: string, text: string, icon: IconName][] = [
  ['PremiumStoriesPriority', 'PremiumStoriesPriorityDescription', 'story-priority'],
  ['PremiumStoriesStealth', 'PremiumStoriesStealthDescription', 'eye-closed-outline'],
  ['PremiumStoriesViews', 'PremiumStoriesViewsDescription', 'eye-outline'],
  ['lng_premium_stories_subtitle_expiration', 'PremiumStoriesExpirationDescription', 'timer'],
  ['PremiumStoriesSaveToGallery', 'PremiumStoriesSaveToGalleryDescription', 'arrow-down-circle'],
  ['lng_premium_stories_subtitle_caption', 'PremiumStoriesCaptionDescription', 'story-caption'],
  ['lng_premium_stories_subtitle_links', 'PremiumStoriesFormattingDescription', 'link-badge'],
];
/**
 * The size in CSS pixels. The canvas style uses it as it is, while the drawing multiplies it by
 * the pixel ratio.
 */
const RING_SIZE = 5.25 * REM;
const SEGMENTS = 8;
const SHADOW_SCROLL_PX = 5;

/** Lists the advantages of Premium for stories. */
const PremiumStoriesPreview = ({ currentUser }: StateProps) => {
  const translate = useTranslateFunction();
  const ringRef = usePersistentRef<HTMLCanvasElement>();
  const dpr = usePixelRatio();
  const [isScrolled, setIsScrolled] = useState(false);

  // The ring depends on nothing but the pixel ratio, so it is drawn again only when that changes,
  // for example when the window moves to another screen. At a ratio of 2 the drawing gets twice
  // RING_SIZE while the element keeps its size on the page, which keeps the lines sharp.
  useMutatePhaseEffect(() => {
    drawStoryCircle({
      canvas: ringRef.current!,
      size: RING_SIZE * dpr,
      color: 'purple',
      segmentsCount: SEGMENTS,
      readSegmentColor: 'transparent',
      dpr,
    });
  }, [dpr]);

  // The class appears only beyond SHADOW_SCROLL_PX: a scrollTop of 5 still counts as not scrolled,
  // and 6 does not.
  const handleScroll = useStableCallback(({ currentTarget }: ElementEvent<HTMLDivElement>) =>
    setIsScrolled(currentTarget.scrollTop > SHADOW_SCROLL_PX),
  );

  return (
    <div className="PremiumStoriesPreview">
      <div className="ringed-avatar">
        <Avatar peer={currentUser} size="giant" forPremiumPromo />
        <canvas ref={ringRef} style={`width: ${RING_SIZE}px; height: ${RING_SIZE}px`} />
      </div>
      <h3>{translate('UpgradedStories')}</h3>
      <div className={joinClassNames('story-features custom-scroll', isScrolled && 'scrolled')} onScroll={handleScroll}>
        {FEATURES.map(([title, text, icon], index) => (
          <PremiumFeatureItem
            key={icon}
            icon={icon}
            isFontIcon
            title={translate(title)}
            text={translate(text)}
            index={index}
            count={FEATURES.length}
          />
        ))}
        <p className="note">{translate('lng_premium_stories_about_mobile')}</p>
      </div>
    </div>
  );
};

export default memo(
  withGlobal((global): StateProps => ({ currentUser: selectUser(global, global.currentUserId ?? '') }))(
    PremiumStoriesPreview,
  ),
);
