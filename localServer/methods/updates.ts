/*
 * Lets a client catch up after a gap. The state and both kinds of difference are computed in
 * `world/sequence` from the `pts` that the client last saw; this code supplies the running calls
 * and, for channels, a snapshot to fall back on.
 */
import { Api } from '../schema';
import { dialogView } from '../views/dialogViews';
import { messageView } from '../views/messageViews';
import { withPeers } from '../views/peerViews';
import { channelDifference, difference, stateOf } from '../world/sequence';
import { runningCalls } from './calls/phoneCalls';
import { channelOf } from './inputs';
import type { On } from './registry';

/** Updates that a client has missed. */
export function addUpdateMethods(on: On): void {
  on(Api.updates.GetState, (_request, call) => stateOf(call.world, call.userId));

  on(Api.updates.GetDifference, ({ pts, date }, call) =>
    difference(call.world, call.userId, pts, date, runningCalls(call)),
  );

  on(Api.updates.GetChannelDifference, ({ channel, pts }, call) => {
    const { world, userId } = call;
    const group = channelOf(call, channel);
    // The snapshot is passed as a function, so its views are built only when `channelDifference`
    // calls it. It replaces the missed updates with the dialog and its top message, or no message
    // if there is none.
    return channelDifference(world, userId, group.key, pts, () => {
      const dialog = world.openDialog(userId, group.key);
      const top = world.topMessage(dialog);
      const messages = top ? [messageView(world, userId, top)] : [];
      return new Api.updates.ChannelDifferenceTooLong({
        final: true,
        dialog: dialogView(world, dialog),
        messages,
        ...withPeers(world, userId, messages, [group.key]),
      });
    });
  });
}
