import { IS_TEST, WEB_APP_HOST } from '../../shared/constants';
import type { DesktopBridge } from '../../shared/desktopBridge';
import { removeLeftoverDownloads } from './leftoverDownloads';
import { detectPlatform, detectSafari } from './platform';

declare global {
  interface Window {
    desktopBridge?: DesktopBridge;
  }
}

export enum PointerButton {
  Main = 0,
  Auxiliary = 1,
  Secondary = 2,
  Fourth = 3,
  Fifth = 4,
}

const BYTES_IN_MB = 1024 ** 2;
const MAX_NATIVE_EMOJI_WIDTH_DIFFERENCE = 5;

// Tests of reducers and actions load this module without a page. Every flag is off then.
const page = typeof window === 'undefined' ? undefined : window;
const agent = page?.navigator;
const userAgent = agent?.userAgent ?? '';

export const IS_ON_WEB_APP_HOST = page?.location.host === WEB_APP_HOST;

export const PLATFORM_NAME = agent && detectPlatform(agent);
export const PLATFORM_IS_MACOS = PLATFORM_NAME === 'macOS';
export const PLATFORM_IS_WINDOWS = PLATFORM_NAME === 'Windows';
export const PLATFORM_IS_LINUX = PLATFORM_NAME === 'Linux';
export const PLATFORM_IS_IOS = PLATFORM_NAME === 'iOS';
export const PLATFORM_IS_ANDROID = PLATFORM_NAME === 'Android';
export const PLATFORM_IS_MOBILE = PLATFORM_IS_IOS || PLATFORM_IS_ANDROID;

export const BROWSER_IS_SAFARI = detectSafari(userAgent);
export const IS_YA_BROWSER = userAgent.includes('YaBrowser');
export const BROWSER_IS_FIREFOX = /firefox|iceweasel|icecat/i.test(userAgent);

export const IS_DESKTOP_SHELL = Boolean(page?.desktopBridge);
export const IS_INSTALLED_APP = Boolean(
  page &&
    (matches('(display-mode: standalone)') ||
      (agent as { standalone?: boolean }).standalone ||
      document.referrer.includes('android-app://')),
);
export const RUNS_AS_APP = IS_INSTALLED_APP || IS_DESKTOP_SHELL;

export const HAS_COARSE_POINTER = matches('(pointer: coarse)');
export const PREFERS_REDUCED_MOTION = matches('(prefers-reduced-motion: reduce)');
export const HAS_MEDIA_DEVICES = Boolean(
  agent?.mediaDevices &&
    'getUserMedia' in agent.mediaDevices &&
    (hasGlobal('AudioContext') || hasGlobal('webkitAudioContext')),
);
export const HAS_NATIVE_EMOJI = (PLATFORM_IS_MACOS || PLATFORM_IS_IOS) && measureNativeEmoji();

// Pages from `file:` have `navigator.serviceWorker`, but may not use it.
export const SERVICE_WORKER_AVAILABLE = Boolean(
  agent && 'serviceWorker' in agent && page?.location.protocol !== 'file:',
);
export const PROGRESSIVE_MEDIA_SUPPORTED = SERVICE_WORKER_AVAILABLE;
export const CAN_PLAY_OPUS = Boolean(page && document.createElement('audio').canPlayType('audio/ogg; codecs=opus'));
export const HAS_CANVAS_FILTER = Boolean(
  !IS_TEST && page && 'filter' in (document.createElement('canvas').getContext('2d') ?? {}),
);
export const HAS_ELEMENT_FULLSCREEN = Boolean(page && 'requestFullscreen' in document.createElement('div'));
export const GROUP_CALLS_SUPPORTED = !BROWSER_IS_FIREFOX && hasGlobal('RTCPeerConnection');

export const LAYER_TRANSITION = PLATFORM_IS_ANDROID ? 'slideFade' : PLATFORM_IS_IOS ? 'slideLayers' : 'pushSlide';

export const CAN_PLAY_WEBM_VP9 = Boolean(
  page && document.createElement('video').canPlayType('video/webm; codecs="vp9"').replace('no', ''),
);
export const HAS_VIDEO_DECODER = hasGlobal('VideoDecoder');
// Masks made from images flicker in present browsers, so components draw their shapes in another way.
export const MASK_IMAGE_DISABLED = true;

export const HAS_ORIGIN_PRIVATE_FS = Boolean(agent?.storage && 'getDirectory' in agent.storage);
if (HAS_ORIGIN_PRIVATE_FS) void removeLeftoverDownloads();

export const HAS_OFFSET_ROTATE = Boolean(page && CSS.supports('offset-rotate: 0deg'));
export const HAS_BACKDROP_FILTER = Boolean(
  page && (CSS.supports('backdrop-filter: blur()') || CSS.supports('-webkit-backdrop-filter: blur()')),
);
export const HAS_INSTALL_PROMPT = Boolean(page && 'onbeforeinstallprompt' in page);

export const HAS_BROADCAST_CHANNEL = hasGlobal('BroadcastChannel');
// An installed app on a phone has one window only.
export const MULTITAB_AVAILABLE = HAS_BROADCAST_CHANNEL && !(IS_INSTALLED_APP && PLATFORM_IS_MOBILE);
export const HAS_DISPLAY_NAMES = !IS_TEST && typeof Intl.DisplayNames === 'function';

/** How far (px) outside the message list its load triggers fire. */
export const LOAD_TRIGGER_MARGIN = 750;

/** The root font size as a whole number. Sizes in `rem` are multiples of it. */
export const REM = page ? Number.parseInt(getComputedStyle(document.documentElement).fontSize, 10) : 16;

/** Scales a length in px with the text size that the user has chosen in the browser. */
export const scaleWithText = (px: number) => (px * REM) / 16;

/** Downloads above this size go to a file instead of memory. */
export const MAX_BUFFER_BYTES = BYTES_IN_MB * (PLATFORM_IS_MOBILE ? 512 : 2000);

if (page) publishScrollbarWidth();

function matches(mediaQuery: string) {
  return Boolean(page?.matchMedia(mediaQuery).matches);
}

function hasGlobal(name: string) {
  return Boolean(page && name in page);
}

/** Without newer emoji, the system shows a skin tone as a second character, so the measured text is wider. */
function measureNativeEmoji() {
  const probe = document.createElement('span');
  probe.classList.add('emoji-test-element');
  document.body.appendChild(probe);

  probe.textContent = '\u{1FAF8}\u{1F3FB}';
  const newEmojiWidth = probe.offsetWidth;
  probe.textContent = '\u2764\uFE0F';
  const oldEmojiWidth = probe.offsetWidth;

  probe.remove();
  return Math.abs(newEmojiWidth - oldEmojiWidth) < MAX_NATIVE_EMOJI_WIDTH_DIFFERENCE;
}

function publishScrollbarWidth() {
  const probe = document.createElement('div');
  probe.style.cssText = 'overflow:scroll; visibility:hidden; position:absolute;';
  probe.classList.add('custom-scroll');
  document.body.appendChild(probe);
  const width = probe.offsetWidth - probe.clientWidth;
  probe.remove();

  document.documentElement.style.setProperty('--scrollbar-width', `${width}px`);
}
