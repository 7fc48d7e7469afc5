/**
 * Lists the avatar picture types in the form that a file input's accept attribute takes.
 */
export const AVATAR_FILE_TYPES = 'image/png, image/jpeg';
