import type { AppChat } from '../../../shared/types';
import { Api, type TlRequest } from '../../kordex';
import { toInputChannel } from '../builders/input/inputPeers';
import { invokeRequest } from '../client';

type NamedChat = Pick<AppChat, 'id' | 'accessHash' | 'usernames'>;

/** The chat that the names belong to. Without an id, they belong to the account itself. */
type NameOwner = { chatId?: string; accessHash?: string };

/** Errors that the page shows next to the field for the name. */
const ERRORS_OF_NAMES = ['USERNAME_PURCHASE_AVAILABLE', 'USERNAME_INVALID'];

/**
 * Checks whether a name is free. The answer has no `result` if the account can't have more public chats. With
 * `publicChat`, that limit doesn't apply, since that chat only gets another name.
 */
export async function checkChatUsername({ username, publicChat }: { username: string; publicChat?: NamedChat }) {
  const channel = publicChat ? toInputChannel(publicChat) : new Api.InputChannelEmpty();
  return check(new Api.channels.CheckUsername({ channel, username }));
}

export async function checkUsername(username: string) {
  return check(new Api.account.CheckUsername({ username }));
}

async function check(request: TlRequest<boolean>): Promise<{ result?: boolean; error?: string }> {
  try {
    return { result: await invokeRequest(request, { shouldThrow: true }) };
  } catch (error) {
    const { message } = error as Error;
    if (ERRORS_OF_NAMES.includes(message)) return { result: false, error: message };
    if (message === 'CHANNELS_ADMIN_PUBLIC_TOO_MUCH') return {};
    throw error;
  }
}

export async function updateUsername(username: string) {
  return invokeRequest(new Api.account.UpdateUsername({ username }), { shouldReturnTrue: true });
}

/** Changes the public name of a chat. An empty name makes the chat private, unless it also has bought names. */
export async function setChatUsername({ chat, username }: { chat: NamedChat; username: string }) {
  const channel = toInputChannel(chat);
  return invokeRequest(new Api.channels.UpdateUsername({ channel, username }));
}

export async function deactivateAllUsernames({ chat }: { chat: NamedChat }) {
  const channel = toInputChannel(chat);
  return invokeRequest(new Api.channels.DeactivateAllUsernames({ channel }));
}

export async function toggleUsername({
  chatId,
  accessHash,
  username,
  isActive: active,
}: NameOwner & { username: string; isActive: boolean }) {
  return invokeRequest(
    chatId
      ? new Api.channels.ToggleUsername({ channel: toInputChannel({ id: chatId, accessHash }), username, active })
      : new Api.account.ToggleUsername({ username, active }),
  );
}

export async function reorderUsernames({ chatId, accessHash, usernames: order }: NameOwner & { usernames: string[] }) {
  return invokeRequest(
    chatId
      ? new Api.channels.ReorderUsernames({ channel: toInputChannel({ id: chatId, accessHash }), order })
      : new Api.account.ReorderUsernames({ order }),
  );
}
