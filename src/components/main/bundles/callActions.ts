import type { ActionPayloads } from '../../../global/actionPayloads';

/** What only the Calls bundle handles: whoever calls one of these has it loaded. */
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
