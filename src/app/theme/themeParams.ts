import { getPropertyHexColor } from '../../shared/colors';

/** The names in the protocol of web apps. */
const PROPERTIES = {
  bg_color: '--color-background',
  text_color: '--color-text',
  hint_color: '--color-text-secondary',
  link_color: '--color-links',
  button_color: '--color-primary',
  button_text_color: '--color-white',
  secondary_bg_color: '--color-background-secondary',
  header_bg_color: '--color-background',
  accent_text_color: '--color-primary',
  section_bg_color: '--color-background',
  section_header_text_color: '--color-text-secondary',
  subtitle_text_color: '--color-text-secondary',
  destructive_text_color: '--color-error',
} as const;

export type ThemeParams = Partial<Record<keyof typeof PROPERTIES, string>>;

/** Returns the colours of the current theme, for web apps that adapt to it. */
export function extractCurrentThemeParams(): ThemeParams {
  const style = getComputedStyle(document.documentElement);
  const params: ThemeParams = {};
  for (const [key, property] of Object.entries(PROPERTIES) as [keyof ThemeParams, string][]) {
    const color = getPropertyHexColor(style, property);
    if (color) params[key] = color;
  }
  return params;
}
