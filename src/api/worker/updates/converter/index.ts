/*
 * Routes an update of the server to the converter registered under its class name and queues the
 * results for the page. Users and chats that come with some kinds of updates are saved first, then
 * the converter runs, then its results are queued in order. The converter groups live in sibling
 * modules, some of which keep state between updates; `forgetAccount` clears the sent message ids
 * and the unmute timers.
 */
import { logTagged } from '../../log';
import { queueUpdate } from '../queue';
import type { Entities, IncomingUpdate } from '../types';
import { callConverters } from './calls';
import { chatConverters } from './chats';
import { connectionConverters } from './connection';
import { saveEntities } from './entities';
import { folderConverters } from './folders';
import { messageConverters } from './messages';
import { newMessageConverters } from './newMessages';
import { cancelUnmutes, notificationConverters } from './notifications';
import { forgetSentMessages } from './sentMessages';
import { settingsConverters } from './settings';
import { storyConverters } from './stories';
import type { Converters } from './types';
import { typingConverters } from './typing';
import { userConverters } from './users';

export { emitEntityUpdates, saveEntities } from './entities';
export { replaceUnmutes, scheduleChatUnmute, scheduleTopicUnmute } from './notifications';
export { confirmSentMessage, scheduledListIdOf } from './sentMessages';
export { emitThreadInfoUpdates } from './threadInfos';

/**
 * The keys are class names of updates. If two groups had the same key, the later spread would win
 * without an error.
 */
const converters: Converters = {
  ...connectionConverters,
  ...newMessageConverters,
  ...messageConverters,
  ...chatConverters,
  ...folderConverters,
  ...typingConverters,
  ...notificationConverters,
  ...userConverters,
  ...settingsConverters,
  ...callConverters,
  ...storyConverters,
};

/** Updates that may contain users and chats that the page doesn't know yet. */
const KINDS_WITH_ENTITIES: ReadonlySet<IncomingUpdate['className']> = new Set([
  'UpdateNewMessage',
  'UpdateNewScheduledMessage',
  'UpdateNewChannelMessage',
  'UpdateShortChatMessage',
  'UpdateShortMessage',
  'UpdateTranscribedAudio',
  'UpdatePendingJoinRequests',
  'UpdateConfig',
  'UpdateGroupCall',
  'UpdateGroupCallParticipants',
  'UpdatePhoneCall',
  'UpdateStory',
] as const);

/** Sends the page the changes that an update of the server contains. */
export function convertUpdate(update: IncomingUpdate) {
  // `_entities` is the list shared by all updates of one container, so it is handed on and must
  // not be changed here.
  const { className, _entities: entities } = update;
  const converter = converters[className] as ((update: IncomingUpdate, entities?: Entities) => unknown) | undefined;
  if (!converter) {
    logTagged('UNEXPECTED UPDATE', className);
    return;
  }
  // This has to come before the conversion: the queue then holds `updateUser` and `updateChat`
  // ahead of the update that refers to them.
  if (entities && KINDS_WITH_ENTITIES.has(className)) saveEntities(entities);

  const converted = converter(update, entities) as ReturnType<NonNullable<Converters['UpdateUser']>>;
  // A converter may return one update, a list or nothing. Lists may have gaps, such as
  // `[undefined, update]`, which queues one update.
  for (const appUpdate of Array.isArray(converted) ? converted : [converted]) {
    if (appUpdate) queueUpdate(appUpdate);
  }
}

/**
 * Both stores are module state that outlives an account. Old message ids could make a new message
 * look like one sent from here, and old timers would still queue updates.
 */
export function forgetAccount() {
  forgetSentMessages();
  cancelUnmutes();
}
