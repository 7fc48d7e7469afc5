/*
 * Renders one row of a feature list, with an icon or picture, a title and a text. `getRowColor`
 * spreads the palette over the list, so the rows run through its colours from top to bottom
 * whatever their number. The colour tints a font icon itself, but lies behind a picture. Without
 * `onClick` the row is inactive.
 */
import Vexel, { memo } from '../../framework';
import { hexToRgb, lerpRgb, rgbToHex } from '../../shared/colors';
import type { IconName } from '../../shared/types';
import { renderText } from '../common/helpers/renderText';
import Icon from '../ui/Icon';
import ListItem from '../ui/lists/ListItem';
import './PremiumFeatureItem.scss';

type OwnProps = {
  /** URL of a picture, or the name of an icon if `isFontIcon` is set. */
  icon: string;
  isFontIcon?: boolean;
  title: string;
  text: string;
  index: number;
  count: number;
  onClick?: () => void;
};

const PALETTE = [
  '#F2862D',
  '#EB7B4D',
  '#E46D72',
  '#DD6091',
  '#CC5FBA',
  '#B464E7',
  '#9873FF',
  '#768DFF',
  '#55A5FC',
  '#52B0C9',
  '#4FBC93',
  '#4CC663',
].map(hexToRgb);

/** A feature in a list. The colour of its icon depends on its position. */
const PremiumFeatureItem = ({ icon, isFontIcon, title, text, index, count, onClick }: OwnProps) => {
  const color = getRowColor(index, count);

  return (
    <ListItem
      className="PremiumFeatureItem"
      inactive={!onClick}
      leftElement={
        isFontIcon ? (
          <Icon name={icon as IconName} className="feature-icon" style={`color: ${color}`} />
        ) : (
          <img className="feature-icon" src={icon} alt="" draggable={false} style={`background-color: ${color}`} />
        )
      }
      onClick={onClick}
    >
      <div>
        <div className="feature-title">{renderText(title, ['br'])}</div>
        <div className="feature-text">{text}</div>
      </div>
    </ListItem>
  );
};

function getRowColor(index: number, count: number) {
  // `index` must be below `count`, or there is no lower colour. For row 1 of 8 the position is
  // 1.5, which gives the middle between colours 1 and 2. For row 2 it is 3, where both ends are
  // colour 3.
  const position = (index / count) * PALETTE.length;
  const lower = PALETTE[Math.floor(position)];
  // Past the last colour there is no upper one: row 23 of 24 is at 11.5, and index 12 doesn't
  // exist, so colour 11 is used unmixed.
  return rgbToHex(lerpRgb(lower, PALETTE[Math.ceil(position)] ?? lower, 0.5));
}

export default memo(PremiumFeatureItem);
