/** Phones have no such thing. */
export const CAN_SHARE_SCREEN = Boolean(navigator.mediaDevices && 'getDisplayMedia' in navigator.mediaDevices);
