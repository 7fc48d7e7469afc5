import { getMessageKey, getMessageMediaDuration, parseMessageKey } from '../../global/helpers';
import { LONG_AUDIO_MIN_DURATION } from '../../shared/constants';
import { AudioOrigin } from '../../shared/enums';
import type { AppMessage } from '../../shared/types';

/** Voice messages and round videos share a queue, and music has its own. */
export type TrackType = 'audio' | 'voice';

/** With the numeric order, 99 comes before 100. */
const { compare: compareKeys } = new Intl.Collator('en', { numeric: true });

/** Returns an id for the audio track of a message, which is the same in all views. */
export function makeTrackId(message: AppMessage) {
  return `${getMessageKey(message)}-${message.date}`;
}

export function parseTrackId(trackId: string) {
  return { ...parseMessageKey(trackId)!, date: Number(trackId.slice(trackId.lastIndexOf('-') + 1)) };
}

export function getTrackType({ content }: AppMessage): TrackType {
  return content.audio ? 'audio' : 'voice';
}

/** The speed can be changed for speech, but not for songs. Long audio files count as speech. */
export function hasPlaybackRates(message: AppMessage) {
  return getTrackType(message) === 'voice' || (getMessageMediaDuration(message) ?? 0) > LONG_AUDIO_MIN_DURATION;
}

/** Returns the queue with the track in its place. The newest track comes first. */
export function addToQueue(queue: string[], trackId: string) {
  if (queue.includes(trackId)) return queue;
  return [...queue, trackId].sort((a, b) => parseTrackId(b).date - parseTrackId(a).date || compareKeys(b, a));
}

export function keepChats(queue: string[], chatIds: (string | undefined)[]) {
  return queue.filter((trackId) => chatIds.includes(parseTrackId(trackId).chatId));
}

/** Returns the next or previous track. In a chat, the next one is newer, in lists of search results older. */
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
