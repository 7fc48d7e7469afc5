import { applySafariVideoPatch, BROWSER_IS_SAFARI, isSafariVideoPatchRunning, playMediaSafely } from '../../framework';
import { getActions, getGlobal } from '../../global';
import { isMessageLocal } from '../../global/helpers';
import { selectChatMessage, selectCurrentMessageList, selectTabRecord } from '../../global/selectors';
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
  /** One of each view that shows the message. */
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
/** Messages stay in them when they are scrolled away, so that the sound can go on with them. */
const queues: Record<TrackType, string[]> = { audio: [], voice: [] };
/** There is never more than one sound at a time. */
let currentId: string | undefined;
let silenceVideo: NoneToVoid | undefined;

/** Lets a view of a message follow and steer its sound. The sound ends with the last of its views. */
export function registerAudioTrack(message: AppMessage, listener: Listener) {
  const trackId = makeTrackId(message);
  const record = records.get(trackId) ?? addRecord(trackId, message);
  const { element, type, listeners } = record;
  listeners.add(listener);

  const isCurrent = () => currentId === trackId;
  const hasNeighbour = (direction: 'next' | 'previous') => Boolean(findTrackNeighbour(trackId, type, direction));

  return {
    /** To be read only. */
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
      // Nor does it load any further.
      if (element.src) unload(element);
      if (isCurrent()) currentId = undefined;
    },
  };
}

/**
 * For videos that begin to be heard: they silence whatever else was, and are told to be silent when something else begins.
 * Returns what gives the sound back.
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

/** For when the microphone is opened, which would hear it as well. */
export function silenceMessages() {
  pauseCurrentTrack();
  silenceVideo?.();
  silenceVideo = undefined;
}

/** Gives the sound the volume and speed that the player shows. */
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
  // The player finds nothing but sent messages.
  if (!isMessageLocal(message) && !message.isScheduled) queues[type] = addToQueue(queues[type], trackId);

  // The jumps of the patch are no playing.
  const isHeard = () => records.get(trackId) === record && !isSafariVideoPatchRunning(element);
  for (const eventType of EVENT_TYPES) {
    element.addEventListener(eventType, (event) => {
      if (isHeard()) for (const listener of Array.from(record.listeners)) listener(event);
    });
  }
  element.addEventListener('ended', () => {
    if (isHeard()) advance(trackId, 'next');
  });
  // By itself, the browser says for ever that it plays.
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

/** What has broken off goes on from there. */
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

/** Leads back to the beginning. Of what has a source, browsers load that again before anybody wants to hear it. */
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

  // The player starts it, also when no other view of it is left.
  const { chatId, messageId } = parseTrackId(neighbourId);
  getActions().openAudioPlayer({ chatId, messageId });
}

function findTrackNeighbour(trackId: string, type: TrackType, direction: 'next' | 'previous') {
  const global = getGlobal();
  // The others go on past a message that was deleted.
  const tracks = queues[type].filter((id) => {
    const { chatId, messageId } = parseTrackId(id);
    return selectChatMessage(global, chatId, messageId);
  });
  return findNeighbour(tracks, trackId, direction, selectTabRecord(global).audioPlayer.origin);
}
