/*
 * Fills a feature page with the sticker carousel above a title and a description. The stickers
 * come from the global state, and the texts from the look of the premium_stickers feature. The
 * carousel exists only while the page is near and there are stickers, so leaving that range
 * unmounts it and its offset starts from 0 next time.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import type { AppSticker } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import { getFeatureLook } from '../premiumFeatures';
import PremiumStickersCarousel from './PremiumStickersCarousel';

type OwnProps = { isActive: boolean; isNear: boolean };
type StateProps = { stickers: AppSticker[] };

/** Shows stickers with effects one after the other. */
const PremiumStickersPreview = ({ isActive, isNear, stickers }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { title, description } = getFeatureLook('premium_stickers');

  return (
    <div className="PremiumVideoPreview">
      <div className="stage">
        {isNear && stickers.length > 0 && <PremiumStickersCarousel stickers={stickers} isActive={isActive} />}
      </div>
      <h3>{renderText(translate(title), ['br'])}</h3>
      <p>{renderText(translate(description), ['br'])}</p>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ stickers: global.stickers.premium.stickers }))(
    PremiumStickersPreview,
  ),
);
