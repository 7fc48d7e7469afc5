/*
 * Switches the page between light and dark by writing interpolated colours as inline custom
 * properties on the root element. switchTheme records the new theme immediately and changes the
 * document in a queued mutate task, where an animation loop calls writeColors until the fade ends.
 * The shared currentTheme lets a running fade notice that a later call has replaced it. At import,
 * a separate rule with the dark colours is added for components that don't follow the page.
 */
import { queueMutateTask, runAnimationLoop } from '../../framework';
import type { ThemeKey } from '../../global/types';
import { hexToRgb, lerpRgb, type RgbColor } from '../../shared/colors';
import { THEME_CHANGE_EVENT } from '../../shared/constants';
import { roundTo } from '../../shared/numbers';
import { COLORS_WITH_CHANNELS, THEME_COLORS } from './themeColors';

const FADE_DURATION_MS = 200;
const FADE_EASE_POWER = 3.5;
const TRANSITION_PAUSE_MS = 500;
const NO_TRANSITIONS_CSS = `
.no-animations #root *, .no-animations #root *::before, .no-animations #root *::after { transition: none !important; }`;
const PAGE_BAR_COLORS: Record<ThemeKey, string> = { light: '#fff', dark: '#212121' };

/**
 * Parsed once at import, since each frame of a fade reads all of them.
 */
const colors = THEME_COLORS.map(([property, light, dark]) => ({
  property,
  light: hexToRgb(light),
  dark: hexToRgb(dark),
}));

let currentTheme: ThemeKey | undefined;

addDarkComponentRule();

/**
 * Changes the theme of the whole page. The first call sets the colours at once, later ones can fade from the old ones.
 */
export function switchTheme(theme: ThemeKey, withAnimation: boolean) {
  if (theme === currentTheme) return;

  const isFirst = !currentTheme;
  const otherTheme = theme === 'dark' ? 'light' : 'dark';
  // Taken before the task is queued, so time spent waiting counts as part of the fade.
  const startedAt = performance.now();
  currentTheme = theme;

  queueMutateTask(() => {
    const root = document.documentElement;
    root.classList.remove(`theme-${otherTheme}`);
    // Transitions have to be off before the new theme class changes any colours.
    if (!isFirst) pauseTransitions();
    root.classList.add(`theme-${theme}`);
    document.querySelector('meta[name="theme-color"]')?.setAttribute('content', PAGE_BAR_COLORS[theme]);
    document.dispatchEvent(new Event(THEME_CHANGE_EVENT));

    // At ratio 1 only the target colours count, so the first call needs no real previous theme.
    if (isFirst || !withAnimation) {
      writeColors(otherTheme, theme, 1);
      return;
    }

    runAnimationLoop(() => {
      // The user may have changed the theme again during the fade.
      if (theme !== currentTheme) return false;

      const progress = Math.min((performance.now() - startedAt) / FADE_DURATION_MS, 1);
      // Starts fast and slows down: after 100 of 200 ms, progress is 0.5 and the ratio is 1 - 0.5
      // ** 3.5, about 0.91. At progress 1 it is exactly 1.
      writeColors(otherTheme, theme, 1 - (1 - progress) ** FADE_EASE_POWER);
      return progress < 1;
    }, queueMutateTask);
  });
}

/** Turns off the colour transitions of components for a moment. Otherwise, they would change later than the page. */
function pauseTransitions() {
  const style = document.head.appendChild(document.createElement('style'));
  style.textContent = NO_TRANSITIONS_CSS;
  document.documentElement.classList.add('no-animations');

  // The pause is longer than the fade, so components follow each step of it without transitions of
  // their own.
  setTimeout(() => {
    queueMutateTask(() => {
      style.remove();
      document.documentElement.classList.remove('no-animations');
    });
  }, TRANSITION_PAUSE_MS);
}

function writeColors(from: ThemeKey, to: ThemeKey, ratio: number) {
  const { style } = document.documentElement;
  for (const color of colors) {
    for (const [property, value] of getDeclarations(color.property, lerpRgb(color[from], color[to], ratio))) {
      style.setProperty(property, value);
    }
  }
}

/**
 * Alpha runs from 0 to 255 and is written as a fraction: 128 becomes 0.502. Some properties also
 * get a second one with the bare channels, such as 255,255,255, to which styles can add their own
 * alpha.
 */
function getDeclarations(property: string, { r, g, b, a }: RgbColor) {
  const channels = `${r},${g},${b}`;
  const alpha = a ? `,${roundTo(a / 255, 3)}` : '';
  const declarations: [property: string, value: string][] = [[property, `rgb(${channels}${alpha})`]];
  if (COLORS_WITH_CHANNELS.has(property)) declarations.push([`${property}-rgb`, channels]);
  return declarations;
}

/** Stories, calls and media viewers are dark in both themes, including the dialogs above them. */
function addDarkComponentRule() {
  const declarations = colors.flatMap(({ property, dark }) => getDeclarations(property, dark));
  const style = document.head.appendChild(document.createElement('style'));
  style.textContent = `.component-theme-dark { ${declarations.map((pair) => `${pair.join(': ')};`).join(' ')} }`;
}
