/** Browsers on phones can't share the screen. */
export const CAN_SHARE_SCREEN = Boolean(navigator.mediaDevices && 'getDisplayMedia' in navigator.mediaDevices);
