/*
 * Fills a new server with one fixed cast of people and their chats, so that a client has something
 * to show at once. People, sticker sets and media come first, because they go into the setting
 * object that the plan functions share. Those functions take that setting, with its single
 * timeline, and the timeline is played once after the last of them. The closing steps then work on
 * the finished world: they read its users, sticker sets, dialogs and messages to set up folders,
 * read marks and last seen times.
 */
import type { Messenger } from '../messenger';
import { Api } from '../schema';
import { topicIds } from '../views/dialogViews';
import { channelKey, userKey } from '../world/peers';
import type { GroupRow } from '../world/types';
import { seedAnimations, seedEmojiSounds } from './animations';
import { createAttachments, seedWallPapers } from './attachments';
import { planAppBots } from './chats/appBots';
import { planBookCircle } from './chats/bookCircle';
import { planDoorsteps } from './chats/doorsteps';
import { planGarden, UNREAD_TOPIC } from './chats/gardenProject';
import { planHarbourNews } from './chats/harbourNews';
import { planHarbourShop } from './chats/harbourShop';
import { planOwnGroups } from './chats/ownGroups';
import { planPhotographer } from './chats/photographer';
import { planPremiumGifts } from './chats/premiumGifts';
import { planPrivateChats } from './chats/privateChats';
import { planShowAndTell } from './chats/showAndTell';
import { planStrictGroups } from './chats/strictGroups';
import { planTips } from './chats/tips';
import { planUnknownChannels } from './chats/unknownChannels';
import { planWaysIn } from './chats/waysIn';
import { planWeatherBot } from './chats/weatherBot';
import { planHikers } from './chats/weekendHikers';
import { seedOwnSettings } from './ownSettings';
import { seedPeople } from './people';
import type { Setting } from './setting';
import { SmallTalk } from './smallTalk';
import { seedStickers } from './stickers';
import { planStories } from './stories';
import { Timeline } from './timeline';

/** Creates a few people who know each other, with their chats. */
export function seedSmallWorld(server: Messenger): void {
  const people = seedPeople(server);
  seedStickers(server);
  seedAnimations(server);
  seedEmojiSounds(server);
  seedWallPapers(server);
  const media = createAttachments(server);
  // One SmallTalk and one Timeline serve the whole seeding, and `now` is read once, so all plans
  // count from the same moment.
  const past = { smallTalk: new SmallTalk(), timeline: new Timeline(), now: server.world.now() };
  const setting = { server, people, media, ...past };

  planPrivateChats(setting);
  planWeatherBot(setting);
  planHarbourShop(setting);
  planAppBots(setting);
  const hikers = planHikers(setting);
  const news = planHarbourNews(setting);
  const garden = planGarden(setting);
  planBookCircle(setting);
  planTips(setting);
  planUnknownChannels(setting);
  planShowAndTell(setting);
  planStrictGroups(setting);
  planOwnGroups(setting);
  planPhotographer(setting);
  planWaysIn(setting, { hikers, news, garden });
  planStories(setting, news);
  planDoorsteps(setting, news);
  planPremiumGifts(setting);
  seedOwnSettings(setting);
  // Stays after the last plan, so that everything put on the timeline is there when it plays, and
  // before the steps below, which go through the world's messages and dialogs.
  setting.timeline.play();

  arrangeFolders(setting, [hikers, garden], [news]);
  readMost(setting);
  noteLastSeen(setting);
}

function arrangeFolders({ server: { world }, people }: Setting, groups: GroupRow[], channels: GroupRow[]): void {
  const account = world.account(people.ada.id);
  // A channel is addressed by id and access hash, a basic group by its id alone.
  const toInput = ({ isChannel, id, accessHash }: GroupRow) =>
    isChannel ? new Api.InputPeerChannel({ channelId: id, accessHash }) : new Api.InputPeerChat({ chatId: id });
  const friends = [people.ben, people.clara].map(
    ({ id, accessHash }) => new Api.InputPeerUser({ userId: id, accessHash }),
  );
  const includePeers = [...groups.map(toInput), ...friends];
  account.folders = [
    null,
    new Api.DialogFilter({ id: 2, title: 'Outside', emoticon: '🏔', pinnedPeers: [], includePeers, excludePeers: [] }),
    new Api.DialogFilter({
      id: 3,
      title: 'News',
      broadcasts: true,
      pinnedPeers: channels.map(toInput),
      includePeers: [],
      excludePeers: [],
    }),
  ];
  // Picks by position: the first three sets without a purpose, in the order in which they were
  // added. Another such set placed before them would shift all three names, while one placed later
  // is simply not installed.
  const [stickers, withEffects, emoji] = [...world.stickerSets.values()].filter(({ purpose }) => !purpose);
  for (const { id, isPremium } of world.users.values()) {
    const sets = isPremium ? [stickers, withEffects, emoji] : [stickers, emoji];
    world.account(id).installedSets = sets.map(({ set }) => set.id);
  }
  // Index 2 is in both slices, so one sticker is a favourite and a recent one at the same time.
  account.favedStickers = stickers.documentIds.slice(0, 3);
  account.recentStickers = stickers.documentIds.slice(2, 6);
}

/** Whoever has written was there at that time. */
function noteLastSeen({ server: { world } }: Setting): void {
  for (const { senderId, date } of world.messages.values()) {
    const sender = world.user(senderId);
    // Someone without a last seen time stays without one. Taking the maximum makes the order of
    // the messages irrelevant.
    if (sender?.lastSeen) sender.lastSeen = Math.max(sender.lastSeen, date);
  }
}

/** Marks almost everything as read. The rest gives the chat list its counters. */
function readMost({ server: { world }, people: { ada, ben, kofi } }: Setting): void {
  // Keyed by group title, so a group that is renamed in its plan loses its counter here.
  const unreadIn: Partial<Record<string, number>> = { 'Weekend Hikers': 3, 'Harbour News': 5, 'Book Circle': 12 };
  for (const dialog of [...world.dialogs.values()]) {
    const { userId, peer } = dialog;
    const ids = world.histories.idsOf(world.boxOf(userId, peer), peer);
    const isFresh = userId === ada.id && peer === userKey(ben.id);
    // A private chat has no group, so it looks up the empty title, finds nothing and falls through
    // to the check for Ben's chat with Ada.
    const unread = unreadIn[world.group(peer)?.title ?? ''] ?? (isFresh ? 2 : 0);
    // Counts back from the newest id. With ids 1 to 10 and 3 unread, `at(-4)` gives 7, which
    // leaves 8, 9 and 10 unread. A history shorter than that gives 0, so all of it is unread.
    dialog.readInbox = ids.at(-1 - unread) ?? 0;
    // Leaves the newest message unread by the other side, unless it is the only one.
    dialog.readOutbox = ids.at(-2) ?? ids.at(-1) ?? 0;
    for (const topic of world.topics.values()) {
      if (channelKey(topic.channelId) !== peer) continue;
      const isFreshTopic = userId === ada.id && topic.title === UNREAD_TOPIC;
      // Leaves the last three messages of the topic unread for Ada, which needs a topic of at
      // least four messages. Other topics are read up to the newest id of the whole chat.
      const readId = isFreshTopic ? topicIds(world, topic).at(-4)! : ids.at(-1)!;
      dialog.topicReads.set(topic.id, readId);
      // The mark of the whole dialog may not pass that of its least read topic, or the unread
      // topic messages would count as read.
      dialog.readInbox = Math.min(dialog.readInbox, readId);
    }
    world.dialogChanged(dialog);
  }
  // Runs after the loop above, because it compares with the final read marks. A mention at or
  // below the mark is cleared, and one above it stays unread.
  for (const message of world.messages.values()) {
    for (const userId of message.mentioned) {
      const id = message.ids.get(world.boxOf(userId, message.to)) ?? 0;
      if (id <= world.openDialog(userId, message.to).readInbox) message.unreadContent.delete(userId);
    }
  }
  const first = world.openDialog(ada.id, userKey(ben.id));
  first.isPinned = true;
  first.pinOrder = world.nextNumber('pin');
  world.openDialog(ada.id, userKey(kofi.id)).folderId = 1;
}
