import Vexel, { memo, useTranslateFunction } from '../../framework';
import type { AppMessage, AppPeer, AppPhoto } from '../../shared/types';
import Button from '../ui/Button';
import Icon from '../ui/Icon';

type OwnProps = {
  /** The whole file. Nothing until it is there. */
  mediaData?: string;
  isVideo: boolean;
  message?: AppMessage;
  avatarPhoto?: AppPhoto;
  avatarOwner?: AppPeer;
  canUpdateMedia: boolean;
  fileName?: string;
  selectMedia: (mediaId: number) => void;
  /** Only what may be reported has it. */
  onReport?: () => void;
  /** Leaves what is about to be deleted. */
  onBeforeDelete: () => void;
  onForward: () => void;
  onCloseMediaViewer: () => void;
};

const MediaViewerActions = ({ onCloseMediaViewer }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="MediaViewerActions">
      <Button
        round
        size="smaller"
        color="translucent-white"
        ariaLabel={translate('Close')}
        onClick={onCloseMediaViewer}
      >
        <Icon name="close" />
      </Button>
    </div>
  );
};

export default memo(MediaViewerActions);
