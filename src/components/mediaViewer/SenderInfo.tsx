/*
 * Shows the avatar and name of the sender, with the date of the message or, for a profile photo, a
 * label in its place.
 */
import Vexel, { memo, useTranslateFunction } from '../../framework';
import { getSenderTitle } from '../../global/helpers';
import { formatHumanDateWithTime } from '../../shared/formats/dateFormats';
import type { AppMessage, AppPeer } from '../../shared/types';
import Avatar from '../common/avatar/Avatar';
import { makePressable } from '../common/helpers/makePressable';
import { renderText } from '../common/helpers/renderText';
import './SenderInfo.scss';

type OwnProps = {
  /**
   * Without a sender nothing is rendered, not even the date.
   */
  sender?: AppPeer;
  /** Undefined for profile photos. */
  message?: AppMessage;
  /** The photo is the public one, for people who may not see the others. */
  isFallbackPhoto: boolean;
  /**
   * The whole block reacts to it, not just the name.
   */
  onClick: () => void;
};

/** The sender of the picture and the time. */
const SenderInfo = ({ sender, message, isFallbackPhoto, onClick }: OwnProps) => {
  const translate = useTranslateFunction();
  // This must stay below the hook, which has to run on every render.
  if (!sender) return undefined;

  const title = getSenderTitle(translate, sender);
  // The avatar is keyed by the sender's id, so another sender gets a new avatar element instead of
  // reusing the old one.
  return (
    <div className="SenderInfo" {...makePressable(onClick)}>
      <Avatar key={sender.id} size="medium" peer={sender} />
      <div className="meta">
        <div className="title" dir="auto">
          {title && renderText(title)}
        </div>
        <div className="date" dir="auto">
          {message
            ? formatHumanDateWithTime(translate, message.date * 1000, false)
            : translate(isFallbackPhoto ? 'lng_mediaview_profile_public_photo' : 'lng_mediaview_profile_photo')}
        </div>
      </div>
    </div>
  );
};

export default memo(SenderInfo);
