import Vexel from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import {
  selectCanAutoLoadMedia,
  selectCanAutoPlayMedia,
  selectIsDownloading,
  selectSender,
} from '../../../../../global/selectors';
import WebPage from '../../../../common/embedded/WebPage';
import type { ContentProps } from '../contentKind';

type StateProps = {
  canAutoLoad?: boolean;
  canAutoPlay?: boolean;
  isDownloading: boolean;
  backgroundEmojiId?: string;
};

const WebPageContent = ({
  message,
  list,
  isForwarded,
  isProtected,
  canAutoLoad,
  canAutoPlay,
  isDownloading,
  backgroundEmojiId,
}: ContentProps & StateProps) => (
  <WebPage
    message={message}
    observeIntersection={list.observeIntersectionForLoading}
    noAvatars={list.noAvatars}
    theme={list.theme}
    canAutoLoad={canAutoLoad}
    canAutoPlay={canAutoPlay}
    isDownloading={isDownloading}
    asForwarded={isForwarded}
    isProtected={isProtected}
    backgroundEmojiId={backgroundEmojiId}
  />
);

export default withGlobal<ContentProps>(
  (global, { message }): StateProps => ({
    canAutoLoad: selectCanAutoLoadMedia(global, message),
    canAutoPlay: selectCanAutoPlayMedia(global, message),
    isDownloading: selectIsDownloading(global, message),
    backgroundEmojiId: selectSender(global, message)?.color?.backgroundEmojiId,
  }),
)(WebPageContent);
