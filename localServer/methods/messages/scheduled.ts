/*
 * Lists, sends and deletes the messages that the caller has scheduled in a chat. Every handler
 * starts from `scheduledOf` for this caller and peer, and the two that change something pass
 * `call.news` along before they build the answer from it.
 */
import { Api } from '../../schema';
import { dropScheduled, scheduledOf } from '../../world/scheduling';
import { peerOf } from '../inputs';
import type { On } from '../registry';
import { contentsOf } from './pages';

export function addScheduledMessageMethods(on: On): void {
  on(Api.messages.GetScheduledHistory, ({ peer: input }, call) => {
    const peer = peerOf(call, input);
    const messages = scheduledOf(call.world, call.userId, peer).map(({ message }) => message);
    return new Api.messages.Messages(contentsOf(call, messages));
  });

  on(Api.messages.SendScheduledMessages, ({ peer: input, id }, call) => {
    const peer = peerOf(call, input);
    // Ids that aren't among the caller's scheduled messages in this chat are ignored without an
    // error.
    const rows = scheduledOf(call.world, call.userId, peer).filter((row) => id.includes(row.id));
    call.server.sendScheduled(call.news, rows);
    return call.news.answer(call.userId);
  });

  on(Api.messages.DeleteScheduledMessages, ({ peer: input, id }, call) => {
    const peer = peerOf(call, input);
    const removed = scheduledOf(call.world, call.userId, peer).filter((row) => id.includes(row.id));
    dropScheduled(call.world, call.news, removed);
    return call.news.answer(call.userId);
  });
}
