/*
 * Draws the row of dots for a slider, with a step button on either side. The component keeps no
 * state: the parent passes the active index and moves it when onSelectSlide is called. layOutDots
 * picks the visible window and the look of each dot, and the style variables hand that window to
 * the stylesheet.
 */
import Vexel, { HAS_COARSE_POINTER, memo, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import { layOutDots } from './sliderDots';
import './PremiumSliderDots.scss';

type OwnProps = { length: number; active: number; onSelectSlide: (index: number) => void };

const PremiumSliderDots = ({ length, active, onSelectSlide }: OwnProps) => {
  const translate = useTranslateFunction();
  const { start, count, looks } = layOutDots(length, active);

  // Devices with a coarse pointer get no buttons. At either end the button is disabled, so a step
  // can't ask for slide -1 or for slide length.
  const renderStep = (icon: 'previous' | 'next', index: number, langKey: string) =>
    !HAS_COARSE_POINTER && (
      <Button
        round
        size="tiny"
        color="translucent"
        disabled={index < 0 || index >= length}
        ariaLabel={translate(langKey)}
        onClick={() => onSelectSlide(index)}
      >
        <Icon name={icon} />
      </Button>
    );

  return (
    <div className="PremiumSliderDots">
      {renderStep('previous', active - 1, 'AccDescrPrevious')}
      <div className="dots" style={`--start-from: ${start}; --length: ${length}; --count: ${count}`} aria-hidden>
        <div className="dots-strip">
          {looks.map((look, index) => (
            // biome-ignore lint/a11y: the buttons on both sides have the same effect for keyboard users
            <div key={index} className={joinClassNames('dot', look)} onClick={() => onSelectSlide(index)} />
          ))}
        </div>
      </div>
      {renderStep('next', active + 1, 'Next')}
    </div>
  );
};

export default memo(PremiumSliderDots);
