/*
 * Holds the state of a voice recording for the composer, from the click that starts it to the
 * finished attachment. `start` puts a recording into the state, and `cancel` and `finish` both go
 * through `end`, which makes the next start possible. While it runs, the level is drawn around the
 * main button and the chat is told about the recording. Refs hold what must be known before the
 * next render, such as an attempt that still waits for the microphone.
 */
import { silenceMessages } from '../../../app/audio';
import { prepareAttachment } from '../../../app/media/prepareAttachment';
import {
  HAS_MEDIA_DEVICES,
  handleError,
  queueMutateTask,
  useDeferredEffect,
  useMountEffect,
  usePersistentRef,
  useRepeatingTimer,
  useSignalRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import type { MessageListEntry } from '../../../global/types';
import type { AppAttachment } from '../../../shared/types';
import type { ComposerState } from '../composerState';
import { prepareRecording, recordVoice, type VoiceRecording } from './recordVoice';

const FILE_NAME = 'wonderful-voice-message.ogg';
const ACTION_INTERVAL = 3000;
const FRAMES_PER_RING = 4;
const LARGEST_RING_PX = 50;

/**
 * Records a voice message in a chat. When the composer is closed, the recording is deleted, unless it's already being
 * sent.
 */
export function useVoiceRecording(
  { chatId, threadId }: MessageListEntry,
  state: Pick<
    ComposerState,
    'isForCurrentMessageList' | 'canSendVoiceByPrivacy' | 'canAttachMedia' | 'canSendVoices' | 'isInCall'
  >,
) {
  const { isForCurrentMessageList, canSendVoiceByPrivacy, isInCall } = state;
  const canRecord = state.canAttachMedia && state.canSendVoices && canSendVoiceByPrivacy;
  const translate = useTranslateFunction();
  const [recording, setRecording] = useState<VoiceRecording | undefined>(undefined);
  const [isPaused, setIsPaused] = useState(false);
  const [getElapsed, setElapsed] = useSignalRef(0);
  const buttonRef = usePersistentRef<HTMLButtonElement>();
  /**
   * Identifies the latest start. If it was cancelled before the microphone is ready, the new recording ends at once.
   */
  const attemptRef = usePersistentRef<symbol>();
  const isFinishingRef = usePersistentRef(false);
  const isRecording = Boolean(recording);

  // The level callback keeps the closure of the render in which `start` ran, so this count goes on
  // when the component renders again.
  let frame = 0;
  function showLevel(level?: number) {
    // Draws frames 0, 4, 8 and so on. A call without a level is never skipped, as it removes the
    // ring.
    if (level !== undefined && frame++ % FRAMES_PER_RING) return;
    queueMutateTask(() => {
      // A level of 0.5 gives a ring of 25px.
      const ring = level === undefined ? 'none' : `0 0 0 ${LARGEST_RING_PX * level}px rgba(0, 0, 0, 0.15)`;
      if (buttonRef.current) buttonRef.current.style.boxShadow = ring;
    });
  }

  // Expects that `canRecord` is false. If privacy isn't the reason, the rights in the chat are,
  // and the user sees what may be sent there.
  function explainRefusal() {
    if (canSendVoiceByPrivacy) {
      getActions().showAllowedMessageTypesNotification({ chatId });
      return;
    }
    const name = getUserFullName(selectUser(getGlobal(), chatId));
    getActions().showNotification({ message: translate('VoiceMessagesRestrictedByPrivacy', name) });
  }

  const start = useStableCallback(async () => {
    if (!canRecord) explainRefusal();
    // The ref stays set until `end`, so another click does nothing, whether the browser still asks
    // for permission or the recording already runs.
    if (!canRecord || attemptRef.current) return;
    const attempt = Symbol();
    attemptRef.current = attempt;
    silenceMessages();
    try {
      const started = await recordVoice((level, elapsed) => {
        setElapsed(elapsed);
        showLevel(level);
      });
      // `cancel` finds no `recording` while the microphone is awaited and just clears the ref. The
      // late recording has to be ended here, or the microphone would stay on.
      if (attemptRef.current === attempt) setRecording(started);
      else started.cancel();
    } catch (error) {
      // An error of a cancelled attempt is of no interest, and the ref may already belong to a
      // newer one.
      if (attemptRef.current !== attempt) return;
      attemptRef.current = undefined;
      console.error(error);
      getActions().showNotification({ message: translate('RequestAcces.Error.HaveNotAccess.Call') });
    }
  });

  const end = useStableCallback(() => {
    attemptRef.current = undefined;
    isFinishingRef.current = false;
    setRecording(undefined);
    setIsPaused(false);
    showLevel();
  });

  const cancel = useStableCallback(() => {
    recording?.cancel();
    end();
  });

  /** Returns the voice message. Undefined if it is already being finished, or if an error occurred. */
  const finish = useStableCallback(async (): Promise<AppAttachment | undefined> => {
    if (!recording || isFinishingRef.current) return undefined;
    // Set before the first `await`, so a second click can't send the message twice.
    isFinishingRef.current = true;
    try {
      const { blob, ...voice } = await recording.stop();
      return await prepareAttachment(FILE_NAME, blob, { voice });
    } catch (error) {
      handleError(error);
      return undefined;
    } finally {
      // Also runs after an error, so the composer never stays stuck in a recording that can't be
      // finished.
      end();
    }
  });

  // Cancelling during `finish` would close the encoder whose last pages it awaits. `finish` calls
  // `end` itself.
  const leave = useStableCallback(() => {
    if (!isFinishingRef.current) cancel();
  });
  useMountEffect(() => leave);
  // The composer may stay mounted when its message list is no longer the current one.
  useDeferredEffect(() => {
    if (!isForCurrentMessageList) leave();
  }, [isForCurrentMessageList]);

  // Depends on `isRecording` alone, so the cleanup names the chat in which the recording began,
  // even if the props have changed since.
  useDeferredEffect(() => {
    if (!isRecording) return undefined;
    return () => {
      getActions().sendMessageAction({ chatId, threadId, action: { type: 'cancel' } });
    };
  }, [isRecording]);
  useRepeatingTimer(
    () => getActions().sendMessageAction({ chatId, threadId, action: { type: 'recordAudio' } }),
    isRecording && !isPaused ? ACTION_INTERVAL : undefined,
  );

  useDeferredEffect(() => {
    if (canRecord && HAS_MEDIA_DEVICES) void prepareRecording();
  }, [canRecord]);

  // The state changes first because `recording.pause` can take a while: after 400 ms of recording,
  // it waits another 600 to reach the minimum of a second. Levels still arrive until then, so the
  // ring is removed last.
  const pause = useStableCallback(async () => {
    if (!recording) return;
    setIsPaused(true);
    await recording.pause();
    showLevel();
  });
  useDeferredEffect(() => {
    // A call pauses the recording. What was recorded so far can still be sent.
    if (isInCall) void pause();
  }, [isInCall]);

  return { canRecord, isRecording, isPaused, getElapsed, buttonRef, start, pause, finish, cancel };
}

export type Voice = ReturnType<typeof useVoiceRecording>;
