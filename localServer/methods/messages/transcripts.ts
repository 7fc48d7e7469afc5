/*
 * Plays a speech recognizer with three fixed texts. The first request gets an empty, pending
 * answer, and a timer then sends the text to the user in growing pieces. The finished transcript's
 * id is kept on the server, which lets later requests have the whole text at once.
 */
import type { Messenger } from '../../messenger';
import { Api } from '../../schema';
import { isHeard } from '../../world/posting';
import type { MessageRow } from '../../world/types';
import { badRequest } from '../failure';

const PAUSE_MS = 900;

const SPOKEN = [
  'Hi, it is me. I am still at the harbor, and the ferry is late, so begin without me.',
  'Do you remember the song from last summer? I cannot get it out of my head. Listen.',
  'I have the keys, the map and the soup. What did I forget? Call me back when you hear this.',
];

/**
 * Returns the transcript of a recording. The first time, its parts follow in updates; after that it is there at once.
 */
export function transcribe(server: Messenger, userId: bigint, message: MessageRow): Api.messages.TranscribedAudio {
  if (!isHeard(message.media)) throw badRequest('MSG_VOICE_MISSING');
  // The remainder picks the same text for the same message each time. The split comes after a
  // comma, period or question mark and keeps the mark, so the first text gives five parts, from
  // "Hi," to "so begin without me."
  const words = SPOKEN[message.uid % SPOKEN.length].split(/(?<=[.,?]) /);
  const known = server.transcripts.get(message.uid);
  if (known) return new Api.messages.TranscribedAudio({ transcriptionId: known, text: words.join(' ') });

  const transcriptionId = server.world.randomLong();
  let count = 0;
  // Each update carries the text from the start, not just the new part. With five parts the last
  // one goes out after 5 * 900 = 4500 ms with `pending` false. The id is stored only then, so
  // `known` stands for a complete transcript.
  const goOn = () => {
    count++;
    const pending = count < words.length;
    const text = words.slice(0, count).join(' ');
    server.act((news) => news.tell(userId, new Api.UpdateTranscribedAudio({ transcriptionId, text, pending })));
    if (pending) server.options.surroundings.setTimer(goOn, PAUSE_MS);
    else server.transcripts.set(message.uid, transcriptionId);
  };
  server.options.surroundings.setTimer(goOn, PAUSE_MS);
  return new Api.messages.TranscribedAudio({ transcriptionId, text: '', pending: true });
}
