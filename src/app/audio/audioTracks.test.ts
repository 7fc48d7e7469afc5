/*
 * Runs the audio track code against a fake player, with the browser taken for Safari. The first
 * three tests start a voice message through `playSound` and then emit media events by hand,
 * checking position and muting after them. The last one only registers tracks and reads their
 * place in a topic. Records, queues and the current track outlive a test, so message ids must
 * differ between tests.
 */
import { expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../test/makers';
import { setGlobal } from '../../global';
import { applyPlayerSettings, registerAudioTrack } from './audioTracks';

vi.mock('../../framework', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  BROWSER_IS_SAFARI: true,
}));

class Player extends EventTarget {
  dataset = {};
  src = '';
  paused = true;
  muted = false;
  currentTime = 0;
  duration = 60;
  /**
   * The loaded end against the duration of 60 decides the case: 10 or 20 leaves the track partly
   * loaded, 60 means it is complete.
   */
  buffered = { length: 1, end: () => this.loadedSeconds };
  /**
   * The next test's `play` unloads the player of the previous one, which calls these three.
   */
  pause() {}
  removeAttribute() {}
  load() {}

  constructor(private loadedSeconds: number) {
    super();
  }

  async play() {
    this.paused = false;
    this.emit('play');
  }

  emit(type: string) {
    this.dispatchEvent(new Event(type));
    // Another part of the page may apply the volume and speed at any time.
    applyPlayerSettings();
  }
}

function playSound(loadedSeconds: number) {
  const player = new Player(loadedSeconds);
  // An arrow function can't be called with `new`. The returned object takes the place of the new
  // instance.
  vi.stubGlobal('Audio', function Audio() {
    return player;
  });
  setGlobal(makeGlobal());
  const message = makeMessage({ id: loadedSeconds, content: { voice: { id: '1', duration: 60 } } });
  registerAudioTrack(message, () => {}).play('./progressive/1');
  player.emit('progress');
  return player;
}

test('for Safari, the track is silently moved to its end and back before it plays', () => {
  const player = playSound(10);
  expect(player).toMatchObject({ currentTime: 59, muted: true });
  player.emit('progress');
  expect(player).toMatchObject({ currentTime: 0, muted: true });
  player.emit('seeked');
  expect(player).toMatchObject({ currentTime: 0, muted: false });
});

test('seeking during the Safari patch keeps the new position', () => {
  // The patch has moved the track to 59 here. Only an untouched position goes back to 0.
  const player = playSound(20);
  player.currentTime = 30;
  player.emit('progress');
  player.emit('seeked');
  expect(player).toMatchObject({ currentTime: 30, muted: false });
});

test("a track that isn't streamed plays at once", () => {
  expect(playSound(60)).toMatchObject({ currentTime: 0, muted: false });
});

test('a topic ends with its own last track', () => {
  vi.stubGlobal('Audio', function Audio() {
    return new Player(60);
  });
  const chat = makeChat({ isForum: true });
  const [first, last, other] = [3, 3, 4].map((topicId, index) =>
    makeMessage({
      id: 100 + index,
      chatId: chat.id,
      content: { voice: { id: '1', duration: 60 } },
      replyInfo: { type: 'message', replyToMsgId: topicId, isForumTopic: true },
    }),
  );
  const tab = makeTab();
  const audioPlayer = { ...tab.audioPlayer, chatId: chat.id, threadId: 3 };
  setGlobal(
    makeGlobal({
      chats: [chat],
      messages: makeHistory(chat.id, [first, last, other]),
      byTabId: { [tab.id]: { ...tab, audioPlayer } },
    }),
  );
  const tracks = [first, last, other].map((message) => registerAudioTrack(message, () => {}));
  // Read after all three are registered, as the first would otherwise have no successor yet. The
  // third is in topic 4, so the queue filtered for topic 3 leaves it out.
  expect(tracks.map(({ isLast }) => isLast)).toEqual([false, true, true]);
});
