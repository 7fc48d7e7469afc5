/*
 * Plays sounds in a real browser to check how message rows, the shared player and the global
 * actions work together. Each test answers the media download with a generated sound or with
 * noise, renders rows through one helper, and then reads the state of playback from the labels and
 * classes of the buttons. The last group of tests only measures the layout with extreme contents.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage } from '../../../../test/makers';
import { pageUpdated, renderInPage, resizePage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import { silenceMessages } from '../../../app/audio';
import { fetchMedia, getMediaFromMemory } from '../../../app/media';
import Vexel, { configureFramework } from '../../../framework';
import { getActions, setGlobal } from '../../../global';
import '../../../actions/messages';
import '../../../actions/ui/audioPlayer';
import { AudioOrigin } from '../../../shared/enums';
import type { AppMessage, AppMessageContent } from '../../../shared/types';
import SilentPlayer from '../../main/audioPlayer/SilentPlayer';
import Audio from './Audio';
import '../../../styles/index.scss';

// The media hooks get their loading functions from this configuration, so it has to be done before
// the first render.
configureFramework({ getMediaFromMemory, fetchMedia });

const CHAT = makeChat();
const SONG = { id: '1', fileName: 'a.mp3', size: 1, mimeType: 'audio/mpeg', duration: 60 };
/**
 * Keeps growing across the tests, so a message never has the id of one from an earlier test.
 */
let lastId = 0;

/** Creates a silent sound with a length of one minute. */
function makeSound() {
  // One mono sample of 8 bits takes one byte, so the rate is also the number of bytes per second:
  // one minute is 60 * 8000 = 480000 bytes.
  const rate = 8000;
  // A WAV header of 44 bytes precedes the samples. Its numbers are little-endian, hence the "true"
  // in the calls below.
  const header = new DataView(new ArrayBuffer(44));
  const write = (position: number, text: string) => {
    for (const [index, char] of Array.from(text).entries()) header.setUint8(position + index, char.charCodeAt(0));
  };
  write(0, 'RIFF');
  write(8, 'WAVEfmt ');
  write(36, 'data');
  // The size in this field leaves out the first 8 bytes of the file, so it is the remaining 36
  // bytes of the header plus the samples: 480036.
  header.setUint32(4, 36 + 60 * rate, true);
  header.setUint32(16, 16, true);
  header.setUint16(20, 1, true);
  header.setUint16(22, 1, true);
  header.setUint32(24, rate, true);
  header.setUint32(28, rate, true);
  header.setUint16(32, 1, true);
  header.setUint16(34, 8, true);
  header.setUint32(40, 60 * rate, true);
  // Samples of 8 bits are unsigned, so silence is the middle value 128 and not 0.
  return new Blob([header, new Uint8Array(60 * rate).fill(128)], { type: 'audio/wav' });
}

beforeAll(() => setUpTexts(false));

/**
 * Puts one message for each content into the global state and renders their rows in the same
 * order. The player is rendered next to them, and a press on a row opens it through the real
 * action.
 */
async function show(...contents: AppMessageContent[]) {
  const messages = contents.map((content) => makeMessage({ id: ++lastId, chatId: CHAT.id, content }));
  setGlobal(makeGlobal({ chats: [CHAT], messages: makeHistory(CHAT.id, messages) }));
  const play = (messageId: number, chatId: string) => getActions().openAudioPlayer({ messageId, chatId });
  const page = renderInPage(
    <div style="width: 240px">
      {messages.map((message: AppMessage) => (
        <Audio key={message.id} message={message} origin={AudioOrigin.Inline} theme="light" canDownload onPlay={play} />
      ))}
      <SilentPlayer />
    </div>,
  );
  await pageUpdated();
  return page;
}

/**
 * The labels come in the order of the rows, so one comparison checks all of the rows at once.
 */
const getLabels = (page: HTMLElement) =>
  Array.from(page.querySelectorAll('.toggle-play'), (button) => button.getAttribute('aria-label'));

// Tests can replace this answer with their own before they render.
beforeEach(() => answerCalls({ downloadMedia: () => Promise.resolve({ dataBlob: makeSound() }) as never }));

test('only one sound plays at a time, and music is loaded when it is played', async () => {
  const page = await show({ audio: SONG }, { audio: { ...SONG, id: '2' } });
  // Rendering alone must not request any music.
  expect(getCalls('downloadMedia')).toEqual([]);

  const [first, second] = page.querySelectorAll('.toggle-play');
  await userEvent.click(first);
  await vi.waitFor(() => expect(getLabels(page)).toEqual(['Pause audio', 'Play audio']));
  // The slider shows that playback is under way; the label alone could change earlier.
  await vi.waitFor(() => expect(page.querySelector('[role=slider]')).not.toBeNull());
  await userEvent.click(second);
  await vi.waitFor(() => expect(getLabels(page)).toEqual(['Play audio', 'Pause audio']));
  // The first sound starts from the beginning the next time, so it has no slider.
  await vi.waitFor(() => expect(page.querySelectorAll('[role=slider]')).toHaveLength(1));
});

test('recording a voice message pauses a sound, which can continue from there', async () => {
  const page = await show({ audio: SONG });
  const button = page.querySelector('.toggle-play')!;
  await userEvent.click(button);
  await vi.waitFor(() => expect(getLabels(page)).toEqual(['Pause audio']));
  await vi.waitFor(() => expect(page.querySelector('[role=slider]')).not.toBeNull());

  // Has the same effect on playback as the start of a recording, without needing a microphone.
  silenceMessages();
  await vi.waitFor(() => expect(getLabels(page)).toEqual(['Play audio']));
  // The player still has the sound open, so this press resumes it.
  await userEvent.click(button);
  await vi.waitFor(() => expect(getLabels(page)).toEqual(['Pause audio']));
});

test('a sound that can not be played returns to the play button', async () => {
  // The blob arrives like any other download but holds no sound, so the failure happens in the
  // browser's media element.
  answerCalls({ downloadMedia: () => Promise.resolve({ dataBlob: new Blob(['noise']) }) as never });
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause');
  const page = await show({ audio: SONG });
  // Drops calls made while rendering, so that only a pause after the click counts.
  pause.mockClear();
  await userEvent.click(page.querySelector('.toggle-play')!);
  await vi.waitFor(() => expect(pause).toHaveBeenCalled());
  // The class is checked because the label also reads "Play audio" while a sound is loading. The
  // "play" class needs a row that is neither loading, uploading nor playing.
  await vi.waitFor(() => expect(page.querySelector('.toggle-play.play')).not.toBeNull());
});

// Each case takes one value to its limit: lengths of zero and one minute, a tiny waveform, names
// of 999 letters without a place to break, and a song with empty fields.
test.each<[string, AppMessageContent]>([
  ['a voice message of no length', { voice: { id: '1', duration: 0 } }],
  ['a voice message longer than its bubble is wide', { voice: { id: '1', duration: 60 } }],
  ['a waveform of one byte', { voice: { id: '1', duration: 3, waveform: [255] } }],
  ['endless names', { audio: { ...SONG, title: 'A'.repeat(999), performer: 'B'.repeat(999) } }],
  ['a song without anything', { audio: { ...SONG, fileName: '', size: 0, duration: 0, mimeType: '' } }],
])('%s fits into the bubble', async (_, content) => {
  await resizePage(1000, 700);
  const page = await show(content);
  // The scroll width includes content that sticks out, so it exceeds the wrapper's 240 px if
  // anything overflows.
  const row = page.querySelector('.Audio')!;
  expect(row.scrollWidth).toBeLessThanOrEqual(240);
});
