/*
 * Draws a scrollable table that sets each free limit beside its Premium counterpart. The limits
 * come from the app config in the global state, and ROWS decides which ones appear and in what
 * order. The scroll position of the list drives two things: a local flag that styles the title,
 * and a callback that tells the parent whether the end is in view.
 */
import Vexel, { type ElementEvent, memo, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import { hexToRgb, lerpRgb, rgbToHex } from '../../../shared/colors';
import { DEFAULT_LIMITS, type LimitName } from '../../../shared/constants';
import type { AppLimits } from '../../../shared/types';
import PremiumLimitsCompare from '../limits/PremiumLimitsCompare';
import './PremiumLimitsPreview.scss';

type OwnProps = { onEndReached: (isAtEnd: boolean) => void };
type StateProps = { limits: AppLimits };

/** The limits in the order of the list, with the first part of their language keys. */
const ROWS: [LimitName, langKey: string][] = [
  ['channels', 'GroupsAndChannelsLimit'],
  ['dialogFolderPinned', 'PinChatsLimit'],
  ['channelsPublic', 'PublicLinksLimit'],
  ['savedGifs', 'SavedGifsLimit'],
  ['stickersFaved', 'FavoriteStickersLimit'],
  ['aboutLength', 'BioLimit'],
  ['captionLength', 'CaptionsLimit'],
  ['dialogFilters', 'FoldersLimit'],
  ['dialogFiltersChats', 'ChatPerFolderLimit'],
  ['recommendedChannels', 'SimilarChannelsLimit'],
];
// Both colours must be dark enough for white digits.
const FIRST_COLOR = hexToRgb('#2a72dd');
const LAST_COLOR = hexToRgb('#a344cc');
const EDGE_PX = 20;

/** Compares the limits of a free account with those of Premium. */
const PremiumLimitsPreview = ({ onEndReached, limits }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isAtTop, setIsAtTop] = useState(true);

  // Both edges have a tolerance of EDGE_PX. With a scrollHeight of 900 and a clientHeight of 400,
  // the title counts as at the top up to 20, and the end counts as reached from 480 on. The
  // callback also gets false, so the parent learns when the user scrolls back up.
  const handleScroll = useStableCallback(({ currentTarget }: ElementEvent<HTMLDivElement>) => {
    const { scrollTop, scrollHeight, clientHeight } = currentTarget;
    setIsAtTop(scrollTop <= EDGE_PX);
    onEndReached(scrollTop >= scrollHeight - clientHeight - EDGE_PX);
  });

  return (
    <div className="PremiumLimitsPreview">
      <h3 className={joinClassNames('limits-title', isAtTop && 'at-top')}>{translate('PremiumPreviewLimits')}</h3>
      <div className="limits-list custom-scroll" onScroll={handleScroll}>
        {ROWS.map(([name, langKey], index) => {
          // Each limit is a pair, with the free value first.
          const [free, premium] = limits[name];
          return (
            <section key={name}>
              <h4>{translate(`${langKey}Title`)}</h4>
              <p>{translate(`${langKey}Subtitle`, premium)}</p>
              <PremiumLimitsCompare
                leftValue={String(free)}
                rightValue={String(premium)}
                rightStyle={`background-color: ${getRowColor(index)}`}
              />
            </section>
          );
        })}
      </div>
    </div>
  );
};

function getRowColor(index: number) {
  // Dividing by the last index makes the blend run from exactly 0 to exactly 1: of ten rows, row 0
  // gets FIRST_COLOR and row 9 gets LAST_COLOR.
  return rgbToHex(lerpRgb(FIRST_COLOR, LAST_COLOR, index / (ROWS.length - 1)));
}

/**
 * DEFAULT_LIMITS stands in as long as the global state has no app config.
 */
export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ limits: global.appConfig?.limits ?? DEFAULT_LIMITS }))(
    PremiumLimitsPreview,
  ),
);
