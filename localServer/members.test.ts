/*
 * Checks how a local server treats people who are restricted, removed, promoted or waiting to
 * join, and what deleting or leaving does to messages. Requests go through `as`, which names the
 * acting person by phone number and gives back the answer directly. The tests share one server and
 * one group, and nothing is reset between them, so their order matters. For instance, HANA enters
 * the second test still banned by the first, and BEN, needed as an admin earlier, leaves the group
 * for good in the last.
 */
import { afterAll, expect, test } from 'vitest';
import { startLocalServer } from '.';
import { Api, type TlRequest } from './schema';

const ADA = '12025550101';
const BEN = '12025550102';
const CLARA = '12025550103';
const HANA = '12025550108';
const KOFI = '12025550111';

const server = await startLocalServer({ ports: 'none', log: () => undefined });
afterAll(() => server.stop());

/**
 * A refused request throws here rather than returning an error object, so tests that expect a
 * refusal wrap the call in a function for `toThrow`.
 */
const as = <Request extends TlRequest>(phone: string, request: Request) => server.control.runAs({ phone, request });

/**
 * Takes the group's id and access hash from ADA's dialogs. If no title matches, the destructuring
 * fails and no test can run.
 */
async function openMeeting() {
  const { chats } = as(
    ADA,
    new Api.messages.GetDialogs({ offsetPeer: new Api.InputPeerEmpty(), limit: 100 }),
  ) as Api.messages.Dialogs;
  const { id, accessHash } = chats.find((chat) => 'title' in chat && chat.title === 'Town Meeting') as Api.Channel;
  return new Api.InputChannel({ channelId: id, accessHash: accessHash! });
}

const channel = await openMeeting();
const peer = new Api.InputPeerChannel(channel);

/**
 * Returns plain fields rather than an object of the schema, so that callers can build either an
 * `InputPeerUser` or an `InputUser` from them.
 */
function inputUser(phone: string) {
  const { users } = as(ADA, new Api.contacts.ResolvePhone({ phone }));
  const { id, accessHash } = users[0] as Api.User;
  return { userId: id, accessHash: accessHash! };
}

/**
 * `phone` decides through whose eyes the members are listed, because the answer can differ between
 * an admin and an ordinary member.
 */
function list(filter: Api.TypeChannelParticipantsFilter, phone = ADA) {
  const { participants } = as(phone, new Api.channels.GetParticipants({ channel, filter, limit: 300 })) as never as {
    participants: Api.TypeChannelParticipant[];
  };
  return participants;
}

test("restricted people remain members, and removed ones don't", () => {
  const user = inputUser(HANA);
  // Matches only entries with a `peer`, the form used for restricted or removed people. An
  // ordinary entry has `userId` at its top level, so KOFI's undefined result below means that no
  // restriction is shown, not that HANA is missing.
  const isHana = (one: Api.TypeChannelParticipant) =>
    'peer' in one && 'userId' in one.peer && one.peer.userId === user.userId;
  const ban = (bannedRights: Api.ChatBannedRights) =>
    as(ADA, new Api.channels.EditBanned({ channel, participant: new Api.InputPeerUser(user), bannedRights }));
  // Dates in requests count seconds, while `Date.now()` counts milliseconds.
  const tomorrow = Math.floor(Date.now() / 1000) + 86_400;
  const [recent, kicked] = [new Api.ChannelParticipantsRecent(), new Api.ChannelParticipantsKicked({ q: '' })];

  ban(new Api.ChatBannedRights({ sendPhotos: true, untilDate: tomorrow }));
  expect(list(recent).find(isHana)).toMatchObject({ bannedRights: { sendPhotos: true, untilDate: tomorrow } });
  expect(list(recent, KOFI).find(isHana)).toBeUndefined();
  expect(list(kicked).find(isHana)).toBeUndefined();

  // Taking away `viewMessages` removes the person altogether, and an `untilDate` of 0 sets no end.
  ban(new Api.ChatBannedRights({ viewMessages: true, untilDate: 0 }));
  expect(list(recent).find(isHana)).toBeUndefined();
  expect(list(kicked).find(isHana)).toMatchObject({ left: true });
  // KOFI joins with this same hash in a later test, so the refusal concerns HANA and not the link.
  expect(() => as(HANA, new Api.messages.ImportChatInvite({ hash: 'MeetTwo' }))).toThrow('INVITE_HASH_EXPIRED');
});

test("a guest who was removed from a voice chat can't come back", () => {
  const participant = new Api.InputPeerUser(inputUser(HANA));
  const ban = (bannedRights: Api.ChatBannedRights) =>
    as(ADA, new Api.channels.EditBanned({ channel, participant, bannedRights }));
  // Rights without any flag lift the ban that the previous test left on HANA.
  ban(new Api.ChatBannedRights({ untilDate: 0 }));
  // A username makes the group public, so that somebody who isn't a member can reach its call.
  as(ADA, new Api.channels.UpdateUsername({ channel, username: 'town_meeting' }));
  const { updates } = as(ADA, new Api.phone.CreateGroupCall({ peer, randomId: 1 })) as Api.Updates;
  const { call } = updates.find((update) => update instanceof Api.UpdateGroupCall)!;
  const list = { call: new Api.InputGroupCall(call as Api.GroupCall), ids: [], sources: [], offset: '', limit: 9 };
  const countPeople = () => as(ADA, new Api.phone.GetGroupParticipants(list)).participants.length;
  const join = new Api.phone.JoinGroupCall({
    call: list.call,
    joinAs: new Api.InputPeerSelf(),
    params: new Api.DataJSON({ data: '{}' }),
  });

  as(HANA, join);
  // ADA started the call but never joined it, so HANA is the one person counted.
  expect(countPeople()).toBe(1);
  ban(new Api.ChatBannedRights({ viewMessages: true, untilDate: 0 }));
  // The ban alone takes HANA out of the call; no request to leave was sent.
  expect(countPeople()).toBe(0);
  expect(() => as(HANA, join)).toThrow('GROUPCALL_INVALID');
});

test('restrictions remain when somebody leaves and joins again', () => {
  const participant = new Api.InputPeerUser(inputUser(KOFI));
  const bannedRights = new Api.ChatBannedRights({ sendPlain: true, untilDate: 0 });
  as(ADA, new Api.channels.EditBanned({ channel, participant, bannedRights }));
  as(KOFI, new Api.channels.LeaveChannel({ channel }));
  as(KOFI, new Api.messages.ImportChatInvite({ hash: 'MeetTwo' }));
  const write = new Api.messages.SendMessage({ peer, message: 'Back again', randomId: 1n });
  expect(() => as(KOFI, write)).toThrow('CHAT_SEND_PLAIN_FORBIDDEN');
});

test("admins can't change the owner's rights, or grant rights that they lack", () => {
  const admins = list(new Api.ChannelParticipantsAdmins(), BEN);
  expect(admins).toHaveLength(12);
  const owner = new Api.InputUser(inputUser(ADA));
  const adminRights = new Api.ChatAdminRights({ anonymous: true });
  expect(() => as(BEN, new Api.channels.EditAdmin({ channel, userId: owner, adminRights, rank: '' }))).toThrow(
    'USER_ADMIN_INVALID',
  );
  const userId = new Api.InputUser(inputUser(KOFI));
  const promote = new Api.channels.EditAdmin({ channel, userId, adminRights, rank: '' });
  // KOFI isn't the owner, so what fails here is granting `anonymous`, which CLARA lacks.
  expect(() => as(CLARA, promote)).toThrow('RIGHT_FORBIDDEN');
});

test('no request to join is missing from the list when one is accepted between two pages', () => {
  const created = as(
    ADA,
    new Api.channels.CreateChannel({ broadcast: true, title: 'Tides', about: '' }),
  ) as Api.Updates;
  const { id, accessHash } = created.chats[0] as Api.Channel;
  const tides = new Api.InputPeerChannel({ channelId: id, accessHash: accessHash! });
  const invite = as(ADA, new Api.messages.ExportChatInvite({ peer: tides, requestNeeded: true }));
  // A link that ends in `/+AbCd` splits into the part before the plus and `AbCd`, which is the
  // hash.
  const [, hash] = (invite as Api.ChatInviteExported).link.split('+');
  for (const phone of [BEN, CLARA, HANA]) {
    // This error is the expected outcome: it tells the person that the request now waits for
    // approval.
    expect(() => as(phone, new Api.messages.ImportChatInvite({ hash }))).toThrow('INVITE_REQUEST_SENT');
  }
  const readPage = (offsetDate: number, offsetUser: Api.TypeInputUser, limit: number) => {
    const place = { offsetDate, offsetUser, limit };
    return as(ADA, new Api.messages.GetChatInviteImporters({ peer: tides, requested: true, ...place })).importers;
  };
  const all = readPage(0, new Api.InputUserEmpty(), 3);
  // An importer carries just a user id, so the access hash comes from resolving the three phones
  // again and picking the one that matches.
  const last = [BEN, CLARA, HANA].map(inputUser).find(({ userId }) => userId === all[1].userId)!;
  const lastUser = new Api.InputUser(last);
  as(ADA, new Api.messages.HideChatJoinRequest({ peer: tides, userId: lastUser, approved: true }));
  // With requests [a, b, c], b is accepted and the list shrinks to [a, c]. The next page is asked
  // for by b's date and user, and must still begin at c, although b is gone. Skipping two entries
  // by count would miss c.
  expect(readPage(all[1].date, lastUser, 3)).toEqual([all[2]]);
});

test('a deleted basic group disappears for its owner, and is closed for the other members', async () => {
  const findLunch = (phone: string) => {
    const request = new Api.messages.GetDialogs({ offsetPeer: new Api.InputPeerEmpty(), limit: 100 });
    const { chats, messages } = as(phone, request) as Api.messages.Dialogs;
    const chat = chats.find((one) => 'title' in one && one.title === 'Sunday Lunch');
    // Without a chat, `chat?.id` is undefined and equals no `chatId`, so `last` stays undefined
    // too.
    const isIn = ({ peerId }: Api.Message) => 'chatId' in peerId && peerId.chatId === chat?.id;
    return { chat, last: (messages as Api.Message[]).find(isIn) };
  };
  as(ADA, new Api.messages.DeleteChat({ chatId: findLunch(ADA).chat!.id }));
  expect(findLunch(ADA).chat).toBeUndefined();
  // BEN's closed chat keeps its title, which is how `findLunch` still finds it.
  expect(findLunch(BEN)).toMatchObject({
    chat: { className: 'ChatForbidden' },
    last: { action: { className: 'MessageActionChatDeleteUser' } },
  });
});

test('deleting an earlier photo of a group also deletes the message about it', () => {
  const search = () => {
    const filter = new Api.InputMessagesFilterChatPhotos();
    const answer = as(ADA, new Api.messages.Search({ peer, q: '', filter, limit: 10 })) as Api.messages.ChannelMessages;
    return answer.messages.map((message) => {
      const { action } = message as Api.MessageService;
      return (action as Api.MessageActionChatEditPhoto).photo as Api.Photo;
    });
  };
  // Results come newest first. Deleting the middle one leaves the group's current photo alone.
  const [latest, former, first] = search();
  as(ADA, new Api.photos.DeletePhotos({ id: [new Api.InputPhoto(former)] }));
  expect(search().map(({ id }) => id)).toEqual([latest.id, first.id]);
});

test('scheduled messages are not sent when their author has left the group', async () => {
  const message = 'Sorry, I am late';
  // Rounding down puts this at most one second ahead: at 1000.9 it gives 1001. The wait of 1.5
  // seconds below therefore outlasts the due time before the search runs.
  const scheduleDate = Math.floor(Date.now() / 1000) + 1;
  as(BEN, new Api.messages.SendMessage({ peer, message, scheduleDate, randomId: 2n }));
  as(BEN, new Api.channels.LeaveChannel({ channel }));
  await new Promise((resolve) => void setTimeout(resolve, 1500));
  const filter = new Api.InputMessagesFilterEmpty();
  const found = as(
    ADA,
    new Api.messages.Search({ peer, q: message, filter, limit: 5 }),
  ) as Api.messages.ChannelMessages;
  expect(found.messages).toEqual([]);
});
