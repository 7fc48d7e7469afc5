/*
 * Renders nothing; its effects request data through actions. The first effect waits for
 * waitForFreeLine once the app is synced and then sets isLineFree, which the other effects all
 * require. Each of those adds its own conditions and hands its requests to runWhenIdle. withGlobal
 * supplies the conditions, so a tab that becomes the master later starts the loads at that moment.
 */
import { waitForFreeLine } from '../../../app/freeLine';
import { memo, runWhenIdle, useDeferredEffect, useState } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsCurrentUserPremium, selectTabRecord } from '../../../global/selectors';
import { BASE_EMOJI_KEYWORD_LANG } from '../../../shared/constants';

type StateProps = {
  isMasterTab: boolean;
  isSynced: boolean;
  isPremium: boolean;
  language: string;
  addedSetIds?: readonly string[];
  addedCustomEmojiIds?: readonly string[];
};

/**
 * Loads stickers, emoji and reactions for the composer. The master tab does this for all tabs, after the chats and what
 * the user has opened first.
 */
const StickerLoads = ({ isMasterTab, isSynced, isPremium, language, addedSetIds, addedCustomEmojiIds }: StateProps) => {
  const [isLineFree, setIsLineFree] = useState(false);
  useDeferredEffect(() => {
    // Nothing sets this back to false, so after a later sync the loads do not wait for the line
    // again.
    if (isSynced) void waitForFreeLine().then(() => setIsLineFree(true));
  }, [isSynced]);

  useDeferredEffect(() => {
    if (!isMasterTab || !isSynced || !isLineFree) return;

    runWhenIdle(() => {
      const actions = getActions();
      actions.loadAvailableReactions();
      actions.loadTopReactions();
      actions.loadRecentReactions();
      actions.loadAnimatedEmojis();
      actions.loadTopInlineBots();
      actions.loadGenericEmojiEffects();
      actions.loadEmojiKeywords({ language: BASE_EMOJI_KEYWORD_LANG });
      actions.loadPremiumGifts();
      actions.loadDefaultTopicIcons();
      actions.loadFeaturedEmojiStickers();
    });
  }, [isMasterTab, isSynced, isLineFree]);

  useDeferredEffect(() => {
    // There is no test of isSynced here, but the line only becomes free after a first sync.
    if (!isMasterTab || !isPremium || !isLineFree) return;

    runWhenIdle(() => {
      const actions = getActions();
      actions.loadDefaultStatusIcons();
      actions.loadRecentEmojiStatuses();
      actions.loadPremiumSetStickers();
    });
  }, [isMasterTab, isPremium, isLineFree]);

  useDeferredEffect(() => {
    // The base language is already requested above, so a user of that language causes one request
    // for keywords and not two.
    if (isMasterTab && isLineFree && language !== BASE_EMOJI_KEYWORD_LANG)
      runWhenIdle(() => getActions().loadEmojiKeywords({ language }));
  }, [isMasterTab, isLineFree, language]);

  useDeferredEffect(() => {
    if (!isMasterTab || !isSynced || !isLineFree) return;

    runWhenIdle(() => {
      const actions = getActions();
      // An empty array counts as known here. While either list is undefined, the sets themselves
      // are requested; once both lists are in the global state, the effect runs again and takes
      // the first branch.
      if (addedSetIds && addedCustomEmojiIds) {
        actions.loadAddedStickers();
      } else {
        actions.loadStickerSets();
        actions.loadFavoriteStickers();
      }
    });
  }, [isMasterTab, isSynced, isLineFree, addedSetIds, addedCustomEmojiIds]);

  return undefined;
};

export default memo(
  withGlobal(
    (global): StateProps => ({
      isMasterTab: selectTabRecord(global).isMasterTab,
      isSynced: Boolean(global.isSynced),
      isPremium: selectIsCurrentUserPremium(global),
      language: global.settings.byKey.language,
      addedSetIds: global.stickers.added.setIds,
      addedCustomEmojiIds: global.customEmojis.added.setIds,
    }),
  )(StickerLoads),
);
