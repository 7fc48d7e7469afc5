/*
 * Runs the media viewer's actions against a new global state for each test and reads the tab's
 * state right after each call. The tests cover what outlives closing the viewer, when opening a
 * chat closes it, and what opening does to forwarding.
 */
import { beforeEach, expect, test } from 'vitest';
import { makeGlobal, makeTab } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectIsMediaViewerOpen, selectTabRecord } from '../../global/selectors';
import './mediaViewer';

const PHOTO = { chatId: '1', threadId: -1, mediaId: 5 };
const actions = getActions();
const getViewer = () => selectTabRecord(getGlobal()).mediaViewer;

beforeEach(() => setGlobal(makeGlobal()));

test('the next video keeps the volume and speed', () => {
  actions.openMediaViewer({ ...PHOTO, volume: 0 });
  actions.setMediaViewerPlaybackRate({ playbackRate: 1.5 });
  actions.setMediaViewerMuted({ isMuted: true });
  actions.setMediaViewerHidden({ isHidden: true });
  actions.closeMediaViewer();
  expect(selectIsMediaViewerOpen(getGlobal())).toBe(false);
  // The speed is also stored outside the tab's state, as the default for viewers without a speed
  // of their own.
  expect(getGlobal().mediaViewer.lastPlaybackRate).toBe(1.5);

  // The new `isMuted: false` loses against the kept `true`, as the two are joined by `||`. The
  // volume 0 survives because it is joined by `??`.
  actions.openMediaViewer({ avatarOwnerId: '7', mediaId: 0, isMuted: false });
  const kept = { volume: 0, playbackRate: 1.5, isMuted: true };
  expect(getViewer()).toMatchObject({ ...kept, avatarOwnerId: '7', chatId: undefined, isHidden: false });

  // Changing the volume also ends muting.
  actions.setMediaViewerVolume({ volume: 0.5 });
  expect(getViewer()).toMatchObject({ volume: 0.5, isMuted: false });
});

test('opening a chat closes the media viewer, unless the video plays in a window of its own', () => {
  actions.openMediaViewer(PHOTO);
  actions.processOpenChatOrThread({ chatId: '1' });
  expect(selectIsMediaViewerOpen(getGlobal())).toBe(false);

  actions.openMediaViewer(PHOTO);
  // A hidden viewer is one whose video plays in its own window, so its target must survive.
  actions.setMediaViewerHidden({ isHidden: true });
  actions.processOpenChatOrThread({ chatId: '1' });
  expect(getViewer()).toMatchObject(PHOTO);
});

test('opening a photo cancels forwarding', () => {
  const tab = makeTab({ forwardMessages: { fromChatId: '1', messageIds: [3], toChatId: '2' } });
  setGlobal(makeGlobal({ byTabId: { [tab.id]: tab } }));
  actions.openMediaViewer(PHOTO);
  expect(selectTabRecord(getGlobal()).forwardMessages).toEqual({});
});
