/*
 * Checks what the player carries over from one track to the next, and where the speed comes from
 * if the window has none. Importing `./audioPlayer` registers the handlers that the tests call.
 */
import { beforeEach, expect, test } from 'vitest';
import { makeGlobal, makeTab } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import { AudioOrigin } from '../../shared/enums';
import './audioPlayer';

const SOUND = { chatId: '1', messageId: 5 };
const actions = getActions();
const getPlayer = () => selectTabRecord(getGlobal()).audioPlayer;

beforeEach(() => setGlobal(makeGlobal()));

test('the next track keeps the volume and speed', () => {
  // Zero is a wanted volume, and a fallback that tests for truthiness would lose it.
  actions.openAudioPlayer({ ...SOUND, origin: AudioOrigin.Search, volume: 0 });
  actions.setAudioPlayerPlaybackRate({ playbackRate: 1.8, isPlaybackRateActive: true });
  actions.setAudioPlayerMuted({ isMuted: true });
  actions.closeAudioPlayer();
  expect(getPlayer()).toMatchObject({ messageId: undefined, origin: undefined });

  // Opening with `isMuted: false` doesn't lift the mute that was set before, but changing the
  // volume below does.
  actions.openAudioPlayer({ ...SOUND, isMuted: false });
  const kept = { volume: 0, playbackRate: 1.8, isPlaybackRateActive: true, isMuted: true };
  expect(getPlayer()).toMatchObject({ ...SOUND, ...kept });

  actions.setAudioPlayerVolume({ volume: 0.5 });
  expect(getPlayer()).toMatchObject({ volume: 0.5, isMuted: false });
});

test('a window without its own speed uses the last one of all windows', () => {
  const tab = makeTab();
  // A speed of 0 and an undefined flag both count as not set, so the values of all windows apply.
  const audioPlayer = { ...tab.audioPlayer, playbackRate: 0, isPlaybackRateActive: undefined };
  setGlobal({
    ...makeGlobal(),
    audioPlayer: { lastPlaybackRate: 1.4, isLastPlaybackRateActive: true },
    byTabId: { [tab.id]: { ...tab, audioPlayer } },
  });
  actions.openAudioPlayer(SOUND);
  expect(getPlayer()).toMatchObject({ playbackRate: 1.4, isPlaybackRateActive: true });
});
