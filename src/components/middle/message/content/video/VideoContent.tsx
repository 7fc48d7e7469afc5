/*
 * Feeds the shared video player with the common media props, adding what only a video needs:
 * autoplay and the observer for playing.
 */
import Vexel from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import { selectCanAutoPlayMedia } from '../../../../../global/selectors';
import Video from '../../../../common/media/Video';
import type { ContentProps } from '../contentKind';
import { useMediaProps } from '../mediaProps';
import { selectTransferState, type TransferState } from '../transferState';

type StateProps = TransferState & { canAutoPlay?: boolean };

const VideoContent = (props: ContentProps & StateProps) => (
  <Video
    {...useMediaProps(props)}
    observeIntersectionForPlaying={props.list.observeIntersectionForPlaying}
    canAutoPlay={props.canAutoPlay}
  />
);

/**
 * Autoplay is selected separately, because the transfer state covers loading alone.
 */
export default withGlobal<ContentProps>(
  (global, props): StateProps => ({
    ...selectTransferState(global, props),
    canAutoPlay: selectCanAutoPlayMedia(global, props.message),
  }),
)(VideoContent);
