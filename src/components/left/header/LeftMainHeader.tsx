/*
 * Renders the top of the left column: the menu or back button, the search field, the optional
 * status and lock buttons, and the connection status. The value of content decides how the shared
 * controls behave, so the same button opens the menu in the chat list and leads back elsewhere.
 * The connection status appears either as an overlay or as a spinner in the search field, and a
 * click on either one flips the same stored setting. Changes of content and of the query are
 * reported to the parent, which owns them.
 */
import { ConnectionStatus, useConnectionStatus } from '../../../app/hooks/useConnectionStatus';
import Vexel, {
  memo,
  RUNS_AS_APP,
  useBooleanState,
  useDesktopWindowDrag,
  useKeyboardShortcuts,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import {
  selectCanUseCacheApi,
  selectCurrentMessageList,
  selectGlobalSearch,
  selectIsCurrentUserPremium,
  selectTheme,
} from '../../../global/selectors';
import type { ThemeKey } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { IS_BETA, IS_DEBUG } from '../../../shared/constants';
import { LeftColumnContent, SettingsScreens } from '../../../shared/enums';
import type { AppConnectionState } from '../../../shared/types';
import Button from '../../ui/Button';
import SearchInput from '../../ui/fields/SearchInput';
import IconButton from '../../ui/IconButton';
import DropdownMenu, { type DropdownTriggerProps } from '../../ui/menus/DropdownMenu';
import RevealTransition from '../../ui/transitions/RevealTransition';
import StoryToggler from '../ribbon/StoryToggler';
import { LEFT_SEARCH_INPUT_ID } from '../search/searchField';
import ConnectionStatusOverlay from './ConnectionStatusOverlay';
import MainMenu from './MainMenu';
import SearchChips from './SearchChips';
import StatusButton from './StatusButton';
import UnreadCounter from './UnreadCounter';
import './LeftMainHeader.scss';

const APP_NAME = 'Parlevox A';

type OwnProps = {
  content: LeftColumnContent;
  contactsFilter: string;
  shouldSkipTransition?: boolean;
  onSearchQuery: (query: string) => void;
  onContentChange: (content: LeftColumnContent) => void;
  onReset: () => void;
};

type StateProps = {
  searchQuery?: string;
  isSearching: boolean;
  theme: ThemeKey;
  connectionState?: AppConnectionState;
  isSyncing: boolean;
  isMessageListOpen: boolean;
  isConnectionStatusMinimized: boolean;
  areChatsLoaded: boolean;
  isCurrentUserPremium: boolean;
  hasPasscode?: boolean;
  canSetPasscode: boolean;
};

/**
 * Beta is tested before debug, so a build with both flags shows the version with the beta suffix.
 * A build with neither shows the plain version.
 */
const BUILD_LABEL = IS_BETA ? `${__APP_VERSION__} Beta (master)` : IS_DEBUG ? 'master' : __APP_VERSION__;

/** The main menu, the search field and the connection status. */
const LeftMainHeader = ({
  content,
  contactsFilter,
  shouldSkipTransition,
  onSearchQuery,
  onContentChange,
  onReset,
  searchQuery,
  isSearching,
  theme,
  connectionState,
  isSyncing,
  isMessageListOpen,
  isConnectionStatusMinimized,
  areChatsLoaded,
  isCurrentUserPremium,
  hasPasscode,
  canSetPasscode,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const headerRef = usePersistentRef<HTMLDivElement>();
  useDesktopWindowDrag(headerRef);

  // The menu's items are first rendered when the menu is used, so that they don't delay the first paint.
  const [wasMenuUsed, markMenuUsed] = useBooleanState();
  // MainMenu reports here when the menu of one of its items opens, and the value goes to forceOpen
  // of the dropdown. This ties the main menu to the smaller menu that belongs to one of its items.
  const [isItemMenuOpen, setIsItemMenuOpen] = useState(false);

  const isChatList = content === LeftColumnContent.ChatList;
  const isContacts = content === LeftColumnContent.Contacts;
  const isSearch = content === LeftColumnContent.GlobalSearch;

  // The last argument is true until the chat list has loaded. The hook returns both the status and
  // the place to show it, and the code below only compares that place with 'minimized' and
  // 'overlay'.
  const { connectionStatus, connectionStatusPosition, connectionStatusText } = useConnectionStatus(
    translate,
    connectionState,
    isSyncing,
    isMessageListOpen,
    isConnectionStatusMinimized,
    !areChatsLoaded,
  );

  // Used by both forms of the status: a click on the overlay minimizes it, and a click on the
  // spinner in the field brings it back. The choice is a setting, so it isn't tied to this
  // component's lifetime.
  const toggleConnectionStatus = useStableCallback(() => {
    getActions().setSettingOption({ isConnectionStatusMinimized: !isConnectionStatusMinimized });
  });

  const lock = useStableCallback((event: KeyboardEvent) => {
    // Leaves before preventDefault, so that the browser keeps the shortcut where a passcode can't
    // be set.
    if (!canSetPasscode) return;
    event.preventDefault();
    event.stopPropagation();
    // With a passcode the screen locks at once. Without one there is nothing to unlock with, so
    // the settings screen for setting it up is requested instead.
    if (hasPasscode) getActions().lockScreen();
    else getActions().requestNextSettingsScreen({ screen: SettingsScreens.PasscodeDisabled });
  });
  useKeyboardShortcuts({
    'Ctrl+Shift+L': lock,
    'Alt+Shift+L': lock,
    'Meta+Shift+L': lock,
    'Mod+L': RUNS_AS_APP ? lock : undefined,
  });

  // The search opens with a click or the first letter, not with the focus.
  // Otherwise keyboard users could never tab past the field to the chats.
  const openSearch = useStableCallback(() => {
    // Reporting an empty query is what tells the parent to start a search. In the contacts or in
    // an open search the same call would replace the text already typed, so a click there does
    // nothing.
    if (isChatList) onSearchQuery('');
  });

  // The spinner in the field has two possible causes, a search or the connection. This flag tells
  // them apart: only the connection makes it yellow and clickable, and in the light theme gives it
  // a light background.
  const isConnectionInField = connectionStatusPosition === 'minimized';

  // The popup attributes are set only in the chat list, because elsewhere the button opens
  // nothing. The arrow function around onReset keeps the click event from being passed to it.
  const MenuButton = useStableCallback(({ onTrigger, isOpen }: DropdownTriggerProps) => (
    <>
      <Button
        round
        size="smaller"
        color="translucent"
        ripple={isChatList && !isMobile}
        className={isOpen ? 'active' : undefined}
        ariaLabel={translate(isChatList ? 'AccDescrOpenMenu2' : 'Return to chat list')}
        hasPopup={isChatList || undefined}
        isExpanded={isChatList ? Boolean(isOpen) : undefined}
        onClick={isChatList ? onTrigger : () => onReset()}
      >
        <div
          className={joinClassNames(
            'animated-menu-icon',
            !isChatList && 'state-back',
            shouldSkipTransition && 'no-animation',
          )}
        />
      </Button>
      <UnreadCounter />
    </>
  ));

  // The field shows the contacts filter, the search query or an empty text, depending on content.
  // Edits go to onSearchQuery in each case, so the parent has to tell a filter from a query. The
  // overlay's content is left out once the status is online, as there is nothing to report then.
  return (
    <>
      <div ref={headerRef} id="LeftMainHeader" className="left-header" dir={translate.isRtl ? 'rtl' : undefined}>
        <DropdownMenu
          trigger={MenuButton}
          className="main-menu"
          ariaLabel={translate('AccDescrOpenMenu2')}
          footer={`${APP_NAME} ${BUILD_LABEL}`}
          positionX={translate.isRtl ? 'right' : 'left'}
          forceOpen={isItemMenuOpen}
          onOpen={markMenuUsed}
        >
          {wasMenuUsed && <MainMenu onContentChange={onContentChange} onItemMenuToggle={setIsItemMenuOpen} />}
        </DropdownMenu>
        <SearchInput
          inputId={LEFT_SEARCH_INPUT_ID}
          parentContainerClassName="chat-list"
          className="LeftSearch"
          value={isContacts ? contactsFilter : isSearch ? searchQuery : ''}
          focused={isContacts || isSearch}
          canClose={isSearch}
          isLoading={isSearching || isConnectionInField}
          spinnerColor={isConnectionInField ? 'yellow' : undefined}
          spinnerBackgroundColor={isConnectionInField && theme === 'light' ? 'light' : undefined}
          placeholder={translate(isContacts ? 'SearchFriends' : 'Search')}
          autoComplete="off"
          onChange={onSearchQuery}
          onReset={onReset}
          onClick={openSearch}
          onSpinnerClick={isConnectionInField ? toggleConnectionStatus : undefined}
        >
          <SearchChips />
          <StoryToggler canShow={isChatList} />
        </SearchInput>
        {isCurrentUserPremium && <StatusButton />}
        {hasPasscode && (
          <IconButton
            icon="lock"
            ripple={!isMobile}
            ariaLabel={`${translate('ShortcutsController.Others.LockByPasscode')} (Ctrl+Shift+L)`}
            onClick={() => getActions().lockScreen()}
          />
        )}
      </div>
      <RevealTransition
        className="connection-state-wrapper"
        isOpen={connectionStatusPosition === 'overlay'}
        onClick={toggleConnectionStatus}
      >
        {connectionStatus !== ConnectionStatus.online && (
          <ConnectionStatusOverlay status={connectionStatus} text={connectionStatusText ?? ''} />
        )}
      </RevealTransition>
    </>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // The result is asserted to exist, so the header relies on the search state being present even
    // when no search is open.
    const { query, isClosing, fetchingStatus } = selectGlobalSearch(global)!;
    const { connectionState, isSyncing, isFetchingDifference, chats, passcode } = global;
    // A search that is closing no longer counts as searching, even if its requests are still
    // running; otherwise fetching either chats or messages is enough. Both kinds of syncing are
    // merged into one flag, because the connection status doesn't distinguish them. The chats
    // count as loaded as soon as the list of active ones exists.
    return {
      searchQuery: query,
      isSearching: Boolean(!isClosing && (fetchingStatus?.chats || fetchingStatus?.messages)),
      theme: selectTheme(global),
      connectionState,
      isSyncing: Boolean(isSyncing || isFetchingDifference),
      isMessageListOpen: Boolean(selectCurrentMessageList(global)),
      isConnectionStatusMinimized: global.settings.byKey.isConnectionStatusMinimized,
      areChatsLoaded: Boolean(chats.listIds.active),
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
      hasPasscode: passcode.hasPasscode,
      canSetPasscode: selectCanUseCacheApi(global),
    };
  })(LeftMainHeader),
);
