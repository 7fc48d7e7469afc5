/*
 * Manages the caller's contacts and close friends, which are stored in the caller's account and
 * not with the people concerned. The handlers change the `contacts` map first and then call
 * `contactChanged`, which builds the new settings from that map.
 */
import { Api } from '../../schema';
import { userView, withPeers } from '../../views/peerViews';
import { toPeer, userKey } from '../../world/peers';
import { audienceChanged } from '../../world/storyNews';
import type { UserRow } from '../../world/types';
import { badRequest } from '../failure';
import { userOf } from '../inputs';
import type { Call, On } from '../registry';
import { peerSettings } from './people';

export function addContactMethods(on: On): void {
  on(Api.contacts.GetContacts, (_request, call) => {
    const { world, userId } = call;
    // An id without a user record becomes an empty array, which `flatMap` drops.
    const users = [...world.account(userId).contacts.keys()].flatMap((id) => world.user(id) ?? []);
    return new Api.contacts.Contacts({ users: users.map((user) => userView(world, userId, user)) });
  });

  on(Api.contacts.ImportContacts, ({ contacts }, call) => {
    const { world, userId } = call;
    const account = world.account(userId);
    const imported = contacts.flatMap(({ clientId, phone, firstName, lastName }) => {
      const user = world.findByPhone(phone);
      if (!user) {
        // Numbers without an account are remembered by their digits alone, so "+1 (23) 45" becomes
        // "12345". The map is copied because it may not exist yet; a number that is imported again
        // gets the newer name.
        account.awaited = new Map(account.awaited).set(phone.replace(/\D/g, ''), { firstName, lastName });
        return [];
      }
      // The old entry is spread first, so that renaming a contact keeps its other fields, such as
      // the personal photo.
      account.contacts.set(user.id, { ...account.contacts.get(user.id), firstName, lastName });
      contactChanged(call, user);
      return new Api.ImportedContact({ userId: user.id, clientId });
    });
    world.accounts.changed(userId);
    return new Api.contacts.ImportedContacts({ imported, users: withPeers(world, userId, imported).users });
  });

  on(Api.contacts.AddContact, ({ id, firstName, lastName }, call) => {
    const { world, news, userId } = call;
    const user = userOf(call, id);
    if (!firstName.trim()) throw badRequest('CONTACT_NAME_EMPTY');
    const known = world.account(userId).contacts.get(user.id);
    world.account(userId).contacts.set(user.id, { ...known, firstName, lastName });
    world.accounts.changed(userId);
    contactChanged(call, user);
    return news.answer(userId);
  });

  on(Api.contacts.DeleteContacts, ({ id }, call) => {
    const { world, news, userId } = call;
    for (const input of id) {
      const user = userOf(call, input);
      world.account(userId).contacts.delete(user.id);
      contactChanged(call, user);
    }
    world.accounts.changed(userId);
    return news.answer(userId);
  });

  on(Api.contacts.EditCloseFriends, ({ id }, call) => {
    // The list in the request replaces the old one completely, so anybody left out of it stops
    // being a close friend.
    call.world.account(call.userId).closeFriends = new Set(id);
    call.world.accounts.changed(call.userId);
    audienceChanged(call.world, call.news, call.userId);
    return true;
  });
}

/** Shows the changed name on all devices, and updates the bar that asks about strangers. */
function contactChanged(call: Call, { id }: UserRow): void {
  const peer = userKey(id);
  call.news.tell(
    call.userId,
    new Api.UpdatePeerSettings({ peer: toPeer(peer), settings: peerSettings(call, peer) }),
    new Api.UpdateUser({ userId: id }),
  );
}
