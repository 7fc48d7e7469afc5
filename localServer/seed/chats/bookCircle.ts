/*
 * Sets up a public book group with ten members and protected content, and fills it with talk. The
 * group's row is made first, because planning its creation and its messages both need it. The
 * creation is planned for 60 days ago, before the written lines.
 */
import { DAY, HOUR, makeGroup, planCreation, type Setting } from '../setting';
import { type Line, pastTalk, planLines } from './talk';

export function planBookCircle(setting: Setting): void {
  const { server, timeline, now } = setting;
  const { ada, ben, clara, farah, gus, hana, ivo, lena, milo, nora } = setting.people;
  const members = [clara, ada, ben, farah, gus, hana, ivo, lena, milo, nora];
  const group = makeGroup(server, { title: 'Book Circle', creatorId: clara.id, isChannel: true }, members, 'books');
  group.about = 'One book a month. What is said here stays here.';
  group.protectsContent = true;
  group.usernames = [{ name: 'book_circle', isActive: true, isEditable: true }];
  planCreation(server, timeline, group, now - 60 * DAY);

  const plan: Line[] = [
    [milo, 'I finished it on the ferry and missed my stop. Twice.', { pause: 9 * HOUR }],
    [clara, 'High praise.'],
    [ivo, 'Was I the only one who trusted the lighthouse keeper?'],
    [nora, 'Yes.', { answers: 1 }],
    [farah, 'Yes.', { answers: 2, liked: '😁' }],
    [ada, 'I trusted him until the soup.'],
    [gus, 'The soup recipe works, by the way. Page 212. More salt.', { liked: '🔥' }],
    [lena, 'Next time something with mountains, please.'],
    [hana, 'Or with birds.'],
    [ben, 'Or with pictures.'],
    [clara, 'I have heard you all, and found one with mountains, birds AND a map.'],
    [
      clara,
      'This month: The Long Way Down the River. We meet on the 28th. Who has room for ten people and a cake?',
      { isPinned: true },
    ],
  ];
  // The talk from pastTalk goes before the written lines, so the pinned announcement stays the
  // last entry of the list. The end time passed here is 25 hours before now.
  planLines(setting, group, [...pastTalk(setting, members, 100), ...plan], now - 25 * HOUR);
}
