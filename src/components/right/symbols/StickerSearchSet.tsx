/*
 * Shows one sticker set with its title, a button to add or remove it, and a row of up to five
 * previews. The set comes from the global state by its id. If the known stickers don't fill the
 * row, the rest are requested once the section comes into sight. A click on a preview opens the
 * whole set.
 */
import Vexel, {
  memo,
  type ObserveFn,
  useDeferredEffect,
  useIntersectionFlag,
  useLayoutFlags,
  usePersistentRef,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsCurrentUserPremium, selectShouldLoopStickers, selectStickerSet } from '../../../global/selectors';
import { dedupeByField } from '../../../shared/collections';
import type { AppSticker, AppStickerSet } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import StickerButton from '../../common/symbols/sets/StickerButton';
import Button from '../../ui/Button';
import Loading from '../../ui/placeholders/Loading';
import './StickerSearchSet.scss';

type OwnProps = { stickerSetId: string; observe: ObserveFn; isModalOpen: boolean };

type StateProps = { set?: AppStickerSet; canAnimate: boolean; isCurrentUserPremium: boolean };

const STICKER_SIZE_SEARCH = 72;
const STICKER_SIZE_SEARCH_MOBILE = 60;
const PREVIEW_COUNT = 5;
const PREMIUM_PREVIEW_COUNT = 3;

/** A sticker set among the search results, with some of its stickers. */
const StickerSearchSet = ({ observe, isModalOpen, set, canAnimate, isCurrentUserPremium }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const ref = usePersistentRef<HTMLElement>();
  const isInSight = useIntersectionFlag(ref, observe);

  const size = isMobile ? STICKER_SIZE_SEARCH_MOBILE : STICKER_SIZE_SEARCH;
  // Computed on each render, so the row fills up as soon as the loaded stickers reach the state.
  const previews = set ? getPreviews(set) : [];
  // Five distinct covers fill the row without a request, while two covers and no sticker list lead
  // to one. Once set.stickers exists, nothing more is requested, even if the set has only three
  // stickers.
  const needsStickers = isInSight && set && !set.stickers && previews.length < PREVIEW_COUNT;
  const shortName = set?.shortName;
  // The flag is the only dependency, so renders during the wait don't repeat the request. If the
  // section leaves the view and returns before the answer, it is sent again.
  useDeferredEffect(() => {
    if (needsStickers && shortName) getActions().loadStickers({ stickerSetInfo: { shortName } });
  }, [needsStickers]);

  // This return has to stay below the hooks, which must run in the same order whether or not the
  // set is known.
  if (!set) return undefined;
  // An archived set may keep its install date, yet it counts as not added, so the button offers to
  // install it.
  const isAdded = Boolean(set.installedDate) && !set.isArchived;
  const openSet = ({ stickerSetInfo }: AppSticker) => getActions().openStickerSet({ stickerSetInfo });

  return (
    <section ref={ref} className="StickerSearchSet">
      <header>
        <div className="set-name">
          <h3 dir="auto">{renderText(set.title, ['emoji'])}</h3>
          <p>{translate('StickerPack.StickerCount', set.count, 'i')}</p>
        </div>
        <Button
          className={isAdded ? 'is-added' : undefined}
          size="tiny"
          pill
          fluid
          color={isAdded ? 'gray' : 'primary'}
          isPressed={isAdded}
          onClick={() => getActions().toggleStickerSet({ stickerSetId: set.id })}
        >
          {translate(isAdded ? 'Stickers.Installed' : 'Stickers.Install')}
        </Button>
      </header>
      <div className="set-previews" style={`grid-template-columns: repeat(${PREVIEW_COUNT}, ${size}px)`}>
        {previews.length ? (
          previews.map((sticker) => (
            <StickerButton
              key={sticker.id}
              sticker={sticker}
              size={size}
              noPlay={!canAnimate || isModalOpen}
              withPremiumBadge={sticker.hasEffect}
              isLocked={sticker.hasEffect && !isCurrentUserPremium}
              observe={observe}
              onClick={openSet}
            />
          ))
        ) : (
          <Loading />
        )}
      </div>
    </section>
  );
};

/** Premium stickers come first, then the covers that the server names, then the others. */
function getPreviews({ covers = [], stickers = [] }: AppStickerSet) {
  // The limit keeps premium stickers from taking the whole row: with three of them, two places
  // remain for covers and other stickers.
  const premium = stickers.filter(({ hasEffect }) => hasEffect).slice(0, PREMIUM_PREVIEW_COUNT);
  // The lists overlap, hence the removal of duplicates before the cut. With stickers 1 to 6, of
  // which 2, 4, 5 and 6 are premium, and covers 3 and 2, the row is 2, 4, 5, 3, 1. This order
  // relies on the first of equal ids being kept.
  return dedupeByField([...premium, ...covers, ...stickers], 'id').slice(0, PREVIEW_COUNT);
}

export default memo(
  withGlobal<OwnProps>(
    (global, { stickerSetId }): StateProps => ({
      set: selectStickerSet(global, stickerSetId),
      canAnimate: selectShouldLoopStickers(global),
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
    }),
  )(StickerSearchSet),
);
