/*
 * Draws a location on a static map with a pin, and opens the map dialog on a click. The map image
 * is requested when the element comes near the viewport. A live location also gets a circle for
 * its accuracy and, if it has an end, a countdown that a timer redraws every second. Whether it is
 * still live is worked out anew in each render, so the information below the map disappears once a
 * render finds it expired.
 */
import Vexel, {
  useIntersectionFlag,
  useMediaHashUrl,
  usePersistentRef,
  usePreviousWhileEmpty,
  useRepeatingTimer,
  useRerender,
  useTranslateFunction,
  type VexelNode,
} from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import { getStaticMapHash, isGeoLiveExpired } from '../../../../../global/helpers';
import { selectForwardedSender, selectSender } from '../../../../../global/selectors';
import { MAX_INT_32 } from '../../../../../shared/constants';
import { formatLiveLocationUpdated } from '../../../../../shared/formats/dateFormats';
import { formatShortTimer } from '../../../../../shared/formats/durationFormats';
import { serverNowSeconds } from '../../../../../shared/serverTime';
import type { AppMessage, AppPeer } from '../../../../../shared/types';
import { makePressable } from '../../../../common/helpers/makePressable';
import { renderText } from '../../../../common/helpers/renderText';
import Skeleton from '../../../../ui/placeholders/Skeleton';
import type { ContentProps } from '../contentKind';
import LocationPin from './LocationPin';
import { useShownPoint } from './useShownPoint';
import './Location.scss';

type StateProps = { peer?: AppPeer };

export const MAP_WIDTH = 400;
const MAP_HEIGHT = 300;
/**
 * Used for the image, the accuracy circle and the dialog. The circle fits the image only if both
 * use the same zoom.
 */
const MAP_ZOOM = 16;
/** Keeps the map sharp on screens with two device pixels per CSS pixel. */
const MAP_SCALE = 2;

const RING_RADIUS = 12;
/**
 * The circumference, about 75.4. As the dash length it makes one dash cover the whole ring.
 */
const RING_LENGTH = 2 * RING_RADIUS * Math.PI;

/** A location on a map: a point, a venue with its name, or the live position of a person. */
const Location = ({ message, list, meta, peer }: ContentProps & StateProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const translate = useTranslateFunction();
  const location = message.content.location!;
  const point = useShownPoint(location.geo);
  const isNear = useIntersectionFlag(ref, list.observeIntersectionForLoading);
  const mapHash = getStaticMapHash(point, MAP_WIDTH, MAP_HEIGHT, MAP_ZOOM, MAP_SCALE);
  // A moved point gives a new hash, and its image has to load first. The previous map stays until
  // then, so the skeleton shows only before the first image.
  const mapUrl = usePreviousWhileEmpty(useMediaHashUrl(mapHash, !isNear));

  const isExpired = isGeoLiveExpired(message);
  const secondsLeft = getSecondsLeft(message);
  // Runs while there are seconds left. It stops at 0 and never starts for locations without an
  // end, for which `secondsLeft` is undefined.
  useRepeatingTimer(useRerender(), secondsLeft ? 1000 : undefined, true);

  const isLive = location.type === 'geoLive' && !isExpired;
  // The radius of the circle in CSS pixels. At the equator one pixel covers about 2.39 meters, so
  // an accuracy of 100 meters gives about 42 and a circle 84px wide. `MAP_SCALE` plays no part, as
  // it changes the sharpness and not the shown size. A missing accuracy gives 0 and no circle.
  const accuracy = isLive ? (location.geo.accuracyRadius ?? 0) / getMetersPerPixel(point.lat, MAP_ZOOM) : 0;

  // Places the meta inside the block, after the subtitle. Callers must not render it a second
  // time.
  function renderInfo(title: VexelNode, subtitle: VexelNode, countdown?: VexelNode) {
    return (
      <div className="location-info ends-with-meta" dir="auto">
        {countdown}
        <div className="location-info-title">{title}</div>
        <span className="location-info-subtitle">{subtitle}</span>
        {meta}
      </div>
    );
  }

  // The meta appears in exactly one place: in the information block for venues and live locations,
  // or directly below the map for everything else. The ring of the countdown starts full at the
  // top and loses its beginning: with 225 of 900 seconds left, the offset is (0.25 - 1) * 75.4,
  // about -56.5, which leaves the last quarter visible.
  return (
    <div
      ref={ref}
      className="Location media-inner interactive"
      {...makePressable(() => getActions().openMapModal({ geoPoint: point, zoom: MAP_ZOOM }))}
    >
      <div className="map-wrapper">
        {mapUrl ? (
          <>
            <img className="full-media map" src={mapUrl} alt={translate('Location on a map')} draggable={false} />
            {accuracy > 0 && (
              <div className="location-accuracy" style={`width: ${2 * accuracy}px; height: ${2 * accuracy}px`} />
            )}
            <LocationPin location={location} peer={peer} isExpired={isExpired} />
          </>
        ) : (
          <Skeleton width={MAP_WIDTH} height={MAP_HEIGHT} forceAspectRatio />
        )}
      </div>
      {location.type === 'venue' && renderInfo(renderText(location.title), renderText(location.address))}
      {isLive &&
        renderInfo(
          translate('AttachLiveLocation'),
          formatLiveLocationUpdated(translate, serverNowSeconds(), message.editDate),
          secondsLeft && (
            <div className="geo-countdown">
              <span className="geo-countdown-text">{formatShortTimer(translate, secondsLeft * 1000)}</span>
              <svg width="32" height="32" viewBox="0 0 32 32" aria-hidden>
                <circle
                  className="geo-countdown-progress"
                  cx="16"
                  cy="16"
                  r={RING_RADIUS}
                  transform="rotate(-90 16 16)"
                  stroke-dasharray={RING_LENGTH}
                  stroke-dashoffset={(secondsLeft / location.period - 1) * RING_LENGTH}
                />
              </svg>
            </div>
          ),
        )}
      {location.type !== 'venue' && !isLive && meta}
    </div>
  );
};

/** Returns the time until a live location ends. Undefined for locations without an end. */
function getSecondsLeft({ date, content: { location } }: AppMessage) {
  // A period of `MAX_INT_32` or more stands for sharing without an end, so there is nothing to
  // count down.
  if (location?.type !== 'geoLive' || location.period >= MAX_INT_32) return undefined;
  // All three values are in seconds. Sent at 1000 with a period of 900, a location has 300 seconds
  // left at 1600; after 1900 the result stays at 0 instead of turning negative.
  return Math.max(0, date + location.period - serverNowSeconds());
}

function getMetersPerPixel(latitude: number, zoom: number) {
  // The latitude is in degrees and is converted for `Math.cos`. Each zoom step halves the result,
  // and at 60 degrees it is half of that at the equator.
  return (156543.03392 * Math.cos((latitude * Math.PI) / 180)) / 2 ** zoom;
}

/**
 * For a forwarded message the original sender is the person on the pin, not the one who forwarded
 * it.
 */
export default withGlobal<ContentProps>(
  (global, { message }): StateProps => ({
    peer: selectForwardedSender(global, message) ?? selectSender(global, message),
  }),
)(Location);
