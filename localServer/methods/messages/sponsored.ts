/*
 * Answers requests for ads in a channel and takes note of views and clicks by checking the ad's
 * id. A counter for each user picks one of five builders, which return the fields of a message.
 * The handler adds a random id with the prefix `ad-` and sends the message along with its peers.
 * The view and click handlers look for that same prefix, so it has to stay the same in both
 * places.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, toPeer, userKey } from '../../world/peers';
import type { GroupRow } from '../../world/types';
import { badRequest } from '../failure';
import { channelOf } from '../inputs';
import type { Call, On } from '../registry';

const AD_READERS = 10;

/** Ads below the posts of large channels. Premium users see none. */
export function addSponsoredMessageMethods(on: On): void {
  on(Api.channels.GetSponsoredMessages, ({ channel }, call) => {
    const { world, user } = call;
    const { isBroadcast, members } = channelOf(call, channel);
    // This comes before the counter, so a request that gets no ad doesn't use up a turn. A channel
    // with 9 members gets the empty answer, and one with 10 can have an ad.
    if (!isBroadcast || members.size < AD_READERS || user.isPremium) return new Api.messages.SponsoredMessagesEmpty();
    // The kinds of ads take turns.
    const number = world.nextNumber(`ad/${user.id}`);
    const kinds = [channelAd, botAd, inviteAd, siteAd, appAd];
    const fields = kinds[(number - 1) % kinds.length](call);
    const message = new Api.SponsoredMessage({ ...fields, randomId: Buffer.from(`ad-${number}`) });
    return new Api.messages.SponsoredMessages({ messages: [message], ...withPeers(world, user.id, message) });
  });

  on(Api.channels.ViewSponsoredMessage, ({ channel, randomId }, call) => checkAd(call, channel, randomId));

  on(Api.channels.ClickSponsoredMessage, ({ channel, randomId }, call) => checkAd(call, channel, randomId));
}

/**
 * Ads aren't stored after they are sent, so there is no row to compare the id with, and the check
 * rests on the prefix.
 */
function checkAd(call: Call, channel: Api.TypeInputChannel, randomId: Uint8Array): true {
  channelOf(call, channel);
  if (!Buffer.from(randomId).toString().startsWith('ad-')) throw badRequest('AD_INVALID');
  return true;
}

/**
 * The builders leave out `randomId` because the handler makes it from the counter.
 */
type Ad = Omit<ConstructorParameters<typeof Api.SponsoredMessage>[0], 'randomId'>;

function channelAd(call: Call): Ad {
  return {
    fromId: peerNamed(call, 'ParlevoxTips'),
    channelPost: 2,
    showPeerPhoto: true,
    message: 'One small trick a day, and never the same one twice.',
    sponsorInfo: 'Paid for by people who like shortcuts.',
    additionalInfo: 'This channel has paid to be shown here.',
  };
}

/**
 * The bold entity covers the first 11 characters, "A room with", so a change to the start of the
 * text needs a new length.
 */
function botAd(call: Call): Ad {
  return {
    fromId: peerNamed(call, 'deskbot'),
    startParam: 'harbour',
    recommended: true,
    message: 'A room with a view of the boats? The front desk answers day and night.',
    entities: [new Api.MessageEntityBold({ offset: 0, length: 11 })],
  };
}

/** An ad for a private group that the reader can join. */
function inviteAd(call: Call): Ad {
  const { world, userId } = call;
  // Closed means that the reader isn't a member, and that the group has neither a username nor a
  // linked group. An invitation is then of use to the reader.
  const isClosed = ({ members, usernames, linkedId }: GroupRow) =>
    !members.has(userId) && !usernames.length && linkedId === undefined;
  const group = [...world.groups.values()].find(isClosed);
  // If the reader has joined every such group, this turn falls back to the channel's ad instead of
  // staying empty.
  if (!group) return channelAd(call);
  return {
    chatInviteHash: group.invites[0]?.hash,
    chatInvite: new Api.ChatInvite({
      megagroup: true,
      title: group.title,
      about: group.about,
      photo: world.photos.get(group.photoIds[0]) ?? new Api.PhotoEmpty({ id: 0n }),
      participantsCount: group.members.size,
    }),
    message: 'We sing on Thursdays, and nobody minds a wrong note.',
  };
}

function siteAd({ world }: Call): Ad {
  // Takes the first photo in the map's order. Without photos it is undefined, and the page goes
  // out without one.
  const [photo] = world.photos.values();
  return {
    webpage: new Api.SponsoredWebPage({ url: 'https://example.org/umbrellas', siteName: 'Umbrellas & Sons', photo }),
    showPeerPhoto: true,
    message: 'It will rain on Thursday. It always does.',
    buttonText: 'See the umbrellas',
  };
}

function appAd({ world }: Call): Ad {
  // The assertions here and on the next line need a world with a user `tablebot` whose first photo
  // is stored.
  const bot = world.user(idOf(world.findByUsername('tablebot')!))!;
  const photo = world.photos.get(bot.photoIds[0])!;
  const app = { id: 1n, accessHash: 1n, shortName: 'book', title: 'Book a table', description: 'In two minutes.' };
  return {
    fromId: toPeer(userKey(bot.id)),
    app: new Api.BotApp({ ...app, photo }),
    message: 'Two tables by the window are still free tonight.',
    buttonText: 'Choose one',
  };
}

/**
 * Gives undefined for a name that nobody has, and the ad then carries no `fromId`.
 */
function peerNamed({ world }: Call, username: string): Api.TypePeer | undefined {
  const key = world.findByUsername(username);
  return key && toPeer(key);
}
