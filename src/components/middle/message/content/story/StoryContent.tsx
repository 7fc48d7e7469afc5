/*
 * Passes the ids of the story in a message on to the shared story component, which does the rest.
 */
import Vexel from '../../../../../framework';
import MessageStory from '../../../../common/story/MessageStory';
import type { ContentProps } from '../contentKind';

export const STORY_WIDTH = 240;

/** A forwarded story. */
const StoryContent = ({ message, isProtected }: ContentProps) => {
  // The message must have `storyData`.
  const { peerId, id } = message.content.storyData!;
  return <MessageStory peerId={peerId} storyId={id} isProtected={isProtected} />;
};

export default StoryContent;
