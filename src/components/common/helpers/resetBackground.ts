import { getActions } from '../../../global';
import type { ThemeKey } from '../../../global/types';
import { DARK_THEME_PATTERN_COLOR, LIGHT_THEME_PATTERN_COLOR } from '../../../shared/constants';

/** Resets the background of the chats to that of the theme. */
export function resetBackground(theme: ThemeKey) {
  getActions().setThemeSettings({
    theme,
    background: undefined,
    backgroundColor: undefined,
    isBlurred: true,
    patternColor: theme === 'dark' ? DARK_THEME_PATTERN_COLOR : LIGHT_THEME_PATTERN_COLOR,
  });
}
