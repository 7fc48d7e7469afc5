/*
 * Tracks fullscreen state for an element or for the app window, and switches an element in and out
 * of fullscreen through whichever standard or prefixed API the browser has. State starts from the
 * document and then follows its change events, to which one hook adds the video events of the
 * element and the other the messages of the desktop host. Entering and leaving also set the state
 * directly, without waiting for an event.
 */
import { DesktopHostEvent } from '../../../shared/desktopBridge';
import type { NoneToVoid } from '../../../shared/schedulers';
import { HAS_ELEMENT_FULLSCREEN, PLATFORM_IS_IOS } from '../../page/environment';
import { type Ref, useDeferredEffect, useState } from '../../vexel/primitiveHooks';
import { useMountEffect } from '../state/effects';
import { useStableCallback } from '../state/useStableCallback';

type PrefixedDocument = Document & {
  mozFullScreenElement?: Element | null;
  webkitFullscreenElement?: Element | null;
  mozCancelFullScreen?: NoneToVoid;
  webkitCancelFullScreen?: NoneToVoid;
  webkitExitFullscreen?: NoneToVoid;
};
type PrefixedElement = HTMLElement & {
  mozRequestFullScreen?: NoneToVoid;
  webkitRequestFullscreen?: NoneToVoid;
  /** On iPhones only videos can fill the screen, by this method. */
  webkitEnterFullscreen?: NoneToVoid;
  webkitExitFullscreen?: NoneToVoid;
};

const CHANGE_EVENTS = ['fullscreenchange', 'webkitfullscreenchange', 'mozfullscreenchange'];
/**
 * Picked once at load. The `typeof` test lets the module load where there is no document; then, or
 * when no name matches, the document counts as not fullscreen.
 */
const ELEMENT_PROPERTY = (['fullscreenElement', 'mozFullScreenElement', 'webkitFullscreenElement'] as const).find(
  (name) => typeof document !== 'undefined' && name in document,
);

/**
 * Tells that some element fills the screen, not which one.
 */
function isDocumentFullscreen() {
  return Boolean(ELEMENT_PROPERTY && (document as PrefixedDocument)[ELEMENT_PROPERTY]);
}

function listenToChanges(callback: NoneToVoid) {
  for (const name of CHANGE_EVENTS) document.addEventListener(name, callback);
  return () => {
    for (const name of CHANGE_EVENTS) document.removeEventListener(name, callback);
  };
}

/**
 * Where fullscreen is not supported, the result is `[false]`, so `enter` and `exit` are undefined
 * and callers can test for them.
 */
export function useFullscreen(
  ref: Ref<HTMLElement | undefined>,
  setIsPlaying?: (isPlaying: boolean) => void,
): [isFullscreen: boolean, enter?: NoneToVoid, exit?: NoneToVoid] {
  const [isFullscreen, setIsFullscreen] = useState(isDocumentFullscreen());
  const handleExitFlag = useStableCallback(setIsPlaying);

  useDeferredEffect(() => {
    const element = ref.current;
    if (!element) return undefined;

    function applyState(isNowFullscreen: boolean) {
      setIsFullscreen(isNowFullscreen);
      // A video gets the browser's own controls while it is fullscreen and loses them afterwards.
      if (element instanceof HTMLVideoElement) element.controls = isNowFullscreen;
    }

    function handleBegin() {
      applyState(true);
    }

    function handleEnd() {
      applyState(false);
      // Playback is reported as stopped on this path alone; the document's change events do not
      // touch it.
      handleExitFlag(false);
    }

    const stopListening = listenToChanges(() => applyState(isDocumentFullscreen()));
    // A video in the native iPhone player sends these events itself, and the document's fullscreen
    // element does not change.
    element.addEventListener('webkitbeginfullscreen', handleBegin);
    element.addEventListener('webkitendfullscreen', handleEnd);
    return () => {
      stopListening();
      element.removeEventListener('webkitbeginfullscreen', handleBegin);
      element.removeEventListener('webkitendfullscreen', handleEnd);
    };
  }, [ref]);

  const enter = useStableCallback(() => {
    if (!ref.current) return;
    setIsFullscreen(true);
    // When the browser refuses, it fires no change event.
    requestFullscreen(ref.current)?.catch(() => setIsFullscreen(false));
  });

  const exit = useStableCallback(() => {
    exitFullscreen(ref.current);
    setIsFullscreen(false);
  });

  return HAS_ELEMENT_FULLSCREEN || PLATFORM_IS_IOS ? [isFullscreen, enter, exit] : [false];
}

function requestFullscreen(element: PrefixedElement): Promise<void> | undefined {
  if (element.requestFullscreen) return element.requestFullscreen();

  // The prefixed methods give no promise, so the caller's `?.catch` is skipped for them.
  if (element.webkitRequestFullscreen) element.webkitRequestFullscreen();
  else if (element.webkitEnterFullscreen) element.webkitEnterFullscreen();
  else element.mozRequestFullScreen?.();
  return undefined;
}

function exitFullscreen(element?: PrefixedElement) {
  const page = document as PrefixedDocument;
  // The promise rejects when nothing is fullscreen, for example after the user has already left
  // with Escape. The empty handler avoids an unhandled rejection.
  if (page.exitFullscreen) page.exitFullscreen().catch(() => {});
  else if (page.mozCancelFullScreen) page.mozCancelFullScreen();
  else if (page.webkitCancelFullScreen) page.webkitCancelFullScreen();
  else if (page.webkitExitFullscreen) page.webkitExitFullscreen();
  else element?.webkitExitFullscreen?.();
}

/** Whether the window of the app fills the screen, in the desktop host or in a browser. */
export function useAppFullscreen() {
  const [isFullscreen, setIsFullscreen] = useState(isDocumentFullscreen());

  useMountEffect(() => {
    const stopListening = listenToChanges(() => setIsFullscreen(isDocumentFullscreen()));
    const { desktopBridge } = window;
    // The host answers asynchronously, so its value replaces the one first read from the document.
    void desktopBridge?.isFullscreen().then(setIsFullscreen);
    const removeHostListener = desktopBridge?.on(DesktopHostEvent.FULLSCREEN_CHANGE, setIsFullscreen);

    return () => {
      stopListening();
      removeHostListener?.();
    };
  });

  return isFullscreen;
}
