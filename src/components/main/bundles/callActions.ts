import type { ActionPayloads } from '../../../global/actionPayloads';

/** Actions whose handlers are in the Calls bundle. Calling one of them loads the bundle. */
export const CALL_ACTIONS: readonly (keyof ActionPayloads)[] = [
  'acceptCall',
  'closeCallRatingModal',
  'connectToActiveGroupCall',
  'connectToActivePhoneCall',
  'createGroupCallInviteLink',
  'joinGroupCall',
  'loadMoreGroupCallParticipants',
  'requestCall',
  'requestToSpeak',
  'sendSignalingData',
  'setCallRating',
  'setGroupCallParticipantVolume',
  'toggleGroupCallMute',
  'toggleGroupCallPresentation',
  'toggleGroupCallVideo',
];
