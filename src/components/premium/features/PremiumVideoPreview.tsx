/*
 * Shows a looping, muted video of one feature inside a phone frame, with its title and description
 * below. Loading and playing are separate: a page that is near gets the URL of its video, but only
 * the active page may play it. Until then a canvas with the blurred thumbnail fills the screen of
 * the phone.
 */
import { useBlurredCanvas } from '../../../app/hooks/useBlurredCanvas';
import frameUrl from '../../../assets/pictures/premium/DeviceFrame.svg';
import Vexel, { memo, useBooleanState, useMediaHashUrl, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { AppDocument } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import OptimizedVideo from '../../ui/OptimizedVideo';
import { getFeatureLook, type PremiumFeature } from '../premiumFeatures';
import './PremiumVideoPreview.scss';

type OwnProps = {
  feature: PremiumFeature;
  video: AppDocument;
  index: number;
  /**
   * Only this page plays its video; a neighbour may have loaded its own already.
   */
  isActive: boolean;
  /** The page is the current one or next to it, so its video loads. */
  isNear: boolean;
};

/** In the videos of these features, the action is in the lower half of the screen. */
const DOWN_FEATURES = new Set<PremiumFeature>([
  'faster_download',
  'voice_to_text',
  'advanced_chat_management',
  'infinite_reactions',
  'profile_badge',
  'animated_userpics',
  'emoji_status',
  'translations',
]);

/**
 * This becomes the DOM id of the device element. Being exported, it lets other code find the
 * element from the index alone, so each index may be used by only one page at a time.
 */
export const getPreviewVideoId = (index: number) => `premium_feature_preview_video_${index}`;

/** Shows a video of a feature in the frame of a phone. */
const PremiumVideoPreview = ({ feature, video, index, isActive, isNear }: OwnProps) => {
  const translate = useTranslateFunction();
  const [isReady, markReady] = useBooleanState();
  // The second argument holds the request back while the page is not near. Without a URL the video
  // element is not rendered at all.
  const videoUrl = useMediaHashUrl(`document${video.id}`, !isNear);
  const thumbRef = useBlurredCanvas(video.thumbnail?.dataUri);
  // Both texts are language keys, which are translated below before their line breaks are
  // rendered.
  const { title, description } = getFeatureLook(feature);

  return (
    <div className="PremiumVideoPreview">
      <div className="stage">
        <div id={getPreviewVideoId(index)} className={joinClassNames('device', DOWN_FEATURES.has(feature) && 'down')}>
          <div className="screen">
            <canvas ref={thumbRef} />
            {videoUrl && (
              <OptimizedVideo
                canPlay={isActive}
                className={isReady ? 'ready' : undefined}
                src={videoUrl}
                muted
                loop
                playsInline
                disablePictureInPicture
                onReady={markReady}
              />
            )}
          </div>
          <img src={frameUrl} alt="" draggable={false} />
        </div>
      </div>
      <h3>{renderText(translate(title), ['br'])}</h3>
      <p>{renderText(translate(description), ['br'])}</p>
    </div>
  );
};

export default memo(PremiumVideoPreview);
