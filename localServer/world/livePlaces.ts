/*
 * Keeps live locations moving with a chain of timers, one step per timer. followLivePlaces starts
 * a chain for a message, and goOn renews it after each step until the period has run out or the
 * message is gone. The map livePlaces holds true while a chain runs and false while it rests
 * because nobody in the audience is connected.
 */
import type { Messenger } from '../messenger';
import { Api } from '../schema';
import type { MessageRow, PeerKey } from './types';

const STEP_MS = 10_000;
const STEP_DEGREES = 0.0005;
const TURN = 20;

/** Moves the live locations of a chat for as long as one of its members is connected. */
export function followLivePlaces(server: Messenger, peer: PeerKey): void {
  for (const message of server.livePlaces.keys()) {
    if (message.to !== peer || server.livePlaces.get(message)) continue;
    // This is set before the timer starts, so that a second call skips the message and doesn't
    // begin another chain beside the first.
    server.livePlaces.set(message, true);
    goOn(server, message);
  }
}

export function isLivePlace({ media }: MessageRow): boolean {
  return media instanceof Api.MessageMediaGeoLive;
}

function goOn(server: Messenger, message: MessageRow): void {
  const { world, options, livePlaces } = server;
  options.surroundings.setTimer(() => {
    const next = nextPlace(message.media);
    const isUnderWay = next && message.date + next.period > world.now() && world.messages.has(message.uid);
    if (!isUnderWay) {
      livePlaces.delete(message);
      return;
    }
    if (!world.audience(message.to, message.senderId).some((userId) => server.devices.sessionsOf(userId).length)) {
      livePlaces.set(message, false);
      return;
    }
    message.media = next;
    world.messages.changed(message.uid);
    server.act((news) => news.message(message, 'edit'));
    goOn(server, message);
  }, STEP_MS);
}

/** Each location moves in a large circle. */
function nextPlace(media: Api.TypeMessageMedia | undefined): Api.MessageMediaGeoLive | undefined {
  if (!(media instanceof Api.MessageMediaGeoLive) || !(media.geo instanceof Api.GeoPoint)) return undefined;
  const { geo, heading = 0, period } = media;
  const angle = (heading * Math.PI) / 180;
  const lat = geo.lat + STEP_DEGREES * Math.cos(angle);
  // A degree of longitude shrinks towards the poles, to half its length at 60° latitude, so the
  // doubled step gives a round path there. With a turn of 20 degrees, 18 steps or three minutes
  // close the circle.
  const long = geo.long + 2 * STEP_DEGREES * Math.sin(angle);
  return new Api.MessageMediaGeoLive({
    geo: new Api.GeoPoint({ lat, long, accessHash: geo.accessHash }),
    heading: (heading + TURN) % 360,
    period,
  });
}
