/*
 * Draws the still icon of a reaction in a square of the given size. A custom emoji is handed to
 * CustomEmojiView by its document id, while a built-in reaction is looked up in the available ones
 * and shown as an image.
 */
import Vexel, { memo, type ObserveFn, useMediaHashUrl } from '../../../framework';
import { isSameReaction } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppAvailableReaction, AppReaction } from '../../../shared/types';
import CustomEmojiView from '../customEmoji/CustomEmojiView';
import { blankUrl } from '../customEmoji/customEmojiRegistry';
import './ReactionStaticEmoji.scss';

type OwnProps = {
  reaction: AppReaction;
  availableReactions?: readonly AppAvailableReaction[];
  className?: string;
  /** In px. */
  size: number;
  /** Only needed for custom emoji, which are animated. */
  observeIntersection?: ObserveFn;
};

const ReactionStaticEmoji = ({ reaction, availableReactions, className, size, observeIntersection }: OwnProps) => {
  const { documentId } = reaction;
  const available = documentId
    ? undefined
    : availableReactions?.find((current) => isSameReaction(current.reaction, reaction));
  const iconId = available?.staticIcon?.id;
  // This hook runs for custom emoji too, though they have no icon id here, since hooks can't be
  // called conditionally.
  const url = useMediaHashUrl(iconId && `document${iconId}`);

  const fullClassName = joinClassNames('ReactionStaticEmoji', className);
  if (documentId) {
    return (
      <CustomEmojiView
        documentId={documentId}
        className={fullClassName}
        size={size}
        style={`--custom-emoji-size: ${size}px`}
        observeIntersectionForPlaying={observeIntersection}
      />
    );
  }
  // Until the URL of the icon is known, or if the reaction isn't found, a blank image keeps the
  // place and has the loading class.
  return (
    <img
      className={joinClassNames(fullClassName, !url && 'is-loading')}
      src={url ?? blankUrl}
      alt={available?.title ?? reaction.emoticon}
      style={`width: ${size}px; height: ${size}px`}
      draggable={false}
    />
  );
};

export default memo(ReactionStaticEmoji);
