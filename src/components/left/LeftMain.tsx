/*
 * Lays out the main screen of the column: a lasting header, a Transition that swaps the chat list,
 * the contacts and the search, and the buttons and the forum panel around them. The parent owns
 * the content and the filter, and changes go back to it through the callbacks. The state kept here
 * is about the pointer and the keyboard focus, which together with the content decide whether the
 * button for new chats is shown.
 */
import { useBundleModule } from '../../app/hooks/useBundleModule';
import { lateComponent } from '../../app/lateComponent';
import Vexel, {
  HAS_COARSE_POINTER,
  memo,
  useBooleanState,
  useLingeringValue,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { withGlobal } from '../../global';
import { selectIsForumPanelOpen } from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import { LeftColumnContent } from '../../shared/enums';
import { SEARCH_TYPING } from '../ui/focus/searchTyping';
import Loading from '../ui/placeholders/Loading';
import Transition from '../ui/transitions/Transition';
import ContactList from './ContactList';
import ChatFolders from './folders/ChatFolders';
import LeftMainHeader from './header/LeftMainHeader';
import NewChatButton from './NewChatButton';
import UpdateButton from './UpdateButton';
import './LeftMain.scss';

const LeftSearch = lateComponent('search', 'LeftSearch', Loading);

type OwnProps = {
  content: LeftColumnContent;
  /** True while no other screen covers this one. */
  isActive: boolean;
  contactsFilter: string;
  shouldSkipTransition?: boolean;
  onSearchQuery: (query: string) => void;
  onContentChange: (content: LeftColumnContent) => void;
  onReset: () => void;
};

type StateProps = { hasOpenForum: boolean };

const CONTENT_COUNT = LeftColumnContent.NewGroupStep2 + 1;
const BUTTON_HIDE_DELAY_MS = 250;

/** The header with the search field, and below it the chat list, the contacts or the search results. */
const LeftMain = ({
  content,
  isActive,
  contactsFilter,
  shouldSkipTransition,
  onSearchQuery,
  onContentChange,
  onReset,
  hasOpenForum,
}: OwnProps & StateProps) => {
  const { isRtl } = useTranslateFunction();

  // A forum can be open in the global state while the panel is closed here, because another screen
  // covers this one or the search is open. The panel comes back as soon as all three conditions
  // hold again.
  const isForumPanelOpen = hasOpenForum && isActive && content === LeftColumnContent.ChatList;
  // The bundle isn't requested until the panel is first needed. Until it arrives, ForumPanel is
  // undefined, and the class that makes room for the panel is held back too. Later the panel stays
  // rendered and is merely told whether it's open.
  const ForumPanel = useBundleModule('forum', 'ForumPanel', !isForumPanelOpen);

  const [isPointerInside, notePointer, forgetPointer] = useBooleanState();
  // Set from :focus-visible rather than from the focus alone, because clicking a button with the
  // mouse can focus it too, and that shouldn't keep the new chat button on the screen.
  const [hasKeyboardFocus, setHasKeyboardFocus] = useState(false);
  // The topics of a group cover the button.
  const isButtonWanted =
    content === LeftColumnContent.ChatList &&
    !isForumPanelOpen &&
    (isPointerInside || hasKeyboardFocus || HAS_COARSE_POINTER);
  // The value lingers once it becomes undefined, so false has to be turned into undefined first.
  // If the pointer leaves the column for 100 ms and returns, the button stays, as that's less than
  // the delay of 250 ms.
  const isButtonShown = useLingeringValue(isButtonWanted || undefined, BUTTON_HIDE_DELAY_MS);
  // These three keep their identity between renders, so the memoized NewChatButton isn't rendered
  // again for every change of the pointer or focus state.
  const openContacts = useStableCallback(() => onContentChange(LeftColumnContent.Contacts));
  const beginGroup = useStableCallback(() => onContentChange(LeftColumnContent.NewGroupStep1));
  const beginChannel = useStableCallback(() => onContentChange(LeftColumnContent.NewChannelStep1));

  // The list of chats may already have passed the focus on to another row.
  const handleFocus = useStableCallback(() =>
    setHasKeyboardFocus(Boolean(document.activeElement?.matches(':focus-visible'))),
  );
  // The related target is the element that receives the focus. Moving between two elements of the
  // column changes nothing. If no element receives it, the target is null, contains returns false,
  // and the focus counts as gone.
  const handleBlur = useStableCallback((event: FocusEvent) => {
    const column = event.currentTarget as HTMLElement;
    // If another screen covers this one, the focus will come back when that closes.
    if (isActive && !column.contains(event.relatedTarget as Node | null)) setHasKeyboardFocus(false);
  });

  // The chat list stays rendered behind other screens, so it also needs to know whether this whole
  // screen is active. The contacts and the search don't: when another screen covers this one, the
  // parent passes the chat list as the content, which makes isShown false for them.
  const renderContent = useStableCallback((isShown: boolean, _isFrom: boolean, key: number) => {
    switch (key) {
      case LeftColumnContent.ChatList:
        return <ChatFolders isActive={isActive && isShown} onLeftColumnContentChange={onContentChange} />;
      case LeftColumnContent.Contacts:
        return <ContactList isActive={isShown} filter={contactsFilter} onReset={onReset} />;
      case LeftColumnContent.GlobalSearch:
        return <LeftSearch isActive={isShown} onReset={onReset} />;
      default:
        return undefined;
    }
  });

  return (
    <div
      id="LeftColumn-main"
      className={joinClassNames('with-forum-panel', isForumPanelOpen && ForumPanel && 'forum-panel-open')}
      dir={isRtl ? 'rtl' : undefined}
      onMouseEnter={notePointer}
      onMouseLeave={forgetPointer}
      onFocus={handleFocus}
      onBlur={handleBlur}
      {...(content !== LeftColumnContent.ChatList && SEARCH_TYPING)}
    >
      <LeftMainHeader
        content={content}
        contactsFilter={contactsFilter}
        shouldSkipTransition={shouldSkipTransition}
        onSearchQuery={onSearchQuery}
        onContentChange={onContentChange}
        onReset={onReset}
      />
      <Transition
        name={shouldSkipTransition ? 'none' : 'zoomFade'}
        activeKey={content}
        renderCount={CONTENT_COUNT}
        shouldCleanup
        cleanupExceptionKey={LeftColumnContent.ChatList}
        shouldWrap
        wrapExceptionKey={LeftColumnContent.ChatList}
      >
        {renderContent}
      </Transition>
      <UpdateButton />
      {ForumPanel && <ForumPanel isOpen={isForumPanelOpen} onContentChange={onContentChange} />}
      <NewChatButton
        isShown={Boolean(isButtonShown)}
        onNewPrivateChat={openContacts}
        onNewGroup={beginGroup}
        onNewChannel={beginChannel}
      />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ hasOpenForum: selectIsForumPanelOpen(global) }))(LeftMain),
);
