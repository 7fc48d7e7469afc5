/*
 * Finds inline bots, loads their results for a query and sends a chosen result to a chat. The bot
 * that fetchInlineBot returns is the input of fetchInlineBotResults, whose results each carry the
 * query id that sendInlineBotResult needs beside the result's own id. The next page is loaded by
 * passing nextOffset back as the offset.
 */
import type { Destination } from '../../../../shared/localMessages/localMessages';
import type { AppUser } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppChat } from '../../builders/chats';
import { takeInlineResult } from '../../builders/inlineResults';
import { type PeerReference, toInputPeer, toInputUser } from '../../builders/input/inputPeers';
import { toAppUser } from '../../builders/users';
import { invokeRequest } from '../../client';
import { GIF_BOT_USERNAME } from '../../constants';
import { noteDraftSent } from '../../drafts';
import { addUserToLocalDb } from '../../localDb';
import { randomLong } from '../../randomIds';
import { takeUsers } from '../answeredPeers';
import { toDestinationFields } from '../messages/destination';
import { sendNewMessage } from '../newMessages';

/** Returns `undefined` if the username doesn't belong to an inline bot. */
export async function fetchInlineBot({ username }: { username: string }) {
  const answer = await invokeRequest(new Api.contacts.ResolveUsername({ username }), { shouldIgnoreErrors: true });
  const bot = answer?.users[0];
  // A failed request or an empty list of users leaves bot undefined, which the first check also
  // catches. Nothing is stored before all three checks have passed.
  if (!(bot instanceof Api.User) || !bot.bot || !bot.botInlinePlaceholder) return undefined;

  addUserToLocalDb(bot);
  // One protocol user gives two records, because a bot is both a user and the private chat with
  // it.
  return { user: toAppUser(bot), chat: toAppChat(bot) };
}

export async function fetchInlineBotResults({
  bot,
  chat,
  query,
  offset = '',
}: {
  bot: Pick<AppUser, 'id' | 'accessHash' | 'usernames' | 'botPlaceholder'>;
  chat: PeerReference;
  query: string;
  offset?: string;
}) {
  const answer = await invokeRequest(
    new Api.messages.GetInlineBotResults({
      bot: toInputUser(bot),
      peer: toInputPeer(chat),
      query,
      offset,
    }),
  );
  if (!answer) return undefined;

  const { gallery, nextOffset, switchPm, switchWebview, cacheTime } = answer;
  // Query ids are 64-bit and can exceed what a number holds exactly, so the page gets a string.
  // For example, -7n becomes "-7", and sendInlineBotResult turns it back with BigInt.
  const queryId = answer.queryId.toString();
  // After its last page, this bot would start again from the first.
  const isLastPage = nextOffset === '0' && bot.usernames?.[0]?.username === GIF_BOT_USERNAME;
  // With the offset "0", the GIF bot's page ends in an empty string, while another bot's keeps
  // "0". The check reads only the first username.
  return {
    isGallery: Boolean(gallery),
    help: bot.botPlaceholder,
    nextOffset: isLastPage ? '' : nextOffset,
    switchPm: switchPm && { text: switchPm.text, startParam: switchPm.startParam },
    switchWebview: switchWebview && { text: switchWebview.text, url: switchWebview.url },
    users: takeUsers(answer.users),
    results: answer.results.map((result) => takeInlineResult(result, queryId)),
    cacheTime,
  };
}

/** Resolves to whether the server has accepted the message. */
export async function sendInlineBotResult({
  resultId,
  queryId,
  scheduleDate,
  ...destination
}: Omit<Destination, 'scheduledAt'> & { resultId: string; queryId: string; scheduleDate?: number }) {
  // Runs before the request, so the draft counts as sent even if the server then refuses the
  // message.
  noteDraftSent(destination);
  // The page's scheduleDate is renamed here, because toDestinationFields takes it as scheduledAt.
  // Each call draws a new random id, so calling again sends another message.
  const messageId = await sendNewMessage(
    new Api.messages.SendInlineBotResult({
      ...toDestinationFields({ ...destination, scheduledAt: scheduleDate }),
      randomId: randomLong(),
      queryId: BigInt(queryId),
      id: resultId,
    }),
  );
  return messageId !== undefined;
}
