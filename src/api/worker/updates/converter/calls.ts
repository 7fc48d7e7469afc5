/*
 * Turns updates about group and private calls into those for the page, one for one and without any
 * state. Ids become strings on the way.
 */
import { toAppGroupCall, toAppGroupCallParticipant, toAppPhoneCall } from '../../builders/calls';
import type { Converters } from './types';

export const callConverters: Converters = {
  UpdateGroupCall: ({ call }) => ({ '@type': 'updateGroupCall', call: toAppGroupCall(call) }),

  // The connection parameters arrive as JSON in a string, and the page gets the parsed value.
  UpdateGroupCallConnection: ({ params, presentation }) => ({
    '@type': 'updateGroupCallConnection',
    data: JSON.parse(params.data),
    presentation: Boolean(presentation),
  }),

  UpdateGroupCallParticipants: ({ call, participants }) => ({
    '@type': 'updateGroupCallParticipants',
    groupCallId: call.id.toString(),
    participants: participants.map(toAppGroupCallParticipant),
  }),

  UpdatePhoneCall: ({ phoneCall }) => ({ '@type': 'updatePhoneCall', call: toAppPhoneCall(phoneCall) }),

  // The bytes become an ordinary array of numbers: the bytes 1 and 255 give `[1, 255]`.
  UpdatePhoneCallSignalingData: ({ phoneCallId, data }) => ({
    '@type': 'updatePhoneCallSignalingData',
    callId: phoneCallId.toString(),
    data: Array.from(data),
  }),
};
