import { Api } from '../../schema';
import { notifySettingsOf } from '../../views/dialogViews';
import { withPeers } from '../../views/peerViews';
import { toPeer } from '../../world/peers';
import type { PeerKey } from '../../world/types';
import { peerOf } from '../inputs';
import type { Call, On } from '../registry';
import { change } from './privacy';

export function addNotificationMethods(on: On): void {
  on(Api.account.GetNotifySettings, ({ peer }, call) =>
    notifySettingsOf(call.world, call.userId, notifyName(call, peer)),
  );

  on(Api.account.UpdateNotifySettings, ({ peer, settings }, call) => {
    const { world, news, userId } = call;
    const name = notifyName(call, peer);
    const former = notifySettingsOf(world, userId, name);
    const changed = new Api.PeerNotifySettings({
      showPreviews: settings.showPreviews ?? former.showPreviews,
      silent: settings.silent ?? former.silent,
      muteUntil: settings.muteUntil ?? former.muteUntil,
      otherSound: former.otherSound,
    });
    world.account(userId).notify.set(name, changed);
    world.accounts.changed(userId);
    news.tell(userId, new Api.UpdateNotifySettings({ peer: notifyPeer(name), notifySettings: changed }));
    return true;
  });

  on(Api.account.GetNotifyExceptions, (_request, call) => {
    const { world, userId } = call;
    const updates = [...world.account(userId).notify]
      .filter(([name]) => name.includes(':'))
      .map(([name, notifySettings]) => new Api.UpdateNotifySettings({ peer: notifyPeer(name), notifySettings }));
    return new Api.Updates({ updates, ...withPeers(world, userId, updates), date: world.now(), seq: 0 });
  });

  on(Api.account.GetContactSignUpNotification, (_request, call) => call.world.account(call.userId).isSilentOnSignUp);

  on(Api.account.SetContactSignUpNotification, ({ silent }, call) => change(call, { isSilentOnSignUp: silent }));
}

function notifyName(call: Call, input: Api.TypeInputNotifyPeer): string {
  if (input instanceof Api.InputNotifyPeer) return peerOf(call, input.peer);
  if (input instanceof Api.InputNotifyForumTopic) return `${peerOf(call, input.peer)}/${input.topMsgId}`;
  if (input instanceof Api.InputNotifyUsers) return 'users';
  return input instanceof Api.InputNotifyChats ? 'chats' : 'broadcasts';
}

function notifyPeer(name: string): Api.TypeNotifyPeer {
  if (name === 'users') return new Api.NotifyUsers();
  if (name === 'chats') return new Api.NotifyChats();
  if (name === 'broadcasts') return new Api.NotifyBroadcasts();
  const [peer, topMsgId] = name.split('/');
  if (topMsgId) return new Api.NotifyForumTopic({ peer: toPeer(peer as PeerKey), topMsgId: Number(topMsgId) });
  return new Api.NotifyPeer({ peer: toPeer(peer as PeerKey) });
}
