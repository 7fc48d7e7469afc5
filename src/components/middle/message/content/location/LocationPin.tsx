/*
 * Draws the marker of a location in one of three forms. A live location gets the avatar in a round
 * pin, a venue whose type has an icon gets that icon in the same round pin, and anything else gets
 * a plain picture. The live case returns first, so the code after it only deals with the other
 * types.
 */
import pinUrl from '../../../../../assets/pictures/map-pin.svg';
import Vexel, { type VexelNode } from '../../../../../framework';
import { joinClassNames } from '../../../../../shared/classNames';
import type { AppLocation, AppPeer } from '../../../../../shared/types';
import Avatar from '../../../../common/avatar/Avatar';
import Icon from '../../../../ui/Icon';
import { getVenueColor, getVenueIcon } from './venues';

type OwnProps = {
  location: AppLocation;
  /** The person who shares their location. */
  peer?: AppPeer;
  isExpired: boolean;
};

/** A pin whose tip is in the middle of the map. */
const LocationPin = ({ location, peer, isExpired }: OwnProps) => {
  const className = joinClassNames('pin', location.type, isExpired && 'expired');

  if (location.type === 'geoLive') {
    // The heading is compared with undefined below because 0 degrees is a valid direction, which a
    // check for truthiness would drop.
    const { heading } = location;
    return (
      <div className={className}>
        {heading !== undefined && <div className="direction" style={`--direction: ${heading}deg`} />}
        {renderRoundPin(<Avatar className="location-avatar" peer={peer} size="medium" />)}
      </div>
    );
  }

  // Other types give false and a venue type without an icon gives undefined, so one check sends
  // both to the picture. For example, "food/cafe" gives "eats", but "home" has no icon.
  const icon = location.type === 'venue' && getVenueIcon(location.venueType);
  if (!icon) return <img className={className} src={pinUrl} alt="" draggable={false} />;
  return (
    <div className={className} style={`--pin-color: ${getVenueColor(location.venueType)}`}>
      {renderRoundPin(<Icon name={icon} className="venue-icon" />)}
    </div>
  );
};

function renderRoundPin(content: VexelNode) {
  return (
    <>
      <svg className="round-pin" width="64" height="64" viewBox="0 0 64 64" aria-hidden>
        <path d="M26 54 32 62 38 54Z" />
        <circle cx="32" cy="32" r="24.5" />
      </svg>
      {content}
    </>
  );
}

export default LocationPin;
