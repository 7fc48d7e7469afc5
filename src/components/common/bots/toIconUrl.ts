const DARK_COLOR = 'rgb(170, 170, 170)';
const LIGHT_COLOR = 'rgb(112, 117, 121)';

/** Returns the URL of a bot's icon in the colour of the theme. The original icons are white. */
export function toIconUrl(svg: string, isDark: boolean) {
  const color = isDark ? DARK_COLOR : LIGHT_COLOR;
  const colored = svg
    .replace(/#fff(?:fff)?\b/gi, color)
    .replace(/<svg\b[^>]*>/i, `$&<style>path { stroke: ${color}; stroke-width: 0.5px; }</style>`);
  return `data:image/svg+xml;utf8,${encodeURIComponent(colored)}`;
}
