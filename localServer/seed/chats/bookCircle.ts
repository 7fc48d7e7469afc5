import { place } from '../../world/posting';
import { DAY, HOUR, makeGroup, planCreation, type Setting } from '../setting';
import { planChatter } from './talk';

export function planBookCircle(setting: Setting): void {
  const { server, timeline, now } = setting;
  const { ada, ben, clara, farah, gus, hana, ivo, lena, milo, nora } = setting.people;
  const members = [clara, ada, ben, farah, gus, hana, ivo, lena, milo, nora];
  const group = makeGroup(server, { title: 'Book Circle', creatorId: clara.id, isChannel: true }, members, 24);
  group.about = 'One book a month. What is said here stays here.';
  group.protectsContent = true;
  group.usernames = [{ name: 'book_circle', isActive: true, isEditable: true }];
  planCreation(server, timeline, group, now - 60 * DAY);
  planChatter(setting, group, members, 120, now - 26 * HOUR);
  timeline.at(now - 25 * HOUR, (date) => {
    const text = 'This month: The Long Way Down the River. We meet on the 28th.';
    place(server.world, { to: group.key, senderId: clara.id, date, text, isPinned: true });
  });
}
