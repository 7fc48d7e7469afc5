import { Api } from '../../schema';
import { channelOf, chatOf } from '../inputs';
import type { On } from '../registry';
import { fullGroup } from './groupViews';

/** All that is known about one group or channel. */
export function addFullChatMethods(on: On): void {
  on(Api.messages.GetFullChat, ({ chatId }, call) => fullGroup(call, chatOf(call, chatId)));

  on(Api.channels.GetFullChannel, ({ channel }, call) => fullGroup(call, channelOf(call, channel)));
}
