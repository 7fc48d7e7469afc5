/*
 * Creates groups that are joined by request, by invite link or as a forum member, shares a folder
 * with some of them, and posts a message that lists links to all sorts of places. Groups, invites
 * and the folder are made at once, but the text with the links is put together only when the
 * timeline gets to it, since it needs the ids of messages that other plans place. It goes to the
 * group from showAndTell.ts by way of planSample.
 */
import { linkOf } from '../../methods/chats/groupViews';
import { addToTopics } from '../../methods/topics';
import { Api } from '../../schema';
import { channelKey } from '../../world/peers';
import { place } from '../../world/posting';
import type { GroupRow, InviteRow, MessageRow } from '../../world/types';
import type { World } from '../../world/world';
import { DAY, makeGroup, planCreation, type Setting } from '../setting';
import { planSample } from './showAndTell';

const HOST = 'https://vx.example';
const FOLDER_SLUG = 'ByTheWater';

/** Groups with different ways to join, a shared folder, and links of every kind. */
export function planWaysIn(setting: Setting, groups: Record<'hikers' | 'news' | 'garden', GroupRow>): void {
  const { server, people, timeline, now } = setting;
  const { world } = server;
  const { ada, ben, clara, farah, gus, ivo } = people;

  const society = makeGroup(
    server,
    { title: 'Lighthouse Society', creatorId: ben.id, isChannel: true },
    [ben, farah, ivo],
    30,
  );
  society.about = 'We keep the light on. Ask, and we let you in.';
  society.usernames = [{ name: 'lighthouse_society', isActive: true, isEditable: true }];
  society.needsJoinRequest = true;

  const swimmers = makeGroup(server, { title: 'Night Swimmers', creatorId: ben.id, isChannel: true }, [ben, gus], 31);
  // Stores the invite in the group and returns its link for the list of samples. `values` is
  // spread last, so it can override the defaults, and every invite gets its own map of users.
  const addInvite = (hash: string, values: Partial<InviteRow>) => {
    const invite = { hash, adminId: ben.id, date: now - 5 * DAY, users: new Map(), ...values };
    swimmers.invites.push(invite);
    return linkOf(invite);
  };
  const invites = {
    open: addInvite('NightSwimOpen', { title: 'For friends' }),
    onRequest: addInvite('NightSwimAsk', { title: 'For friends of friends', needsRequest: true }),
    expired: addInvite('NightSwimOver', { title: 'Last summer', expireDate: now - DAY }),
  };

  const tools = makeGroup(
    server,
    { title: 'Tool Library', creatorId: clara.id, isChannel: true },
    [clara, ada, ben],
    32,
  );
  tools.isForum = true;
  addToTopics(world, tools);

  for (const [group, text] of [
    [society, 'Who has the key to the lamp room?'],
    [swimmers, 'Water: 14 degrees. See you at ten.'],
    [tools, 'The long ladder is back.'],
  ] as const) {
    planCreation(server, timeline, group, now - 11 * DAY);
    timeline.at(now - 10 * DAY, (date) => place(world, { to: group.key, senderId: group.creatorId, date, text }));
  }

  shareFolder(world, ben.id, [society, swimmers, groups.hikers]);
  // linksOfAllKinds must stay inside the callback. Called right here, it would look for comments
  // and topics before the timeline has placed them.
  planSample(setting, () => ({ text: linksOfAllKinds(world, groups, invites) }));
  world.account(gus.id).privacy.set('ChatInvite', [new Api.PrivacyValueDisallowAll()]);
}

function shareFolder(world: World, ownerId: bigint, groups: GroupRow[]): void {
  const title = 'By the Water';
  // A channel is addressed by id and access hash, a basic group by its id alone. The hikers are
  // the basic group here.
  const includePeers = groups.map(({ isChannel, id, accessHash }) =>
    isChannel ? new Api.InputPeerChannel({ channelId: id, accessHash }) : new Api.InputPeerChat({ chatId: id }),
  );
  // The same id goes into the chatlist below, which ties the shared link to this folder of its
  // owner.
  const folder = { id: 2, title, emoticon: '🌊', hasMyInvites: true, pinnedPeers: [], includePeers };
  // This replaces the owner's whole list of folders, so folders given to Ben earlier would be
  // lost.
  world.account(ownerId).folders = [null, new Api.DialogFilterChatlist(folder)];
  const peers = groups.map(({ key }) => key);
  world.chatlists.set(FOLDER_SLUG, { slug: FOLDER_SLUG, ownerId, folderId: folder.id, title: '', peers });
}

function linksOfAllKinds(
  world: World,
  { news, garden }: Record<'news' | 'garden', GroupRow>,
  invites: Record<'open' | 'onRequest' | 'expired', string>,
): string {
  const talk = channelKey(news.linkedId!);
  // A link needs the number that a message has in its own chat, while `world.messages` is keyed by
  // uid.
  const idIn = (group: GroupRow, message?: MessageRow) => message?.ids.get(group.key);
  // Takes the last message that is in a thread but has no `postUid`. That leaves out the
  // discussion group's copies of channel posts, which carry one.
  const comment = world
    .messagesAt(talk, world.histories.idsOf(talk, talk))
    .findLast(({ threadUid, postUid }) => threadUid !== undefined && postUid === undefined);
  // Goes from the comment to the root of its thread, and from there by `postUid` to the post in
  // the channel. The links to the post and to the comment therefore belong together.
  const post = world.messages.get(world.messages.get(comment?.threadUid ?? 0)?.postUid ?? 0);
  const answer = world
    .messagesAt(garden.key, world.histories.idsOf(garden.key, garden.key))
    .findLast(({ threadUid }) => threadUid !== undefined);
  // The topic's number is the id of the message that its thread starts from.
  const topicId = idIn(garden, world.messages.get(answer?.threadUid ?? 0));
  // This group comes from strictGroups.ts and has to exist by the time the text is made.
  const quiet = [...world.groups.values()].find(({ title }) => title === 'Quiet Corner')!;

  // None of the names looks like an integer, so Object.entries keeps them in the order written
  // here, and so do the lines of the message.
  return Object.entries({
    'A channel': `${HOST}/harbour_news`,
    'A post': `${HOST}/harbour_news/${idIn(news, post)}`,
    'A comment': `${HOST}/harbour_news/${idIn(news, post)}?comment=${comment?.ids.get(talk)}`,
    'A topic': `${HOST}/garden_project/${topicId}`,
    'A message in it': `${HOST}/garden_project/${topicId}/${idIn(garden, answer)}`,
    'A private message': `${HOST}/c/${quiet.id}/2`,
    'A person': `${HOST}/clara_moss`,
    'A number': `${HOST}/+12025550104`,
    'A way in': invites.open,
    'A way in, if Ben agrees': invites.onRequest,
    'A door that has closed': invites.expired,
    'A group that asks who you are': `${HOST}/lighthouse_society`,
    'A folder': `${HOST}/addlist/${FOLDER_SLUG}`,
    'Something to share': `${HOST}/share?url=https%3A%2F%2Fexample.org&text=Look%20at%20this`,
    Stickers: `${HOST}/addstickers/HundredFaces`,
    'A name that nobody has': `${HOST}/nobody_at_all`,
    'And the world outside': 'https://example.org/outside',
    Tags: '#harbor, #fog and $FISH',
  })
    .map(([name, link]) => `${name}: ${link}`)
    .join('\n');
}
