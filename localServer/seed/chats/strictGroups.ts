/*
 * Sets up limits that a client has to respect: a slow mode, a ban on some kinds of content, a
 * group that Ada can't see from within, and a person who takes no voice messages. The limits are
 * set on the rows at once, while each group's creation and a first text by its creator wait for
 * the timeline.
 */
import { Api } from '../../schema';
import { place } from '../../world/posting';
import { DAY, HOUR, MINUTE, makeGroup, planCreation, type Setting } from '../setting';

/** Groups and people who don't accept every kind of message. */
export function planStrictGroups({ server, people, timeline, now }: Setting): void {
  const { world } = server;
  const { ada, ben, clara, farah, gus, hana, ivo, june, kofi } = people;

  const slow = makeGroup(
    server,
    { title: 'Slow Lane', creatorId: ben.id, isChannel: true },
    [ben, ada, clara, kofi],
    26,
  );
  slow.about = 'One message every half minute. Think first.';
  slow.slowModeSeconds = 30;

  // linksOfAllKinds in waysIn.ts finds this group by its title, so the two have to change
  // together.
  const quiet = makeGroup(server, { title: 'Quiet Corner', creatorId: june.id, isChannel: true }, [june, ada, ben], 27);
  quiet.about = 'Words only, please.';
  // True means forbidden here, and an `untilDate` of 0 sets no end to the ban.
  quiet.defaultRights = new Api.ChatBannedRights({ sendStickers: true, sendGifs: true, sendPolls: true, untilDate: 0 });

  // Ada isn't a member of this group. She has only got an invitation.
  const choir = makeGroup(
    server,
    { title: 'Evening Choir', creatorId: farah.id, isChannel: true },
    [farah, gus, ivo],
    28,
  );
  choir.about = 'Thursdays at seven, in the old mill.';

  for (const [group, text] of [
    [slow, 'No hurry.'],
    [quiet, 'Shh.'],
    [choir, 'Bring the green song book.'],
  ] as const) {
    planCreation(server, timeline, group, now - 9 * DAY);
    const draft = { to: group.key, senderId: group.creatorId, text };
    timeline.at(now - 8 * DAY + HOUR + MINUTE, (date) => place(world, { ...draft, date }));
  }
  world.account(hana.id).privacy.set('VoiceMessages', [new Api.PrivacyValueDisallowAll()]);
}
