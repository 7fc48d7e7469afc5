/*
 * Changes the caller's own name, bio and online status. Names and bio are announced through
 * `userChanged`, and the status through `statusChanged`, which works it out for each reader.
 */
import { Api } from '../../schema';
import { statusView, userView } from '../../views/peerViews';
import { awaitedBy } from '../../world/scheduling';
import type { News } from '../../world/sequence';
import type { UserRow } from '../../world/types';
import type { World } from '../../world/world';
import { badRequest } from '../failure';
import { limitOf } from '../limits';
import type { On } from '../registry';
import { acquaintances, userChanged } from './people';

export function addOwnProfileMethods(on: On): void {
  on(Api.account.UpdateProfile, ({ firstName, lastName, about }, call) => {
    const { user } = call;
    if (firstName !== undefined && !firstName.trim()) throw badRequest('FIRSTNAME_INVALID');
    if (about && about.length > limitOf(user, 'aboutLength')) throw badRequest('ABOUT_TOO_LONG');
    // `??` keeps the old value just for a missing field, so an empty string clears the last name
    // or the bio.
    user.firstName = firstName ?? user.firstName;
    user.lastName = lastName ?? user.lastName;
    user.about = about ?? user.about;
    userChanged(call, user);
    return userView(call.world, user.id, user);
  });

  on(Api.account.UpdateStatus, ({ offline }, call) => {
    const { user, server } = call;
    // The device is noted before the others are asked about, or it would still count as in use
    // when it goes offline.
    server.devices.noteWatched(call.caller.key, !offline);
    // The user stays online as long as another device is in use.
    if (offline && server.devices.isAnyWatched(user.id)) return true;
    // Zero stands for being online now, and any other value is the time when the user left.
    user.lastSeen = offline ? call.world.now() : 0;
    call.world.users.changed(user.id);
    statusChanged(call.world, call.news, user);
    // Some scheduled messages wait until this user comes online, so they are sent now.
    if (!offline) server.sendScheduled(call.news, awaitedBy(call.world, user.id));
    return true;
  });
}

export function statusChanged(world: World, news: News, user: UserRow): void {
  for (const readerId of acquaintances(world, user.id)) {
    if (readerId === user.id) continue;
    news.tell(readerId, new Api.UpdateUserStatus({ userId: user.id, status: statusView(world, readerId, user) }));
  }
}
