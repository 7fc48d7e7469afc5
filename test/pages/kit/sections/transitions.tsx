/*
 * Shows all listed transitions next to each other, so they can be compared on the same change. One
 * active key drives them all: a button sets it, and every `Transition` gets the new key together
 * with the new content.
 */
import Button from '../../../../src/components/ui/Button';
import Transition, { type TransitionName } from '../../../../src/components/ui/transitions/Transition';
import Vexel, { useState } from '../../../../src/framework';
import type { KitSection } from '../section';

const NAMES: TransitionName[] = [
  'slide',
  'slideRtl',
  'slideFade',
  'slideFadeAndroid',
  'zoomFade',
  'fade',
  'semiFade',
  'slideLayers',
  'pushSlide',
  'reveal',
  'slideOptimized',
  'slideOptimizedRtl',
  'slideVertical',
  'slideVerticalFade',
];
/**
 * The number of colours is also the number of screens and buttons. The last two digits are the
 * opacity, 0x40 of 0xff, or about a quarter.
 */
const COLORS = ['#e1707640', '#7bc86240', '#65aadd40'];

export default {
  title: 'Transitions',
  examples: {
    'Every way from one screen to the next': () => {
      // Buttons set the key directly, so a change can go back or skip a screen, as from 0 to 2.
      const [activeKey, setActiveKey] = useState(0);
      return (
        <>
          <div className="row">
            {COLORS.map((_, key) => (
              <Button
                fluid
                size="smaller"
                color={key === activeKey ? 'primary' : 'gray'}
                onClick={() => setActiveKey(key)}
              >
                {key}
              </Button>
            ))}
          </div>
          <div className="row">
            {NAMES.map((name) => (
              <div style="width: 9rem; height: 6rem; margin-top: 1rem; overflow: hidden">
                <Transition name={name} activeKey={activeKey}>
                  <div style={`height: 100%; padding: 0.5rem; background: ${COLORS[activeKey]}`}>
                    {name} {activeKey}
                  </div>
                </Transition>
              </div>
            ))}
          </div>
        </>
      );
    },
  },
} satisfies KitSection;
