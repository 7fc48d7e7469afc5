/*
 * Keeps the preferred colour scheme in a variable that is read at import and again when the media
 * query changes. The callback hears only of later changes, and getSystemTheme already returns the
 * new value inside it.
 */
import type { ThemeKey } from '../../global/types';

type ThemeCallback = (theme: ThemeKey) => void;

const darkQuery = window.matchMedia('(prefers-color-scheme: dark)');

let systemTheme = readSystemTheme();
let handleChange: ThemeCallback | undefined;

darkQuery.addEventListener('change', () => {
  systemTheme = readSystemTheme();
  handleChange?.(systemTheme);
});

function readSystemTheme(): ThemeKey {
  return darkQuery.matches ? 'dark' : 'light';
}

export function getSystemTheme() {
  return systemTheme;
}

/** There is only one callback. Each call replaces it. */
export function setSystemThemeChangeCallback(callback: ThemeCallback) {
  handleChange = callback;
}
