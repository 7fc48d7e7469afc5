/*
 * Turns the sticker lists in global state into sections for `StickerSetPicker` and handles what is
 * chosen there. Memos derive the sections from the props, while effects request the recent
 * stickers and those of the chat's set. Clicks and the sending items of the context menu both pass
 * through `select`, which either opens the premium modal or hands the sticker to the caller. The
 * menu finds its sticker in the same `sets` that are displayed.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import {
  selectChat,
  selectChatFullInfo,
  selectIsCurrentUser,
  selectIsCurrentUserPremium,
  selectShouldLoopStickers,
} from '../../../../global/selectors';
import { joinClassNames } from '../../../../shared/classNames';
import { dedupeByField, dropFalsy } from '../../../../shared/collections';
import {
  CHAT_STICKER_SET_ID,
  FAVORITE_SYMBOL_SET_ID,
  PREMIUM_STICKER_SET_ID,
  RECENT_SYMBOL_SET_ID,
} from '../../../../shared/constants';
import type { AppChat, AppSticker, AppStickerSet } from '../../../../shared/types';
import Icon from '../../../ui/Icon';
import type { ContextMenuAction } from '../../../ui/menus/contextActions';
import Avatar from '../../avatar/Avatar';
import PremiumIcon from '../../peers/PremiumIcon';
import { getSendingActions } from '../sendingActions';
import StickerMenu from './StickerMenu';
import StickerSetPicker from './StickerSetPicker';
import type { SymbolSet } from './symbolSets';
import './StickerPicker.scss';

type OwnProps = {
  className?: string;
  chatId: string;
  /**
   * If false, a notice takes the place of the picker and the recent stickers aren't requested.
   */
  canSendStickers: boolean;
  noContextMenus?: boolean;
  onStickerSelect: (sticker: AppSticker, isSilent?: boolean, shouldSchedule?: boolean) => void;
  /** Called when the user looks through the stickers. */
  onBrowse: () => void;
  onContextMenuToggle?: (isOpen: boolean) => void;
};

type StateProps = {
  chat?: AppChat;
  /**
   * Undefined while the chat's full info is missing, or if it names no set.
   */
  chatSetId?: string;
  favorite: AppSticker[];
  recent: AppSticker[];
  premium: AppSticker[];
  setsById: Record<string, AppStickerSet>;
  addedSetIds?: string[];
  canAnimate: boolean;
  isSavedMessages: boolean;
  isCurrentUserPremium: boolean;
};

/** Offers favourite and recent stickers, followed by those of the chat and of the user's sets. */
const StickerPicker = ({
  className,
  canSendStickers,
  noContextMenus,
  chat,
  chatSetId,
  favorite,
  recent,
  premium,
  setsById,
  addedSetIds,
  canAnimate,
  isSavedMessages,
  isCurrentUserPremium,
  onStickerSelect,
  onBrowse,
  onContextMenuToggle,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();

  // Depends on the permission, so the request is also made if sending becomes allowed after
  // mounting. `onBrowse` is called here too, before any mouse movement.
  useDeferredEffect(() => {
    if (!canSendStickers) return;
    getActions().loadRecentStickers();
    onBrowse();
  }, [canSendStickers]);

  // Stays undefined until the ids are known. Ids without an entry in `setsById` are left out.
  const addedSets = useMemo(
    () => addedSetIds?.flatMap((id) => (setsById[id] as AppStickerSet | undefined) ?? []),
    [addedSetIds, setsById],
  );
  const chatSet = chatSetId === undefined ? undefined : (setsById[chatSetId] as AppStickerSet | undefined);

  // The section made from this set below has no `accessHash`, so `StickerSet` won't load its
  // stickers and this effect has to. Once they are there, the check on `stickers` prevents another
  // request.
  useDeferredEffect(() => {
    if (!chatSet || chatSet.stickers) return;
    getActions().loadStickers({ stickerSetInfo: { id: chatSet.id, accessHash: chatSet.accessHash } });
  }, [chatSet]);

  const sets = useMemo((): SymbolSet[] | undefined => {
    // The favourite and recent sections wait for the added sets too, so the list doesn't start
    // with only a part of its sections.
    if (!addedSets) return undefined;

    // Effect stickers of the added sets come before those of the premium set, and a sticker found
    // in both is shown once. Without a subscription the list is empty, so the filter at the end
    // removes the section.
    const effectStickers = isCurrentUserPremium
      ? [...addedSets.flatMap(({ stickers = [] }) => stickers.filter(({ hasEffect }) => hasEffect)), ...premium]
      : [];
    const ownSets: SymbolSet[] = [
      {
        id: FAVORITE_SYMBOL_SET_ID,
        title: translate('FavoriteStickers'),
        cover: <Icon name="favorite" />,
        stickers: favorite,
      },
      {
        id: RECENT_SYMBOL_SET_ID,
        title: translate('RecentStickers'),
        cover: <Icon name="recent" />,
        stickers: recent,
        clearQuestion: translate('ClearRecentStickersAlertMessage'),
        // `StickerSet` shows its clear button and the remove buttons on stickers only for sets
        // with these two handlers.
        onClear: () => getActions().clearRecentStickers(),
        onRemove: (sticker) => getActions().removeRecentSticker({ sticker }),
      },
      {
        id: PREMIUM_STICKER_SET_ID,
        title: translate('PremiumStickers'),
        cover: <PremiumIcon withGradient />,
        stickers: dedupeByField(effectStickers, 'id'),
      },
    ];
    // The fixed id keeps this section apart from the same set among the added ones, so the menu
    // can tell in which of them a sticker was pressed. `count` gives the size before the stickers
    // are loaded.
    const chatSets = chatSet && {
      id: CHAT_STICKER_SET_ID,
      title: translate('GroupStickers'),
      cover: <Avatar peer={chat} size="small" />,
      count: chatSet.count,
      stickers: chatSet.stickers,
    };
    // Only the first three sections are dropped when empty; the chat's set stays while its
    // stickers load. With no favourites, two recent stickers and no subscription, the order is
    // recent, chat, added sets.
    return [...ownSets.filter(({ stickers }) => stickers?.length), ...(chatSets ? [chatSets] : []), ...addedSets];
  }, [favorite, recent, premium, chatSet, chat, addedSets, isCurrentUserPremium, translate]);

  // Depends on the subscription alone. The chat with oneself sets `hasPremium` below, but doesn't
  // unlock stickers with an effect.
  const isLocked = (sticker: AppSticker) => Boolean(sticker.hasEffect) && !isCurrentUserPremium;

  const select = useStableCallback((sticker: AppSticker, isSilent?: boolean, shouldSchedule?: boolean) => {
    if (isLocked(sticker)) {
      getActions().openPremiumModal({ initialSection: 'premium_stickers' });
      return;
    }
    onStickerSelect(sticker, isSilent, shouldSchedule);
  });

  // `setId` is the section id that `StickerMenu` reads from the DOM. If the section is unknown or
  // the sticker has left it in the meantime, the menu gets no items.
  const getMenuActions = useStableCallback((stickerId: string, setId?: string): ContextMenuAction[] => {
    const sticker = sets?.find(({ id }) => id === setId)?.stickers?.find(({ id }) => id === stickerId);
    if (!sticker) return [];

    const { faveSticker, unfaveSticker, openStickerSet, removeRecentSticker } = getActions();
    const isFavorite = favorite.some(({ id }) => id === stickerId);
    // Conditions that don't hold leave `false` in the array, which `dropFalsy` takes out. One of
    // the two favourite items therefore remains, and the last item appears only in the recent
    // section.
    return dropFalsy<ContextMenuAction>([
      isFavorite && {
        title: translate('Stickers.RemoveFromFavorites'),
        icon: 'favorite',
        handler: () => unfaveSticker({ sticker }),
      },
      !isFavorite && {
        title: translate('Stickers.AddToFavorites'),
        icon: 'favorite',
        handler: () => faveSticker({ sticker }),
      },
      ...(isLocked(sticker)
        ? []
        : getSendingActions(translate, isSavedMessages, (isSilent, shouldSchedule) =>
            select(sticker, isSilent, shouldSchedule),
          )),
      {
        title: translate('ViewPackPreview'),
        icon: 'stickers',
        handler: () => openStickerSet({ stickerSetInfo: sticker.stickerSetInfo }),
      },
      setId === RECENT_SYMBOL_SET_ID && {
        title: translate('DeleteFromRecent'),
        icon: 'delete',
        handler: () => removeRecentSticker({ sticker }),
      },
    ]);
  });

  // `StickerMenu` reads `ref` when it mounts, so it must only be rendered together with the
  // element that sets it, as below.
  if (!canSendStickers) return <div className="picker-disabled">{translate('ErrorSendRestrictedStickersAll')}</div>;
  return (
    <div ref={ref} className={joinClassNames('StickerPicker', className)}>
      <StickerSetPicker
        sets={sets}
        emptyText={translate('NoStickers')}
        noPlay={!canAnimate}
        hasPremium={isCurrentUserPremium || isSavedMessages}
        isCurrentUserPremium={isCurrentUserPremium}
        onSelect={select}
        onMouseMove={onBrowse}
      />
      {!noContextMenus && <StickerMenu containerRef={ref} getActions={getMenuActions} onToggle={onContextMenuToggle} />}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const { favorite, recent, premiumSet, setsById, added } = global.stickers;
    return {
      chat: selectChat(global, chatId),
      chatSetId: selectChatFullInfo(global, chatId)?.stickerSet?.id,
      favorite: favorite.stickers,
      recent: recent.stickers,
      premium: premiumSet.stickers,
      setsById,
      addedSetIds: added.setIds,
      canAnimate: selectShouldLoopStickers(global),
      isSavedMessages: selectIsCurrentUser(global, chatId),
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
    };
  })(StickerPicker),
);
