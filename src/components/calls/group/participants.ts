/*
 * Turns the participants of a group call into what the interface shows: their order, the list of
 * their videos and a line of status text. Everything here is computed from the arguments without
 * stored state. The two status functions share `isSpeaking` and `getSpeakingText`, but check the
 * conditions in a different order.
 */
import { SPEAKING_AMPLITUDE } from '../../../lib/calls/amplitude';
import { GROUP_CALL_DEFAULT_VOLUME, GROUP_CALL_VOLUME_MULTIPLIER } from '../../../shared/constants';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppGroupCallParticipant } from '../../../shared/types';
import type { ShownVideo } from './videoLayout';

type Participant = AppGroupCallParticipant;

/**
 * Participants with their microphone on come first, then those
 * with a screen or video, then those who have raised their hand.
 */
export function sortParticipants(participants: readonly Participant[]) {
  // `sort` works in place, so the read-only input is copied first. Each `||` moves on to the next
  // key only when the previous comparison gives 0.
  return [...participants].sort(
    (one, other) =>
      Number(Boolean(one.isMuted)) - Number(Boolean(other.isMuted)) ||
      Number(Boolean(other.presentation)) - Number(Boolean(one.presentation)) ||
      Number(Boolean(other.video)) - Number(Boolean(one.video)) ||
      compareRatings(other.raiseHandRating, one.raiseHandRating),
  );
}

/** The ratings can be too large for a `number`. */
function compareRatings(one = '-1', other = '-1') {
  // A missing rating counts as -1 and so sorts behind raised hands. Two missing ones are equal
  // here, which keeps such participants in their given order.
  if (one === other) return 0;
  // The difference is a `bigint`, which `sort` can't take as a result, so only its sign is
  // returned as a number.
  const difference = BigInt(one) - BigInt(other);
  return difference > 0n ? 1 : -1;
}

/**
 * A participant with both a camera and a screen gives two entries, the camera first, and one with
 * neither gives none.
 */
export function listVideos(participants: readonly Participant[]) {
  return participants.flatMap(({ id, video, presentation }) => {
    const videos: ShownVideo[] = [];
    if (video) videos.push({ participantId: id, type: 'video' });
    if (presentation) videos.push({ participantId: id, type: 'screen' });
    return videos;
  });
}

/** The volume is measured once a second, but a mute is known at once. */
export function isSpeaking({ amplitude = 0, isMuted }: Participant) {
  return !isMuted && amplitude > SPEAKING_AMPLITUDE;
}

/** An admin has muted the participant, who can't turn the microphone on again. */
export function isMutedByAdmin({ isMuted, canSelfUnmute }: Participant) {
  return Boolean(isMuted && !canSelfUnmute);
}

type Status = { text: string; tone?: 'muted' | 'speaking' };

export function getListStatus(translate: TranslateFunction, participant: Participant): Status {
  if (participant.isMutedByMe) return { text: translate('VoipGroupMutedForMe'), tone: 'muted' };
  if (participant.raiseHandRating) return { text: translate('WantsToSpeak') };
  if (isSpeaking(participant)) return { text: getSpeakingText(translate, participant), tone: 'speaking' };
  if (participant.isSelf) return { text: translate('ThisIsYou') };
  // An empty `about` also falls back to the text for listening.
  return { text: participant.about || translate('Listening') };
}

/**
 * Unlike in the list, `isSelf` is checked first, so the user's own tile keeps the same text even
 * while they speak.
 */
export function getTileStatus(translate: TranslateFunction, participant: Participant) {
  if (participant.isSelf) return translate('ThisIsYou');
  if (participant.isMutedByMe) return translate('VoipGroupMutedForMe');
  if (participant.raiseHandRating) return translate('WantsToSpeak');
  if (!isSpeaking(participant)) return translate('Listening');
  return getSpeakingText(translate, participant);
}

function getSpeakingText(translate: TranslateFunction, { volume = GROUP_CALL_DEFAULT_VOLUME }: Participant) {
  if (volume === GROUP_CALL_DEFAULT_VOLUME) return translate('Speaking');
  return translate('SpeakingWithVolume', Math.floor(volume / GROUP_CALL_VOLUME_MULTIPLIER)).replace('%%', '%');
}
