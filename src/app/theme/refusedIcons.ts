const ICON_FONT = 'Parlevox Icons';

/** Some companies and cautious users allow no fonts of sites. Most buttons would be empty boxes there. */
export function replaceRefusedIcons() {
  const isIconFont = ({ family }: FontFace) => family.includes(ICON_FONT);
  // Firefox ignores all rules for fonts if they are forbidden. Elsewhere, loading them fails.
  if (![...document.fonts].some(isIconFont)) loadShapes();
  document.fonts.addEventListener('loadingerror', ({ fontfaces }) => {
    if (fontfaces.some(isIconFont)) loadShapes();
  });
}

function loadShapes() {
  // Without a network, this fails like the font.
  import('../../styles/iconShapes.scss').catch(() => {});
}
