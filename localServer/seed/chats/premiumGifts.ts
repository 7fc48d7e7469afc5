/*
 * Sets up videos for premium features, boosts for the tips channel and gift codes, and then plans
 * samples that link to them. Codes that stand alone are written at once. The one won in a giveaway
 * waits for the timeline, because it needs the id of a message there. The tips channel is looked
 * up straight away, so it has to exist before this function is called.
 */
import { Api } from '../../schema';
import { toPeer, userKey } from '../../world/peers';
import type { Draft } from '../../world/posting';
import type { GiftCodeRow } from '../../world/types';
import { DAY, type Setting } from '../setting';
import { planSample } from './showAndTell';

const LINK = 'https://vx.example';
/** The premium features with a video. One is left out to show what a feature without a video looks like. */
const FILMED_FEATURES = [
  'more_upload',
  'faster_download',
  'voice_to_text',
  'infinite_reactions',
  'animated_emoji',
  'advanced_chat_management',
  'profile_badge',
  'animated_userpics',
  'emoji_status',
  'translations',
];
/** The channel needs one more boost for its first level. */
const TIPS_BOOSTERS = 3;

/** Gift links in every state, a channel just below its first level, and videos of premium features. */
export function planPremiumGifts(setting: Setting): void {
  const { server, people, media, timeline, now } = setting;
  const { world } = server;
  const { ben, clara, hana, neighbours } = people;
  for (const [i, feature] of FILMED_FEATURES.entries()) {
    // Two videos serve all the features in turn: even positions get the evening, odd ones the
    // tide.
    const { document } = i % 2 ? media.tide : media.evening;
    world.premiumVideos.set(feature, (document as Api.Document).id);
  }

  const tips = [...world.groups.values()].find(({ title }) => title === 'Parlevox Tips')!;
  for (const { id } of neighbours.slice(0, TIPS_BOOSTERS)) {
    // The key holds the user id, so each of the three neighbours counts as one boost of their own.
    world.boosts.set(`${id}/1`, { peer: tips.key, date: now - 5 * DAY });
  }

  const codes: Record<string, Partial<GiftCodeRow>> = {
    'A-GIFT-FOR-YOU': {},
    'USED-UP': { toId: ben.id, usedAt: now - DAY },
    'FOR-CLARA': { toId: clara.id },
  };
  for (const [slug, code] of Object.entries(codes)) {
    // The row's own fields come last and add the recipient or the date of use; an empty one stays
    // open to anybody.
    world.giftCodes.set(slug, { months: 3, date: now - 2 * DAY, from: userKey(hana.id), ...code });
  }
  timeline.at(now, () => {
    const giveaway = [...world.messages.values()].find((message) => message.media instanceof Api.MessageMediaGiveaway)!;
    // A message has an id for each place it appears in, so the number is read for the channel it
    // was sent to.
    const { to: from, ids } = giveaway;
    world.giftCodes.set('WON-IT', { months: 6, date: now - 2 * DAY, from, giveawayMessageId: ids.get(from) });
  });

  const boostPeer = toPeer(tips.key);
  // The won code is added by hand, since codes does not hold it yet. The last slug is never
  // stored, which gives a link that leads nowhere.
  const links = [...Object.keys(codes), 'WON-IT', 'NEVER-MADE'].map((slug) => `${LINK}/giftcode/${slug}`);
  // The months repeat those of the stored codes, 3 and 6, so change them together.
  const samples: Partial<Draft>[] = [
    { text: `Gift links in every state:\n${links.join('\n')}` },
    { text: `One more boost takes the tips to their first level: ${LINK}/boost/ParlevoxTips` },
    { action: new Api.MessageActionGiftPremium({ currency: 'USD', amount: 1249n, months: 3 }) },
    { action: new Api.MessageActionGiftCode({ slug: 'A-GIFT-FOR-YOU', months: 3, boostPeer }) },
    { action: new Api.MessageActionGiftCode({ slug: 'WON-IT', months: 6, viaGiveaway: true, boostPeer }) },
  ];
  for (const sample of samples) planSample(setting, () => sample);
}
