/*
 * Decides what fills the left column and leads from one screen to another. The content state is
 * the finer one: it maps to a screen, and the contents without a screen of their own share the
 * main one, where LeftMain switches between them. The child screens, the keyboard shortcuts,
 * Escape, swipes and requests for a settings screen from the global state all end in the few
 * functions that set this state. Those functions also tidy up what the previous content left in
 * the global state, such as an open search or forum panel.
 */
import { Bundles } from '../../app/bundles';
import { lateComponent } from '../../app/lateComponent';
import Vexel, {
  attachEscHandler,
  attachSwipeBack,
  HAS_COARSE_POINTER,
  isMobileLayoutNow,
  LAYER_TRANSITION,
  memo,
  PLATFORM_IS_MACOS,
  type Ref,
  RUNS_AS_APP,
  useDeferredEffect,
  useKeyboardShortcuts,
  usePersistentRef,
  useStableCallback,
  useState,
} from '../../framework';
import { getActions, getGlobal, withGlobal } from '../../global';
import {
  selectCurrentMessageList,
  selectGlobalSearchQuery,
  selectIsForumPanelOpen,
  selectTabRecord,
} from '../../global/selectors';
import { LeftColumnContent, SettingsScreens } from '../../shared/enums';
import { useScreenFocus } from '../ui/focus/useScreenFocus';
import Loading from '../ui/placeholders/Loading';
import Transition from '../ui/transitions/Transition';
import LeftMain from './LeftMain';
import { focusLeftSearch } from './search/searchField';
import { useSearchClosing } from './useSearchClosing';

const ArchivedChats = lateComponent(Bundles.Extra, 'ArchivedChats', Loading);
const NewChat = lateComponent('newChat', 'NewChat', Loading);
const Settings = lateComponent('settings', 'Settings', Loading);

type OwnProps = { ref: Ref<HTMLDivElement | undefined> };

type StateProps = {
  currentUserId?: string;
  isChatOpen: boolean;
  isForumPanelOpen: boolean;
  isFirstFolderActive: boolean;
  nextSettingsScreen?: SettingsScreens;
  shouldSkipHistoryAnimations?: boolean;
};

/** Screens that fill the whole column. */
enum LeftColumnScreen {
  Main = 0,
  Settings = 1,
  Archived = 2,
  NewGroup = 3,
  NewChannel = 4,
}

/**
 * The enum starts at 0, so the count is its last value plus one: 4 + 1 = 5. A screen added after
 * NewChannel has to be used here instead.
 */
const SCREEN_COUNT = LeftColumnScreen.NewChannel + 1;
/**
 * Contents that are missing here, such as the chat list, the contacts and the search, fall back to
 * the main screen. Both steps of a creation share a screen, so going from step 1 to step 2 leaves
 * the key of the Transition as it is.
 */
const SCREENS_BY_CONTENT: Partial<Record<LeftColumnContent, LeftColumnScreen>> = {
  [LeftColumnContent.Settings]: LeftColumnScreen.Settings,
  [LeftColumnContent.Archived]: LeftColumnScreen.Archived,
  [LeftColumnContent.NewGroupStep1]: LeftColumnScreen.NewGroup,
  [LeftColumnContent.NewGroupStep2]: LeftColumnScreen.NewGroup,
  [LeftColumnContent.NewChannelStep1]: LeftColumnScreen.NewChannel,
  [LeftColumnContent.NewChannelStep2]: LeftColumnScreen.NewChannel,
};

/** Steps from which the way back leads to another step, not to the chats. */
const PREVIOUS_STEPS: Partial<Record<LeftColumnContent, LeftColumnContent>> = {
  [LeftColumnContent.NewGroupStep2]: LeftColumnContent.NewGroupStep1,
  [LeftColumnContent.NewChannelStep2]: LeftColumnContent.NewChannelStep1,
};

/** The chat list and everything that opens in its place. */
const LeftColumn = ({
  ref,
  currentUserId,
  isChatOpen,
  isForumPanelOpen,
  isFirstFolderActive,
  nextSettingsScreen,
  shouldSkipHistoryAnimations,
}: OwnProps & StateProps) => {
  const [content, setContent] = useState<LeftColumnContent>(LeftColumnContent.ChatList);
  const [settingsScreen, setSettingsScreen] = useState<SettingsScreens>(SettingsScreens.Main);
  const [contactsFilter, setContactsFilter] = useState('');
  const screen = SCREENS_BY_CONTENT[content] ?? LeftColumnScreen.Main;

  const isNewChat = screen === LeftColumnScreen.NewGroup || screen === LeftColumnScreen.NewChannel;
  const { closeSearch, finishClosing } = useSearchClosing();

  // Returns to the list and undoes what the other contents leave behind: the forum panel of the
  // archive, the filter of the contacts and the open search. It also runs after NewChat has
  // created a chat.
  const showChats = useStableCallback(() => {
    if (content === LeftColumnContent.Archived) getActions().closeForumPanel();
    setContent(LeftColumnContent.ChatList);
    setContactsFilter('');
    closeSearch();
  });
  // The reset happens however the screen was left. Otherwise the
  // next chat creation would start with the result of this one.
  useDeferredEffect(() => (isNewChat ? () => getActions().resetChatCreation() : undefined), [isNewChat]);

  const openContent = useStableCallback((newContent: LeftColumnContent) => {
    if (newContent === LeftColumnContent.Archived) getActions().closeForumPanel();
    // Comes before closeSearch, so that it can't affect a closing that this same call is about to
    // begin.
    finishClosing();
    // An open search hides the forum panel, so it closes when the user leaves it for another screen.
    if (content === LeftColumnContent.GlobalSearch && newContent !== content) closeSearch();
    setContent(newContent);
    // Settings opened this way start at their main screen, even if a deeper one was shown last. To
    // open a particular screen, use openSettingsScreen.
    setSettingsScreen(SettingsScreens.Main);
  });

  // The action toggles, so it may run only while the column is hidden. Without the check, it would
  // hide a column that is already visible. The focus comes last, when the search has been
  // requested and the column is on its way.
  const openSearch = useStableCallback(() => {
    openContent(LeftColumnContent.GlobalSearch);
    // On tablets, an open chat covers the column.
    if (!selectTabRecord(getGlobal()).isLeftColumnShown && !isMobileLayoutNow()) getActions().toggleLeftColumn();
    focusLeftSearch();
  });

  // From NewGroupStep2, the first call leads to NewGroupStep1 and the next one to the chats. The
  // comparison with undefined is deliberate, because a member of a numeric enum can be 0.
  const goBack = useStableCallback(() => {
    const previousStep = PREVIOUS_STEPS[content];
    if (previousStep !== undefined) setContent(previousStep);
    else showChats();
  });

  // Sets both states, so it works from any content as well as within the settings. It doesn't go
  // through openContent, which would put the main settings screen in place of the requested one.
  const openSettingsScreen = useStableCallback((newScreen: SettingsScreens) => {
    setContent(LeftColumnContent.Settings);
    setSettingsScreen(newScreen);
  });

  // One search field serves two purposes. While the contacts are open, the text filters them and
  // the content stays. Anywhere else, it opens the global search.
  const handleSearchQuery = useStableCallback((query: string) => {
    if (content === LeftColumnContent.Contacts) {
      setContactsFilter(query);
      return;
    }
    openContent(LeftColumnContent.GlobalSearch);
    // The same text can arrive again, for example when the field merely reopens the search. Then
    // the query in the global state is left alone.
    if (query !== selectGlobalSearchQuery(getGlobal())) getActions().setGlobalSearchQuery({ query });
  });

  // Carries out a request that other code left in the global state, then replaces it with an empty
  // one. If the request stayed, asking for the same screen a second time wouldn't change the
  // dependency, and nothing would open.
  useDeferredEffect(() => {
    if (nextSettingsScreen === undefined) return;
    openSettingsScreen(nextSettingsScreen);
    getActions().requestNextSettingsScreen({});
  }, [nextSettingsScreen]);

  // While a chat or a forum is open, Escape closes that first, and the chat list or the archive stays. In the archive
  // itself, it leads back to the list.
  const isAlone = !isChatOpen && !isForumPanelOpen;
  // In the chat list, Escape opens the search, but only with the first folder active and neither a
  // chat nor a forum open. With another folder active, no handler is attached here, which leaves
  // the key to others.
  const canEscape = content !== LeftColumnContent.ChatList || (isAlone && isFirstFolderActive);
  // The result tells whether the key was used here. False leaves it to other handlers.
  const handleEscape = useStableCallback(() => {
    // The focus decides what the user means. With a chat open beside the archive, Escape closes
    // the archive if the focus is inside it, and otherwise leaves it open.
    const isInArchive = Boolean(document.activeElement?.closest('.ArchivedChats'));
    if (content === LeftColumnContent.Archived && !isAlone && !isInArchive) return false;
    // Once the settings are loaded, they handle the way back themselves.
    if (document.getElementById('Settings')) return false;
    if (content === LeftColumnContent.ChatList) openSearch();
    else goBack();
    return true;
  });
  useDeferredEffect(() => (canEscape ? attachEscHandler(handleEscape, '#LeftColumn') : undefined), [canEscape]);

  const openSavedMessages = useStableCallback((event: KeyboardEvent) => {
    // Browsers have their own use for some of these keys. Mod+0, for example, resets the zoom of
    // the page.
    event.preventDefault();
    getActions().openChat({ id: currentUserId, shouldReplaceHistory: true });
  });
  const makeOpener = (newContent: LeftColumnContent) => (event: KeyboardEvent) => {
    event.preventDefault();
    openContent(newContent);
  };
  // Spreading false adds nothing, so outside the app only the two shortcuts with Shift exist. The
  // one for the settings also needs macOS.
  useKeyboardShortcuts({
    'Mod+Shift+F': (event) => {
      event.preventDefault();
      openSearch();
    },
    'Mod+Shift+S': openSavedMessages,
    ...(RUNS_AS_APP && { 'Mod+0': openSavedMessages, 'Mod+9': makeOpener(LeftColumnContent.Archived) }),
    ...(RUNS_AS_APP && PLATFORM_IS_MACOS && { 'Mod+,': makeOpener(LeftColumnContent.Settings) }),
  });

  useScreenFocus(ref, screen);

  const contentBeforeSwipeRef = usePersistentRef(content);
  // The content changes as soon as a swipe begins, so the current one has to be stored first for
  // the case that the user lets go too early. A swipe on NewGroupStep2 goes to NewGroupStep1 at
  // once, and cancelling it brings NewGroupStep2 back.
  const handleSwipe = useStableCallback(() => {
    contentBeforeSwipeRef.current = content;
    if (content !== LeftColumnContent.ChatList) goBack();
  });
  const handleSwipeCancel = useStableCallback(() => openContent(contentBeforeSwipeRef.current));
  // Attached once after mounting. The empty dependency list is fine because the stable callbacks
  // read the latest content when they're called.
  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER) return undefined;
    return attachSwipeBack(ref.current!, {
      excludedClosestSelector: '#Settings, .ForumPanel',
      onStart: handleSwipe,
      onCancel: handleSwipeCancel,
    });
  }, []);

  // The Transition calls this with the key of the screen to draw, which during an animation can
  // also be the one being left. The choice therefore has to depend on the key, not on the current
  // screen.
  function renderScreen(isActive: boolean, _isFrom: boolean, key: number) {
    switch (key) {
      // While another screen covers this one, the content belongs to that screen and means nothing
      // to LeftMain. It then gets the chat list, which is thus ready when the user returns.
      case LeftColumnScreen.Main:
        return (
          <LeftMain
            content={screen === LeftColumnScreen.Main ? content : LeftColumnContent.ChatList}
            isActive={isActive}
            contactsFilter={contactsFilter}
            shouldSkipTransition={shouldSkipHistoryAnimations}
            onSearchQuery={handleSearchQuery}
            onContentChange={openContent}
            onReset={goBack}
          />
        );
      // A pending request takes precedence over the state, because the effect that copies it into
      // the state runs after this render. Otherwise the settings would first appear with their
      // previous screen.
      case LeftColumnScreen.Settings:
        return (
          <Settings
            currentScreen={nextSettingsScreen ?? settingsScreen}
            isActive={isActive}
            shouldSkipTransition={shouldSkipHistoryAnimations}
            onScreenSelect={openSettingsScreen}
            onReset={goBack}
          />
        );
      case LeftColumnScreen.Archived:
        return <ArchivedChats isActive={isActive} onReset={goBack} onLeftColumnContentChange={openContent} />;
      case LeftColumnScreen.NewGroup:
      case LeftColumnScreen.NewChannel:
        // The kind of chat follows from the key, since the content may already have changed while
        // this screen is still moving out.
        return (
          <NewChat
            isActive={isActive}
            isChannel={key === LeftColumnScreen.NewChannel}
            content={content}
            onContentChange={setContent}
            onBack={goBack}
            onCreated={showChats}
          />
        );
      default:
        return undefined;
    }
  }

  // The main screen is the exception to the cleanup, so the chat list stays rendered behind the
  // others and needn't be built again on the way back.
  return (
    <Transition
      ref={ref}
      id="LeftColumn"
      name={shouldSkipHistoryAnimations ? 'none' : LAYER_TRANSITION}
      renderCount={SCREEN_COUNT}
      activeKey={screen}
      shouldCleanup
      cleanupExceptionKey={LeftColumnScreen.Main}
      shouldWrap
      wrapExceptionKey={LeftColumnScreen.Main}
      withSwipeControl
    >
      {renderScreen}
    </Transition>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // The open chat is reduced to a yes or no below, so switching from one chat to another leaves
    // these props equal.
    const { activeChatFolder, nextSettingsScreen, shouldSkipHistoryAnimations } = selectTabRecord(global);
    return {
      currentUserId: global.currentUserId,
      isChatOpen: Boolean(selectCurrentMessageList(global)),
      isForumPanelOpen: selectIsForumPanelOpen(global),
      isFirstFolderActive: activeChatFolder === 0,
      nextSettingsScreen,
      shouldSkipHistoryAnimations,
    };
  })(LeftColumn),
);
