/*
 * Answers requests for a group's full details by resolving the input to a row and handing it to
 * `fullGroup`.
 */
import { Api } from '../../schema';
import { channelOf, chatOf } from '../inputs';
import type { On } from '../registry';
import { fullGroup } from './groupViews';

export function addFullChatMethods(on: On): void {
  on(Api.messages.GetFullChat, ({ chatId }, call) => fullGroup(call, chatOf(call, chatId)));

  on(Api.channels.GetFullChannel, ({ channel }, call) => fullGroup(call, channelOf(call, channel)));
}
