// Read once at load: page sizes stay the same for the whole life of the page,
// whatever happens to its window. No worker may import this file.
const IS_TALL_WINDOW = typeof window !== 'undefined' && window.innerHeight >= 900;

export const MESSAGE_LIST_SLICE = IS_TALL_WINDOW ? 60 : 40;
export const MESSAGE_LIST_VIEWPORT_LIMIT = MESSAGE_LIST_SLICE * 2;
export const CHAT_LIST_SLICE = IS_TALL_WINDOW ? 30 : 25;
