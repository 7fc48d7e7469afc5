/*
 * Connects a link preview with the global state and the media viewer. The selector adds
 * permissions for loading and playing, the download state and details of the story and the sender,
 * and the component passes them on together with the settings of the list.
 */
import Vexel from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import {
  selectCanAutoLoadMedia,
  selectCanAutoPlayMedia,
  selectIsDownloading,
  selectPeerStory,
  selectSender,
} from '../../../../../global/selectors';
import WebPage from '../../../../common/embedded/WebPage';
import type { ContentProps } from '../contentKind';
import { useMediaOpener } from '../useMediaOpener';

type StateProps = {
  canAutoLoad?: boolean;
  canAutoPlay?: boolean;
  isDownloading: boolean;
  isStoryGone: boolean;
  backgroundEmojiId?: string;
};

const WebPageContent = (props: ContentProps & StateProps) => {
  const { message, list } = props;
  // Its argument is optional: called without an id, it opens the media of this message.
  const openMedia = useMediaOpener(props);

  return (
    <WebPage
      message={message}
      observeIntersection={list.observeIntersectionForLoading}
      noAvatars={list.noAvatars}
      theme={list.theme}
      canAutoLoad={props.canAutoLoad}
      canAutoPlay={props.canAutoPlay}
      isDownloading={props.isDownloading}
      asForwarded={props.isForwarded}
      isProtected={props.isProtected}
      isStoryGone={props.isStoryGone}
      backgroundEmojiId={props.backgroundEmojiId}
      onMediaClick={openMedia}
    />
  );
};

export default withGlobal<ContentProps>((global, { message }): StateProps => {
  // The message must have a `webPage`, though the preview needn't contain a story.
  const { story } = message.content.webPage!;
  // A story that isn't in the global state doesn't count as gone. Only one that is known to be
  // deleted does.
  return {
    isStoryGone: Boolean(story && selectPeerStory(global, story.peerId, story.id)?.isDeleted),
    canAutoLoad: selectCanAutoLoadMedia(global, message),
    canAutoPlay: selectCanAutoPlayMedia(global, message),
    isDownloading: selectIsDownloading(global, message),
    backgroundEmojiId: selectSender(global, message)?.color?.backgroundEmojiId,
  };
})(WebPageContent);
