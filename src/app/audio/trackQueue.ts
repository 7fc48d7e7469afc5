import { getMessageKey, getMessageMediaDuration, parseMessageKey } from '../../global/helpers';
import { LONG_AUDIO_MIN_DURATION } from '../../shared/constants';
import { AudioOrigin } from '../../shared/enums';
import type { AppMessage } from '../../shared/types';

/** Voice messages and round videos follow each other, and so does music. */
export type TrackType = 'audio' | 'voice';

/** Without the numeric order 99 would come after 100, and what was sent together would play in a jumble. */
const { compare: compareKeys } = new Intl.Collator('en', { numeric: true });

/** Names the sound of a message wherever that is shown. */
export function makeTrackId(message: AppMessage) {
  return `${getMessageKey(message)}-${message.date}`;
}

export function parseTrackId(trackId: string) {
  return { ...parseMessageKey(trackId)!, date: Number(trackId.slice(trackId.lastIndexOf('-') + 1)) };
}

export function getTrackType({ content }: AppMessage): TrackType {
  return content.audio ? 'audio' : 'voice';
}

/** Speech can be listened to faster; nobody wants that of a song. */
export function hasPlaybackRates(message: AppMessage) {
  return getTrackType(message) === 'voice' || (getMessageMediaDuration(message) ?? 0) > LONG_AUDIO_MIN_DURATION;
}

/** Newest first. */
export function addToQueue(queue: string[], trackId: string) {
  if (queue.includes(trackId)) return queue;
  return [...queue, trackId].sort((a, b) => parseTrackId(b).date - parseTrackId(a).date || compareKeys(b, a));
}

export function keepChats(queue: string[], chatIds: (string | undefined)[]) {
  return queue.filter((trackId) => chatIds.includes(parseTrackId(trackId).chatId));
}

/** What plays after a track, or before it. A chat goes on with newer messages, lists of found ones with older. */
export function findNeighbour(
  queue: string[],
  trackId: string,
  direction: 'next' | 'previous',
  origin = AudioOrigin.Inline,
): string | undefined {
  const tracks = origin === AudioOrigin.Search ? queue : keepChats(queue, [parseTrackId(trackId).chatId]);
  const index = tracks.indexOf(trackId);
  const isOlder = (direction === 'next') === (origin !== AudioOrigin.Inline);
  return index < 0 ? undefined : tracks[index + (isOlder ? 1 : -1)];
}
