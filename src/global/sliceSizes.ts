// Evaluated once when the page loads, so that page sizes stay the same if the
// window is resized. Workers must not import this file, since they have no window.
const IS_TALL_WINDOW = typeof window !== 'undefined' && window.innerHeight >= 900;

export const MESSAGE_LIST_SLICE = IS_TALL_WINDOW ? 60 : 40;
export const MESSAGE_LIST_VIEWPORT_LIMIT = MESSAGE_LIST_SLICE * 2;
export const CHAT_LIST_SLICE = IS_TALL_WINDOW ? 30 : 25;
