/*
 * Tells how the bubble frames a location: as media with the meta inside, and with a caption for
 * venues and for live locations that haven't expired.
 */
import { isGeoLiveExpired } from '../../../../../global/helpers';
import type { AppMessage } from '../../../../../shared/types';
import type { BubbleShape } from '../contentKind';

export function getLocationShape(message: AppMessage): BubbleShape {
  const { type } = message.content.location!;
  return {
    isMedia: true,
    hasMetaInside: true,
    hasCaption: type === 'venue' || (type === 'geoLive' && !isGeoLiveExpired(message)),
    hasNoAppendix: 'unless-forwarded',
  };
}
