import { hexToRgb, makeReadableColor } from '../../../shared/colors';

const SKINS = {
  'skin-day': {
    background: '#FFFFFF',
    'text-color': '#222222',
    'minimap-mask': '#E2EEF9/0.6',
    'minimap-slider': '#C0D1E1',
    'grid-lines': '#182D3B/0.1',
    'zoom-out-text': '#108BE3',
    'tooltip-background': '#FFFFFF',
    'tooltip-arrow': '#D2D5D7',
    mask: '#FFFFFF/0.5',
    'x-axis-text': '#252529/0.6',
    'y-axis-text': '#252529/0.6',
    'y-axis-text-on-datasets': '#252529/0.7',
  },
  'skin-night': {
    background: '#242F3E',
    'text-color': '#FFFFFF',
    'minimap-mask': '#304259/0.6',
    'minimap-slider': '#56626D',
    'grid-lines': '#FFFFFF/0.1',
    'zoom-out-text': '#48AAF0',
    'tooltip-background': '#1c2533',
    'tooltip-arrow': '#D2D5D7',
    mask: '#242F3E/0.5',
    'x-axis-text': '#A3B1C2/0.6',
    'y-axis-text': '#A3B1C2/0.6',
    'y-axis-text-on-datasets': '#000000/0.8',
  },
};

type ColorName = keyof (typeof SKINS)['skin-day'];

function getSkin() {
  return SKINS[document.documentElement.classList.contains('theme-dark') ? 'skin-night' : 'skin-day'];
}

/** Returns a colour for the canvas. `color` is a name in the current skin, or a colour with six digits. */
export function getCssColor(color: ColorName | `#${string}`, opacity = 1) {
  const [hex, alpha = 1] = (color.startsWith('#') ? color : getSkin()[color as ColorName]).split('/');
  const { r, g, b } = hexToRgb(hex);
  return `rgba(${r}, ${g}, ${b}, ${Number(alpha) * opacity})`;
}

/** Makes the skin's colours available to the style sheet, as `--background` and so on. */
export function applySkin(element: HTMLElement) {
  const skin = getSkin();
  for (const name of Object.keys(skin) as ColorName[]) element.style.setProperty(`--${name}`, getCssColor(name));
  element.style.setProperty('--zoom-out-text', makeReadableColor(skin['zoom-out-text'], skin.background));
  for (const colored of element.querySelectorAll<HTMLElement>('[data-color]')) colorElement(colored);
}

/** Sets three variables: the dataset's colour, a readable version for text, and the colour of text on top of it. */
export function colorElement(element: HTMLElement, color = element.dataset.color!) {
  element.dataset.color = color;
  element.style.setProperty('--dataset', color);
  element.style.setProperty('--dataset-text', makeReadableColor(color, getSkin()['tooltip-background']));
  element.style.setProperty('--text-on-dataset', makeReadableColor('#000000', color));
}
