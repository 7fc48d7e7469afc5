/*
 * Shows the menu in which a reaction to a message or a story is chosen, and sends the choice. The
 * tab's record says what the reaction is for and where the menu opens. The reaction lists from the
 * global state are arranged, turned into stickers and given to either the full emoji picker or a
 * small grid. Custom emojis that are not stored yet are requested along the way, and the stickers
 * are built again when the stored emojis change.
 */
import { showPremiumEmojiHint } from '../../../../actions/stickers/premiumEmojiHint';
import Vexel, {
  memo,
  stopPropagation,
  useDeferredEffect,
  useMemo,
  useMenuPlacement,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { getChosenReactions, getStoryKey } from '../../../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectChatMessage,
  selectIsCurrentUserPremium,
  selectTabRecord,
} from '../../../../global/selectors';
import { joinClassNames } from '../../../../shared/classNames';
import { POPULAR_SYMBOL_SET_ID, RECENT_SYMBOL_SET_ID, TOP_SYMBOL_SET_ID } from '../../../../shared/constants';
import { isUserId } from '../../../../shared/peerIds';
import type {
  AppAvailableReaction,
  AppChatReactions,
  AppMessage,
  AppReaction,
  AppSticker,
} from '../../../../shared/types';
import { getOfferedReactions } from '../../../common/reactions/offeredReactions';
import { sendReactionAsMessage } from '../../../common/reactions/sendReactionAsMessage';
import CustomEmojiPicker from '../../../common/symbols/sets/CustomEmojiPicker';
import type { SymbolSet } from '../../../common/symbols/sets/symbolSets';
import { trapFocus } from '../../../ui/focus/dialogFocus';
import Icon from '../../../ui/Icon';
import Menu from '../../../ui/menus/Menu';
import ReactionsGrid from './ReactionsGrid';
import { arrangeReactions, findStickerIds, toReaction, toReactionStickers } from './reactionStickers';
import './ReactionPicker.scss';

type OwnProps = { isOpen: boolean };

type StateProps = {
  /**
   * Missing when the reaction is for a story, or when the message is not in the global state.
   */
  message?: AppMessage;
  storyPeerId?: string;
  storyId?: number;
  /** The reaction to a story is sent to its author as a message. */
  sendAsMessage?: boolean;
  /**
   * Only checked here for reactions to stories. For messages the choice goes to the action without
   * this check.
   */
  canUseCustomEmoji: boolean;
  position?: { x: number; y: number };
  enabledReactions?: AppChatReactions;
  /**
   * Chooses the full emoji picker. Otherwise the grid with the offered reactions is shown.
   */
  withCustomReactions: boolean;
  availableReactions?: AppAvailableReaction[];
  topReactions: AppReaction[];
  recentReactions: AppReaction[];
  customEmojisById: Record<string, AppSticker>;
};

/**
 * These functions are declared outside the component, so the placement hook gets the same ones on
 * each render.
 */
const getBody = () => document.body;
const getBubble = () => document.querySelector<HTMLElement>('.ReactionPicker > .bubble');
const getLayout = () => ({ withPortal: true, isDense: true });

/** The picker with all reactions that a message or a story can have. */
const ReactionPicker = ({
  isOpen,
  message,
  storyPeerId,
  storyId,
  sendAsMessage,
  canUseCustomEmoji,
  position,
  enabledReactions,
  withCustomReactions,
  availableReactions,
  topReactions,
  recentReactions,
  customEmojisById,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const contentRef = usePersistentRef<HTMLDivElement>();
  const { style } = useMenuPlacement(position, getBody, getBody, getBubble, getLayout);
  const close = useStableCallback(() => getActions().closeReactionPicker());

  // The focus is trapped only while the menu is open. What trapFocus returns serves as the cleanup
  // of the effect, which runs when the menu closes or is removed.
  useDeferredEffect(() => {
    if (!isOpen || !contentRef.current) return undefined;
    return trapFocus(contentRef.current);
  }, [isOpen]);

  const { top, others, hasRecent } = useMemo(
    () => arrangeReactions({ topReactions, recentReactions, availableReactions }),
    [topReactions, recentReactions, availableReactions],
  );

  // These are the reactions for the small grid. Unlike the lists above, they depend on what the
  // chat has enabled.
  const offered = useMemo(
    () => getOfferedReactions({ availableReactions, topReactions, enabledReactions }),
    [availableReactions, topReactions, enabledReactions],
  );

  // An empty array adds nothing in flatMap, so reactions without a document and emojis that are
  // already stored drop out. With documents 5 and 7, of which 5 is stored, only 7 remains.
  const missingIds = [...top, ...others, ...offered].flatMap(({ documentId }) =>
    documentId && !Object.hasOwn(customEmojisById, documentId) ? documentId : [],
  );
  // The array is new on each render, so the effect depends on its joined text instead. The ids 7
  // and 9 give "7,9" each time, and the request is not repeated until the ids change.
  useDeferredEffect(() => {
    if (missingIds.length) getActions().loadCustomEmojis({ ids: missingIds });
  }, [missingIds.join()]);

  const [topStickers, otherStickers, offeredStickers] = useMemo(
    () => [top, others, offered].map((list) => toReactionStickers(list, availableReactions, customEmojisById)),
    [top, others, offered, availableReactions, customEmojisById],
  );
  // The second set holds either recent or popular reactions. Only recent ones get a handler for
  // clearing.
  const firstSets = useMemo((): SymbolSet[] => {
    const sets: SymbolSet[] = [
      {
        id: TOP_SYMBOL_SET_ID,
        title: translate('Reactions'),
        cover: <Icon name="heart-outline" />,
        hasNoTitle: true,
        isEmoji: true,
        stickers: topStickers,
      },
      {
        id: hasRecent ? RECENT_SYMBOL_SET_ID : POPULAR_SYMBOL_SET_ID,
        title: translate(hasRecent ? 'RecentStickers' : 'PopularReactions'),
        cover: <Icon name="recent" />,
        isEmoji: true,
        stickers: otherStickers,
        clearQuestion: translate('ClearRecentReactionsAlertMessage'),
        onClear: hasRecent ? () => getActions().clearRecentReactions() : undefined,
      },
    ];
    // A set without stickers is dropped, or else its title and cover would stand for nothing.
    return sets.filter(({ stickers }) => stickers?.length);
  }, [topStickers, otherStickers, hasRecent, translate]);

  // Custom reactions are added by their document id, because a chosen one may belong to a set
  // outside these three lists. The others are looked up among the stickers. For a story there is
  // no message, so nothing is marked.
  const selectedIds = useMemo(() => {
    const chosen = message ? getChosenReactions(message) : [];
    const customIds = chosen.flatMap(({ documentId }) => documentId ?? []);
    return [...findStickerIds([...topStickers, ...otherStickers, ...offeredStickers], chosen), ...customIds];
  }, [message, topStickers, otherStickers, offeredStickers]);

  // The menu is closed first, so that it also closes on the paths that return early or send
  // nothing. A story is handled before a message and never falls through to it.
  const select = useStableCallback((sticker: AppSticker) => {
    close();
    const reaction = toReaction(sticker);
    if (storyPeerId && storyId) {
      // The order matters: a reaction sent as a message skips the check for Premium. Otherwise a
      // custom emoji that is not free only brings up the hint for users without Premium, while
      // reactions without a document pass.
      if (sendAsMessage) sendReactionAsMessage(reaction);
      else if (reaction.documentId && !sticker.isFree && !canUseCustomEmoji) showPremiumEmojiHint();
      else {
        const containerId = getStoryKey(storyPeerId, storyId);
        const target = { peerId: storyPeerId, storyId, containerId };
        getActions().sendStoryReaction({ ...target, reaction, shouldAddToRecent: true });
      }
      return;
    }
    // The message may have been deleted while the picker was open.
    if (!message) return;
    const { chatId, id: messageId } = message;
    getActions().toggleReaction({ chatId, messageId, reaction, shouldAddToRecent: true });
  });

  return (
    <Menu
      className={joinClassNames(
        'ReactionPicker',
        !withCustomReactions && 'with-few',
        // Stories have a dark background.
        storyId && 'component-theme-dark',
      )}
      isOpen={isOpen}
      style={style}
      noCompact
      backdropExcludedSelector=".Modal"
      withPortal
      onClose={close}
    >
      <div ref={contentRef} className="ReactionPicker-content" onKeyDown={stopPropagation}>
        {withCustomReactions ? (
          <CustomEmojiPicker
            chatId={message?.chatId ?? storyPeerId}
            firstSets={firstSets}
            selectedIds={selectedIds}
            onSelect={select}
          />
        ) : (
          <ReactionsGrid stickers={offeredStickers} selectedIds={selectedIds} onSelect={select} />
        )}
      </div>
    </Menu>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // While no picker is open the record may have no entry. The empty object then leaves all
    // targets undefined, and the rest of the function still works.
    const { reactionPicker = {} } = selectTabRecord(global);
    const { chatId, messageId, storyPeerId, storyId, sendAsMessage, position } = reactionPicker;
    const enabledReactions = chatId ? selectChatFullInfo(global, chatId)?.enabledReactions : undefined;
    // This only matters for chats that are not with a user. Such a chat gets the full picker if it
    // allows all reactions and custom ones too, whereas a chat with a user gets it regardless of
    // these settings, unless it is forbidden.
    const areCustomAllowed = enabledReactions?.type === 'all' && enabledReactions.areCustomAllowed;
    return {
      message: chatId && messageId ? selectChatMessage(global, chatId, messageId) : undefined,
      position,
      enabledReactions,
      storyPeerId,
      storyId,
      sendAsMessage,
      canUseCustomEmoji: selectIsCurrentUserPremium(global),
      withCustomReactions: storyPeerId
        ? isUserId(storyPeerId)
        : Boolean(chatId && !selectChat(global, chatId)?.isForbidden && (isUserId(chatId) || areCustomAllowed)),
      availableReactions: global.availableReactions,
      topReactions: global.topReactions,
      recentReactions: global.recentReactions,
      customEmojisById: global.customEmojis.byId,
    };
  })(ReactionPicker),
);
