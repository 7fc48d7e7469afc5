/*
 * Builds a single menu item out of two messages: readers come from the message itself, reactions
 * from the one that carries them. If reactors may be shown, they decide the icon, title and press,
 * and otherwise the readers do.
 */
import Vexel from '../../../../framework';
import { getActions, getGlobal } from '../../../../global';
import { getSenderTitle } from '../../../../global/helpers';
import { selectPeer } from '../../../../global/selectors';
import { dedupe } from '../../../../shared/collections';
import type { TranslateFunction } from '../../../../shared/translateFunction';
import type { AppMessage } from '../../../../shared/types';
import AvatarList from '../../../common/avatar/AvatarList';
import type { ContextMenuAction } from '../../../ui/menus/contextActions';
import type { MessageRights } from './messageMenuItems';

const MAX_AVATARS = 3;

/** Returns the item that tells how many people have read the message or reacted to it. A press opens the full list. */
export function getAudienceMenuItem(
  translate: TranslateFunction,
  { canShowSeenBy, canShowReactors }: MessageRights,
  { id: messageId, chatId, seenByDates }: AppMessage,
  { id: reactedId, reactions, reactors }: AppMessage,
  leave: () => void,
): ContextMenuAction {
  // Readers not loaded yet and no readers both give an empty list here. Only seenByDates tells
  // them apart.
  const readerIds = Object.keys(seenByDates ?? {});
  // One person can appear with several reactions, but should get one avatar.
  const recentReactorIds = dedupe((reactions?.recentReactions ?? []).map(({ peerId }) => peerId));
  // The cut to three comes before the lookup, so unknown peers are dropped without replacement and
  // fewer avatars may remain.
  const peers = (recentReactorIds.length ? recentReactorIds : readerIds)
    .slice(0, MAX_AVATARS)
    .flatMap((id) => selectPeer(getGlobal(), id) ?? []);

  function getReactorsTitle() {
    // The list of people may not be loaded yet.
    const count = reactors?.count ?? reactions!.results.reduce((sum, result) => sum + result.count, 0);
    // With results of 3 and 2 and no loaded list, the count is 5. If 8 people have read the
    // message and canShowSeenBy is set, the title gets both numbers, 5 and 8.
    return canShowSeenBy && readerIds.length
      ? translate('Chat.OutgoingContextMixedReactionCount', [count, readerIds.length])
      : translate('Chat.ContextReactionCount', count, 'i');
  }

  // Goes from loading to nobody, then to the name of a sole reader, then to a count. A sole reader
  // who isn't among the known peers is counted as 1 instead of named.
  function getReadersTitle() {
    if (!seenByDates) return translate('Loading');
    if (!readerIds.length) return translate('Conversation.ContextMenuNoViews');
    const onlyName = readerIds.length === 1 && peers.length && getSenderTitle(translate, peers[0]);
    return onlyName || translate('Conversation.ContextMenuSeen', readerIds.length, 'i');
  }

  function showReactors() {
    leave();
    getActions().openReactorListModal({ chatId, messageId: reactedId });
  }

  function showReaders() {
    leave();
    getActions().openSeenByModal({ chatId, messageId });
  }

  // Without reactors to show, the handler stays undefined until at least one reader is known, so
  // there is no empty list to open.
  return {
    icon: canShowReactors ? 'heart-outline' : 'group',
    title: canShowReactors ? getReactorsTitle() : getReadersTitle(),
    appendix: peers.length > 0 && <AvatarList className="avatars" peers={peers} size="micro" />,
    handler: canShowReactors ? showReactors : readerIds.length ? showReaders : undefined,
  };
}
