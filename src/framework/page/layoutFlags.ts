import { makeCallbackSet } from '../../shared/callbackSet';
import { MOBILE_MAX_WIDTH, TABLET_MAX_WIDTH } from '../../shared/constants';
import { PLATFORM_IS_IOS } from './environment';
import { updateViewportHeightVar } from './viewport';

// Media queries in `em` grow with the text size that the user has chosen, since larger texts need more room.
const inEm = (px: number) => `${px / 16}em`;

const MOBILE_LANDSCAPE_MAX_WIDTH = 950;
const MOBILE_LANDSCAPE_MAX_HEIGHT = 450;

export type LayoutFlags = {
  isMobile: boolean;
  isTablet: boolean;
  isDesktop: boolean;
  isLandscape: boolean;
  isTouchScreen: boolean;
};

// A phone that lies on its side is wider than many small windows, but hardly high enough for one line of a chat.
const MOBILE_QUERY = `(max-width: ${inEm(MOBILE_MAX_WIDTH)}), \
(max-width: ${inEm(MOBILE_LANDSCAPE_MAX_WIDTH)}) and (max-height: ${inEm(MOBILE_LANDSCAPE_MAX_HEIGHT)})`;
const TABLET_QUERY = `(max-width: ${inEm(TABLET_MAX_WIDTH)})`;
// On Android, an open keyboard can make the window wider than it is high. So the
// ratio of the whole device is checked as well.
const LANDSCAPE_QUERY = PLATFORM_IS_IOS
  ? '(orientation: landscape)'
  : 'screen and (min-device-aspect-ratio: 1/1) and (orientation: landscape)';
const TOUCH_QUERY = '(pointer: coarse)';

const changeCallbacks = makeCallbackSet();

let layoutFlags: LayoutFlags = {
  isMobile: false,
  isTablet: false,
  isDesktop: true,
  isLandscape: true,
  isTouchScreen: false,
};

if (typeof window !== 'undefined') trackLayout();

function trackLayout() {
  const [mobile, tablet, landscape, touch] = [MOBILE_QUERY, TABLET_QUERY, LANDSCAPE_QUERY, TOUCH_QUERY].map((query) =>
    window.matchMedia(query),
  );

  function readFlags() {
    layoutFlags = {
      isMobile: mobile.matches,
      isTablet: !mobile.matches && tablet.matches,
      isDesktop: !mobile.matches && !tablet.matches,
      isLandscape: landscape.matches,
      isTouchScreen: touch.matches,
    };
  }

  function handleChange() {
    readFlags();
    updateViewportHeightVar();
    changeCallbacks.runCallbacks();
  }

  readFlags();
  for (const query of [mobile, tablet, landscape, touch]) query.addEventListener('change', handleChange);
}

export function getLayoutFlags() {
  return layoutFlags;
}

export function isMobileLayoutNow() {
  return layoutFlags.isMobile;
}

export function isTabletLayoutNow() {
  return layoutFlags.isTablet;
}

export const addLayoutChangeListener = changeCallbacks.addCallback;
