/*
 * Loads the bots of the attachment menu, as a whole list or one at a time, and switches a single
 * bot on or off. Both loaders turn the protocol's bots into app records and pass the users of the
 * answer through takeUsers. The hash of the list crosses to the page as a decimal string, so that
 * a later call can send it back as a bigint.
 */
import { indexByKey } from '../../../../shared/collections';
import { Api } from '../../../kordex';
import { toAppAttachBot } from '../../builders/bots';
import { type PeerReference, toInputUser } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { takeUsers } from '../answeredPeers';

export async function loadAttachBots({ hash = '0' }: { hash?: string } = {}) {
  const answer = await invokeRequest(new Api.messages.GetAttachMenuBots({ hash: BigInt(hash) }));
  // Any other answer, or none, gives undefined. That differs from an empty menu, which has a hash
  // and no bots.
  return answer instanceof Api.AttachMenuBots
    ? {
        hash: answer.hash.toString(),
        bots: indexByKey(answer.bots.map(toAppAttachBot), 'id'),
        users: takeUsers(answer.users),
      }
    : undefined;
}

export async function loadAttachBot({ bot }: { bot: PeerReference }) {
  // The caller tells the user if the bot can't be added to the menu.
  const request = new Api.messages.GetAttachMenuBot({ bot: toInputUser(bot) });
  const answer = await invokeRequest(request, { shouldIgnoreErrors: true });
  return answer && { bot: toAppAttachBot(answer.bot), users: takeUsers(answer.users) };
}

export function toggleAttachBot({
  bot,
  isWriteAllowed,
  isEnabled,
}: {
  bot: PeerReference;
  isWriteAllowed?: boolean;
  isEnabled: boolean;
}) {
  return invokeRequest(
    new Api.messages.ToggleBotInAttachMenu({
      bot: toInputUser(bot),
      writeAllowed: isWriteAllowed,
      enabled: isEnabled,
    }),
  );
}
