/*
 * Shows the title of the settings and counts quick clicks on it, opening the experimental screen
 * at the fifth.
 */
import Vexel, { usePersistentRef, useStableCallback, useTranslateFunction } from '../../../framework';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';

const TAPS_TO_EXPERIMENTS = 5;
const LONGEST_PAUSE_MS = 300;

/** Several quick taps on the title open the experimental settings. */
const MainTitle = ({ onScreenSelect }: ScreenProps<SettingsScreens>) => {
  const translate = useTranslateFunction();
  const tapsRef = usePersistentRef({ count: 0, lastAt: 0 });

  const handleClick = useStableCallback(({ timeStamp }: MouseEvent) => {
    const { count, lastAt } = tapsRef.current;
    // Clicks at 1000, 1200, 1400, 1600 and 1800 ms count from 1 to 5. A pause of 301 ms starts
    // again at 1.
    const newCount = timeStamp - lastAt > LONGEST_PAUSE_MS ? 1 : count + 1;
    const isFound = newCount === TAPS_TO_EXPERIMENTS;
    // Back to 0 after a success, so opening the screen again takes five more clicks.
    tapsRef.current = { count: isFound ? 0 : newCount, lastAt: timeStamp };
    if (isFound) onScreenSelect(SettingsScreens.Experimental);
  });

  return (
    // biome-ignore lint/a11y: the experimental settings are hidden on purpose
    <span className="MainTitle" onClick={handleClick}>
      {translate('SETTINGS')}
    </span>
  );
};

export default MainTitle;
