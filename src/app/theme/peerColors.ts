/*
 * Turns lists of peer colours into CSS custom properties in a single style element.
 * applyPeerColors sends the sets through setPeerColor, which derives the variants, and setValue
 * sorts them into three shared maps. On the next frame, writeRules rebuilds the whole text from
 * the maps, so values from earlier calls stay until they are replaced.
 */
import { scheduleAnimationFrame } from '../../framework';
import { makeReadableColor } from '../../shared/colors';
import type { AppPeerColorSet } from '../../shared/types';

const PEER_COLOR_BG_OPACITY = '1a';
const PEER_COLOR_BG_ACTIVE_OPACITY = '2b';
const PEER_COLOR_GRADIENT_STRIPE = 5;

/** Used until the server's list has loaded. */
const BASE_COLORS = ['#e17076', '#faa774', '#a695e7', '#7bc862', '#6ec9cb', '#65aadd', '#ee7aae'];

/** The backgrounds with the lowest contrast for names: rows under the pointer. */
const LIGHT_GROUND = '#f4f4f5';
const DARK_GROUND = '#2c2c2c';

const commonValues = new Map<string, string>();
const lightValues = new Map<string, string>();
const darkValues = new Map<string, string>();

const styleElement = document.head.appendChild(document.createElement('style'));

/**
 * The base colours go first, so that a server set with the same id, such as 0, replaces them.
 */
export function applyPeerColors(general: Record<number, AppPeerColorSet>) {
  for (const [id, color] of BASE_COLORS.entries()) setPeerColor(id, [color]);
  for (const [id, { colors, darkColors }] of Object.entries(general)) {
    if (colors) setPeerColor(id, colors, darkColors);
  }
}

function setPeerColor(id: string | number, colors: string[], darkColors?: string[]) {
  const [color] = colors;
  const darkColor = darkColors?.[0];
  if (!color) return;

  setValue(`color-peer-${id}`, color, darkColor);
  for (const [name, alpha] of [
    ['bg', PEER_COLOR_BG_OPACITY],
    ['bg-active', PEER_COLOR_BG_ACTIVE_OPACITY],
  ]) {
    // The two hexadecimal digits are appended as alpha, so colours need the form #rrggbb: #eeeeee
    // becomes #eeeeee1a.
    setValue(`color-peer-${name}-${id}`, `${color}${alpha}`, darkColor && `${darkColor}${alpha}`);
  }
  // Without a dark set, the light colour is adapted to the dark ground instead.
  setValue(
    `color-peer-text-${id}`,
    makeReadableColor(color, LIGHT_GROUND),
    makeReadableColor(darkColor ?? color, DARK_GROUND),
  );
  if (colors.length > 1) {
    setValue(`color-peer-gradient-${id}`, makeStripes(colors), darkColors && makeStripes(darkColors));
  }
}

function makeStripes(colors: string[]) {
  // Each colour ends where the next one begins, which gives hard edges: the second of two runs
  // from 5px to 10px.
  const stripes = colors.map((color, index) => {
    const start = index * PEER_COLOR_GRADIENT_STRIPE;
    return `${color} ${start}px, ${color} ${start + PEER_COLOR_GRADIENT_STRIPE}px`;
  });
  return `repeating-linear-gradient(-45deg, ${stripes.join(', ')})`;
}

/**
 * Keeps a name either in the common map or in both theme maps. A leftover theme value would win
 * over a new common one, because html.theme-dark is more specific than html.
 */
function setValue(name: string, value: string, darkValue?: string) {
  if (darkValue) {
    lightValues.set(name, value);
    darkValues.set(name, darkValue);
    commonValues.delete(name);
  } else {
    commonValues.set(name, value);
    lightValues.delete(name);
    darkValues.delete(name);
  }
  // Written once per frame, even if many colours change.
  scheduleAnimationFrame(writeRules);
}

function writeRules() {
  styleElement.textContent = [
    makeRule('html', commonValues),
    makeRule('html.theme-light', lightValues),
    makeRule('html.theme-dark', darkValues),
  ].join('\n');
}

function makeRule(selector: string, values: Map<string, string>) {
  const declarations = Array.from(values, ([name, value]) => `--${name}: ${value};`);
  return `${selector} { ${declarations.join(' ')} }`;
}
