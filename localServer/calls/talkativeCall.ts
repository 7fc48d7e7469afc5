import type { Messenger } from '../messenger';
import { addParticipant, openGroupCall } from './groupCall';
import { Speaker } from './speaker';

const PLACE = 'Weekend Hikers';
const VOICE_SOURCE = 1001;
export const VOICE = new URL('../seed/media/voice.ogg', import.meta.url);

/** Starts a voice chat with somebody who speaks, so that a single user can try what one sounds like. */
export function startTalkativeCall(server: Messenger): void {
  const { world } = server;
  const group = [...world.groups.values()].find(({ title }) => title === PLACE);
  const clara = [...(group?.members.keys() ?? [])].find((id) => world.user(id)?.firstName === 'Clara');
  if (!group || clara === undefined) return;
  const row = openGroupCall(server, group, [new Speaker(VOICE_SOURCE, VOICE)]);
  addParticipant(server, row, { userId: clara, source: VOICE_SOURCE });
  group.hasCallers = true;
}
