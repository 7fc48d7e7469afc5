/*
 * Adapts a message with a file to the shared `Document` component. Transfer state comes from
 * `selectTransferState`, viewing from `useMediaOpener`, and the time follows the file if `meta` is
 * set.
 */
import Vexel from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import Document from '../../../../common/media/Document';
import type { ContentProps } from '../contentKind';
import { cancelUpload, selectTransferState, type TransferState } from '../transferState';
import { useMediaOpener } from '../useMediaOpener';
import './DocumentContent.scss';

const DocumentContent = (props: ContentProps & TransferState) => {
  const { message, list, isInSelectMode, meta } = props;
  // The hook gets all props, so a new prop of this component reaches it as well.
  const openMedia = useMediaOpener(props);

  return (
    <div className="content-file">
      <Document
        message={message}
        observeIntersection={list.observeIntersectionForLoading}
        canAutoLoad={props.canAutoLoad}
        uploadProgress={props.uploadProgress}
        isDownloading={props.isDownloading}
        isProtected={props.isProtected}
        // A single message has its check mark beside the bubble.
        isSelectable={isInSelectMode && Boolean(message.groupedId)}
        isSelected={props.isSelected}
        onCancelUpload={cancelUpload}
        onMediaClick={openMedia}
      />
      {meta}
    </div>
  );
};

export default withGlobal<ContentProps>(selectTransferState)(DocumentContent);
