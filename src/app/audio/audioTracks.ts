import { applySafariVideoPatch, BROWSER_IS_SAFARI, isSafariVideoPatchRunning, playMediaSafely } from '../../framework';
import { getActions, getGlobal } from '../../global';
import { isMessageLocal } from '../../global/helpers';
import {
  selectChatMessage,
  selectCurrentMessageList,
  selectIsMessageInThread,
  selectTabRecord,
} from '../../global/selectors';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { GlobalSearchContent } from '../../shared/enums';
import type { NoneToVoid } from '../../shared/schedulers';
import type { AppMessage } from '../../shared/types';
import {
  addToQueue,
  findNeighbour,
  getTrackType,
  hasPlaybackRates,
  keepChats,
  makeTrackId,
  parseTrackId,
  type TrackType,
} from './trackQueue';

type Listener = (event: Event) => void;

type AudioTrackRecord = {
  element: HTMLAudioElement;
  type: TrackType;
  hasRates: boolean;
  /** The listeners of all views that show the message. */
  listeners: Set<Listener>;
};

export type AudioTrackController = ReturnType<typeof registerAudioTrack>;

const EVENT_TYPES = [
  'loadstart',
  'loadeddata',
  'play',
  'playing',
  'pause',
  'timeupdate',
  'seeked',
  'ratechange',
  'emptied',
];

const records = new Map<string, AudioTrackRecord>();
/** Messages stay in the queues after they were scrolled out of view, so that playback can continue with them. */
const queues: Record<TrackType, string[]> = { audio: [], voice: [] };
/** Only one track plays at a time. */
let currentId: string | undefined;
let silenceVideo: NoneToVoid | undefined;

/** Connects a view of a message with its audio track. The track ends with the last of its views. */
export function registerAudioTrack(message: AppMessage, listener: Listener) {
  const trackId = makeTrackId(message);
  const record = records.get(trackId) ?? addRecord(trackId, message);
  const { element, type, listeners } = record;
  listeners.add(listener);

  const isCurrent = () => currentId === trackId;
  const hasNeighbour = (direction: 'next' | 'previous') => Boolean(findTrackNeighbour(trackId, type, direction));

  return {
    /** The audio element, for reading its state. Changes have to go through the methods below. */
    proxy: element as Readonly<HTMLAudioElement>,
    play: (url: string) => play(trackId, url),
    pause() {
      if (isCurrent()) element.pause();
    },
    stop() {
      if (isCurrent()) unload(element);
    },
    setCurrentTime(seconds: number) {
      if (isCurrent()) element.currentTime = seconds;
    },
    requestNextTrack: () => advance(trackId, 'next'),
    requestPreviousTrack: () => advance(trackId, 'previous'),
    get isFirst() {
      return !hasNeighbour('previous');
    },
    get isLast() {
      return !hasNeighbour('next');
    },
    destroy() {
      listeners.delete(listener);
      if (listeners.size) return;

      records.delete(trackId);
      // Also stops loading the file.
      if (element.src) unload(element);
      if (isCurrent()) currentId = undefined;
    },
  };
}

/**
 * For videos with sound. Pauses everything else that plays, and calls `silence`
 * when something else starts. Returns a function that ends the claim.
 */
export function claimSound(silence: NoneToVoid): NoneToVoid {
  pauseCurrentTrack();
  if (silence !== silenceVideo) silenceVideo?.();
  silenceVideo = silence;
  return () => {
    if (silenceVideo === silence) silenceVideo = undefined;
  };
}

export function pauseCurrentTrack() {
  getCurrentRecord()?.element.pause();
}

/** Stops everything that plays. Called before the microphone is opened, which would record the sound. */
export function silenceMessages() {
  pauseCurrentTrack();
  silenceVideo?.();
  silenceVideo = undefined;
}

/** Applies the volume and speed of the audio player to the current track. */
export function applyPlayerSettings() {
  const record = getCurrentRecord();
  if (!record) return;

  const { element, hasRates } = record;
  const { volume, isMuted, playbackRate, isPlaybackRateActive } = selectTabRecord(getGlobal()).audioPlayer;
  element.volume = volume;
  element.muted = isMuted || isSafariVideoPatchRunning(element);
  element.playbackRate = hasRates && isPlaybackRateActive ? playbackRate : 1;
}

function getCurrentRecord() {
  return currentId ? records.get(currentId) : undefined;
}

function addRecord(trackId: string, message: AppMessage): AudioTrackRecord {
  const element = new Audio();
  const type = getTrackType(message);
  const record = { element, type, hasRates: hasPlaybackRates(message), listeners: new Set<Listener>() };
  records.set(trackId, record);
  // The audio player can only find messages that have been sent.
  if (!isMessageLocal(message) && !message.isScheduled) queues[type] = addToQueue(queues[type], trackId);

  // While the Safari patch runs, it seeks by itself. These events must not reach the listeners.
  const isHeard = () => records.get(trackId) === record && !isSafariVideoPatchRunning(element);
  for (const eventType of EVENT_TYPES) {
    element.addEventListener(eventType, (event) => {
      if (isHeard()) for (const listener of Array.from(record.listeners)) listener(event);
    });
  }
  element.addEventListener('ended', () => {
    if (isHeard()) advance(trackId, 'next');
  });
  // After an error, the browser keeps reporting that the track is playing.
  element.addEventListener('error', () => element.pause());
  return record;
}

function play(trackId: string, url: string) {
  const { element, type } = records.get(trackId)!;
  if (!element.paused) return;

  silenceVideo?.();
  silenceVideo = undefined;
  if (currentId !== trackId) unloadCurrent();
  currentId = trackId;
  if (!element.src || element.error) load(element, url);
  applyPlayerSettings();
  playMediaSafely(element);

  const global = getGlobal();
  if (selectTabRecord(global).globalSearch.currentContent === GlobalSearchContent.Music) return;
  queues[type] = keepChats(queues[type], [parseTrackId(trackId).chatId, selectCurrentMessageList(global)?.chatId]);
}

/** Continues at the last position if loading was interrupted before. */
function load(element: HTMLAudioElement, url: string) {
  const { currentTime } = element;
  element.preload = 'auto';
  element.src = url;
  if (currentTime) element.currentTime = currentTime;

  if (!BROWSER_IS_SAFARI || !url.includes('/progressive/')) return;
  delete element.dataset.preventPlayAfterPatch;
  applySafariVideoPatch(element, applyPlayerSettings);
}

function unloadCurrent() {
  const record = getCurrentRecord();
  if (record) unload(record.element);
}

/** Stops the track and returns to its start. The source is removed, because browsers would otherwise load it again. */
function unload(element: HTMLAudioElement) {
  if (isSafariVideoPatchRunning(element)) element.dataset.preventPlayAfterPatch = 'true';
  element.pause();
  element.removeAttribute('src');
  element.load();
}

function advance(trackId: string, direction: 'next' | 'previous') {
  const neighbourId = findTrackNeighbour(trackId, records.get(trackId)!.type, direction);
  unloadCurrent();
  if (!neighbourId) return;

  // The audio player starts the track, since there may be no other view of it.
  const { chatId, messageId } = parseTrackId(neighbourId);
  const { threadId } = selectTabRecord(getGlobal()).audioPlayer;
  getActions().openAudioPlayer({ chatId, threadId, messageId });
}

function findTrackNeighbour(trackId: string, type: TrackType, direction: 'next' | 'previous') {
  const global = getGlobal();
  const { threadId = CHAT_MAIN_THREAD_ID, origin } = selectTabRecord(global).audioPlayer;
  // Skips deleted messages, and those of other topics.
  const tracks = queues[type].filter((id) => {
    const { chatId, messageId } = parseTrackId(id);
    const message = selectChatMessage(global, chatId, messageId);
    return message && selectIsMessageInThread(global, message, threadId);
  });
  return findNeighbour(tracks, trackId, direction, origin);
}
