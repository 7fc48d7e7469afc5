import Vexel, { memo, type VexelNode } from '../../framework';
import './MediaViewerFooter.scss';

type OwnProps = {
  text: VexelNode;
  isForVideo: boolean;
  isProtected?: boolean;
  isForceMobileVersion?: boolean;
  onClick: () => void;
};

/** The caption below the picture. */
const MediaViewerFooter = ({ text, onClick }: OwnProps) => (
  // biome-ignore lint/a11y: the message can be reached from the sender's name
  <div className="MediaViewerFooter" onClick={onClick}>
    <p className="media-text" dir="auto">
      {text}
    </p>
  </div>
);

export default memo(MediaViewerFooter);
