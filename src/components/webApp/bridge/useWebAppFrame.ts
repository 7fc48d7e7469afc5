/*
 * Exchanges messages with a bot's page in a frame and controls how that frame loads again.
 * Incoming events pass through `handleEvent`, which answers those about size, theme and reloading
 * itself and gives the rest to `onEvent`. Effects report size and theme changes to the page
 * without being asked. A reload first gives the page a chance to do it alone, and otherwise goes
 * through an empty page, whose load event brings the real address back. Refs hold the progress of
 * these steps, so that changing them causes no render.
 */
import { extractCurrentThemeParams } from '../../../app/theme/themeParams';
import {
  useDeferredEffect,
  useDelayedCall,
  usePersistentRef,
  useStableCallback,
  useViewportSize,
} from '../../../framework';
import type { ThemeKey } from '../../../global/types';
import type { PageEvent } from '../../common/outsidePage/pageEvents';
import { readFields, readText } from './pageWords';

type Options = {
  isOpen: boolean;
  url: string;
  theme: ThemeKey;
  /**
   * Receives the data that the page sends to its bot, which ends the
   * page. Only set for pages that were opened by a keyboard button.
   */
  onData?: (data: string) => void;
  /** Receives all events that aren't about the frame itself. */
  onEvent: (event: PageEvent) => void;
  /**
   * Called both when the frame has loaded and when the page reports that it is ready, so it may
   * run more than once for the same page.
   */
  onLoad: () => void;
};

/**
 * How long a page that supports reloading may take to announce its reload before the frame is
 * emptied instead.
 */
const RELOAD_ANSWER_MS = 500;
/** After this time, the transition to the new theme's colours has ended. */
const THEME_DELAY_MS = 400;

/** Handles the frame with a bot's page, and the messages about its size, theme and reloading. */
export function useWebAppFrame({ isOpen, url, theme, onData, onEvent, onLoad }: Options) {
  const frameRef = usePersistentRef<HTMLIFrameElement>();
  const canReloadRef = usePersistentRef(false);
  // True between emptying the frame and the load event of the empty page. It tells `handleLoad`
  // which of the two pages has loaded.
  const isEmptiedRef = usePersistentRef(false);
  const isDataSentRef = usePersistentRef(false);
  const reloadTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();
  const lastViewportRef = usePersistentRef<ReturnType<typeof useViewportSize>>();
  const viewport = useViewportSize();
  const { width, height, isResizing } = viewport;

  const sendEvent = useStableCallback((eventType: string, eventData?: unknown) => {
    // Messages are dropped while the window is closed or the frame doesn't exist yet. The page
    // receives a JSON string, in which an undefined `eventData` is left out.
    if (isOpen) frameRef.current?.contentWindow?.postMessage(JSON.stringify({ eventType, eventData }), '*');
  });

  const sendViewport = useStableCallback((isStillResizing = false) => {
    const frame = frameRef.current;
    if (!frame) return;
    sendEvent('viewport_changed', {
      width: frame.clientWidth,
      height: frame.clientHeight,
      is_expanded: true,
      is_state_stable: !isStillResizing,
    });
  });

  const sendTheme = useStableCallback(() => sendEvent('theme_changed', { theme_params: extractCurrentThemeParams() }));

  useDeferredEffect(() => {
    if (!isOpen) return;
    const last = lastViewportRef.current;
    // The same size is sent again only if the last report was made during resizing. For example,
    // after 800 × 600 with `isResizing` true, the end of the resizing must still be reported, so
    // that the page gets `is_state_stable: true`.
    if (last?.width === width && last.height === height && !last.isResizing) return;
    lastViewportRef.current = viewport;
    sendViewport(isResizing);
  }, [isOpen, width, height, isResizing]);

  // The colours are read when the delayed call runs, not when the theme changes. Without the
  // delay, the page could receive colours from the middle of the transition.
  useDelayedCall(sendTheme, isOpen ? THEME_DELAY_MS : undefined, [theme]);

  const cancelReload = () => clearTimeout(reloadTimerRef.current);
  // The cleanup runs when `isOpen` changes or the component goes away, so that a waiting timer
  // doesn't empty the frame afterwards.
  useDeferredEffect(() => cancelReload, [isOpen]);

  /** Opens an empty page first. Without it, the browser wouldn't reload an address that only differs after "#". */
  function emptyFrame() {
    isEmptiedRef.current = true;
    frameRef.current?.contentWindow?.location.replace('about:blank');
  }

  // A page that hasn't announced `reload_supported` is emptied at once. Any other page gets the
  // message and 500 ms to answer with `iframe_will_reload`, which stops the timer. Cancelling
  // first ensures that repeated calls leave only one timer.
  const reloadFrame = useStableCallback(() => {
    cancelReload();
    if (!canReloadRef.current) {
      emptyFrame();
      return;
    }
    sendEvent('reload_iframe');
    reloadTimerRef.current = setTimeout(emptyFrame, RELOAD_ANSWER_MS);
  });

  const handleLoad = useStableCallback(() => {
    if (!isEmptiedRef.current) {
      onLoad();
      return;
    }
    // The empty page has loaded, so the real address follows. Reload support is forgotten as well,
    // because the new page must announce it again with `iframe_ready`. `replace` adds no entry to
    // the browser's history.
    isEmptiedRef.current = false;
    canReloadRef.current = false;
    frameRef.current?.contentWindow?.location.replace(url);
  });

  const handleEvent = useStableCallback((event: PageEvent) => {
    // After the page has sent its data, its later events are ignored.
    if (!isOpen || isDataSentRef.current) return;

    switch (event.eventType) {
      case 'iframe_ready':
        canReloadRef.current = Boolean(readFields(event.eventData).reload_supported);
        sendEvent('set_custom_style', makeScrollbarStyle());
        break;
      case 'iframe_will_reload':
        cancelReload();
        break;
      case 'web_app_ready':
        onLoad();
        break;
      case 'web_app_request_viewport':
        sendViewport(isResizing);
        break;
      case 'web_app_request_theme':
        sendTheme();
        break;
      case 'web_app_data_send': {
        const data = readText(readFields(event.eventData).data);
        // Data that is missing or isn't a string doesn't end the page, since the flag is set only
        // below. An empty string does count as data.
        if (!onData || data === undefined) return;
        isDataSentRef.current = true;
        onData(data);
        break;
      }
      default:
        onEvent(event);
    }
  });

  return { frameRef, sendEvent, sendViewport, reloadFrame, handleLoad, handleEvent };
}

/**
 * The colour is put into the style as a finished value, because the page's document can't see the
 * client's CSS variables.
 */
function makeScrollbarStyle() {
  const color = getComputedStyle(document.documentElement).getPropertyValue('--color-scrollbar');
  return `
    * { scrollbar-width: thin; scrollbar-color: ${color} transparent; }
    *::-webkit-scrollbar { width: 6px; height: 6px; background-color: transparent; }
    *::-webkit-scrollbar-thumb { border-radius: 6px; background-color: ${color}; }
    *::-webkit-scrollbar-corner { background-color: transparent; }
  `;
}
