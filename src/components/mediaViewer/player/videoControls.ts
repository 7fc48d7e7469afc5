import { makeSignal, useGetterValue } from '../../../framework';

/** The viewer shows one video at a time, whose controls come and go with the gestures on its slide. */
export const [getAreControlsShown, setAreControlsShown] = makeSignal(false);
/** In seconds: a render for each move of the mouse would cost too much. */
const [getControlsUsedAt, setControlsUsedAt] = makeSignal(0);
/** Set while the picture is zoomed. */
export const [getAreControlsLocked, setAreControlsLocked] = makeSignal(false);
export const [getIsPictureInPicture, setIsPictureInPicture] = makeSignal(false);

/** In seconds. A render for each change would cost too much. */
export const [getCurrentTime, setCurrentTime] = makeSignal(0);
/** The data of the next moment has yet to come. */
export const [getIsWaiting, setIsWaiting] = makeSignal(false);

/** Whoever uses them has them for as long again. */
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
