import type { Messenger } from '../messenger';
import { createGroup } from '../methods/chats/creation';
import { Api } from '../schema';
import { userKey } from '../world/peers';
import { place } from '../world/posting';
import type { GroupRow, UserRow } from '../world/types';
import { PHRASES } from './phrases';
import { seedSet } from './stickers';
import { FACES, HUNDRED } from './stickers/plans';

const FIRST_SET_ID = 100_000n;

/** An account that has added more sets than anybody looks through. */
export function seedStickerSets(server: Messenger, owner: UserRow, sets: number, stickersEach: number): void {
  const { world } = server;
  const account = world.account(owner.id);
  for (let i = 0; i < sets; i++) {
    const id = FIRST_SET_ID + BigInt(world.nextNumber('measuredSet'));
    const stickers = Array.from({ length: stickersEach }, (_, j) => HUNDRED[(i * FACES.length + j) % HUNDRED.length]);
    seedSet(server, { title: `Set ${i + 1}`, shortName: `Set${id}`, stickers }, id);
    account.installedSets.push(id);
  }
  world.accounts.changed(owner.id);
  server.act((news) => news.tell(owner.id, new Api.UpdateStickerSets()));
}

/**
 * Two groups of the same length: the first repeats what stands in another chat, reactions included, the second
 * has nothing but short texts.
 */
export function seedTwins({ world }: Messenger, owner: UserRow, source: GroupRow, count: number): [string, string] {
  const sources = world.messagesAt(source.key, world.histories.idsOf(source.key, source.key));
  const pieces = sources.filter(({ action }) => !action);
  const makeTwin = (title: string) => {
    const group = createGroup(world, { title, creatorId: owner.id, isChannel: true, date: source.date });
    for (const [id, member] of source.members) group.members.set(id, { ...member });
    return group;
  };
  const [varied, plain] = [makeTwin('All Kinds'), makeTwin('Short Texts')];
  for (let i = 0; i < count; i++) {
    const {
      uid: _uid,
      ids: _ids,
      replyToUid: _reply,
      groupedId: _group,
      reactions,
      ...piece
    } = pieces[i % pieces.length];
    const date = world.now() - count + i;
    const copy = place(world, { ...piece, to: varied.key, date });
    copy.reactions = reactions.map((row) => ({ ...row }));
    const from = userKey(piece.senderId);
    place(world, { to: plain.key, senderId: piece.senderId, from, date, text: PHRASES[i % PHRASES.length] });
  }
  return [varied.title, plain.title];
}
