/*
 * Replaces the emoji in a string with small images and passes any other node through unchanged,
 * with `loadedEmojiPaths` deciding how each image appears.
 */
import Vexel, { type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { handleEmojiError, handleEmojiLoad, loadedEmojiPaths, replaceEmoji } from '../../../text/emoji/emojiImages';

/** Replaces the emoji of a text by pictures on systems without emoji of their own. */
export function renderEmoji(text: VexelNode): VexelNode[] {
  if (typeof text !== 'string') return [text];
  return replaceEmoji(text, (emoji, path) => renderEmojiPicture(emoji, path, 'emoji emoji-small')).filter(Boolean);
}

export function renderEmojiPicture(emoji: string, path: string, className: string) {
  // A path that has loaded before gets neither the transition classes nor the handlers, so its
  // picture doesn't fade in again on a later render.
  const isLoaded = loadedEmojiPaths.has(path);
  return (
    <img
      src={path}
      className={joinClassNames(className, !isLoaded && 'opacity-transition slow shown')}
      alt={emoji}
      data-path={path}
      draggable={false}
      onLoad={isLoaded ? undefined : handleEmojiLoad}
      onError={isLoaded ? undefined : handleEmojiError}
    />
  );
}
