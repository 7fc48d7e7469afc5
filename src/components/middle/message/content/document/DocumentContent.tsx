import Vexel from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import Document from '../../../../common/media/Document';
import type { ContentProps } from '../contentKind';
import { cancelUpload, selectTransferState, type TransferState } from '../transferState';
import './DocumentContent.scss';

const DocumentContent = ({
  message,
  list,
  isProtected,
  isInSelectMode,
  isSelected,
  meta,
  canAutoLoad,
  uploadProgress,
  isDownloading,
}: ContentProps & TransferState) => (
  <div className="content-file">
    <Document
      message={message}
      observeIntersection={list.observeIntersectionForLoading}
      canAutoLoad={canAutoLoad}
      uploadProgress={uploadProgress}
      isDownloading={isDownloading}
      isProtected={isProtected}
      // The others have their tick beside the bubble.
      isSelectable={isInSelectMode && Boolean(message.groupedId)}
      isSelected={isSelected}
      onCancelUpload={cancelUpload}
    />
    {meta}
  </div>
);

export default withGlobal<ContentProps>(selectTransferState)(DocumentContent);
