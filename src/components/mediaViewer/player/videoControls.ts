import { makeSignal, useGetterValue } from '../../../framework';

/**
 * These signals are shared, because the viewer shows one video at
 * a time, and gestures on its slide show and hide the controls.
 */
export const [getAreControlsShown, setAreControlsShown] = makeSignal(false);
/** The time of the last use in full seconds, so that not every mouse move causes a render. */
const [getControlsUsedAt, setControlsUsedAt] = makeSignal(0);
/** True while the picture is zoomed. Then the controls are hidden. */
export const [getAreControlsLocked, setAreControlsLocked] = makeSignal(false);
export const [getIsPictureInPicture, setIsPictureInPicture] = makeSignal(false);

/** The position of the video in seconds. It is a signal, because a render for each change would cost too much. */
export const [getCurrentTime, setCurrentTime] = makeSignal(0);
/** True while the video waits for data. */
export const [getIsWaiting, setIsWaiting] = makeSignal(false);

/** Shows the controls, and restarts the time after which they disappear. */
export function showControls() {
  setAreControlsShown(true);
  setControlsUsedAt(Math.floor(Date.now() / 1000));
}

export function useControlsUsedAt() {
  return useGetterValue(getControlsUsedAt, [getControlsUsedAt]);
}

export function useAreControlsVisible() {
  return useGetterValue(
    () => getAreControlsShown() && !getAreControlsLocked(),
    [getAreControlsShown, getAreControlsLocked],
  );
}
