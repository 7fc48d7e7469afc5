/*
 * Lays out one scrolling page with the about part on top and the tabs below it. Three observers
 * watch the same scroller: one decides which blocks are rendered, one whether the about part is in
 * sight, and one whether the floating button has room. Once the about part is out of sight, the
 * header names the current tab, and both its button and Escape scroll up instead of closing. The
 * tab is stored by type, and its index is derived on each render. Clicks, swipes and a tab
 * requested through the store all end in setting that type.
 */
import Vexel, {
  attachEscHandler,
  attachGestureCapture,
  GestureDirection,
  HAS_COARSE_POINTER,
  memo,
  useDeferredEffect,
  useIntersectionCallback,
  useIntersectionFlag,
  useIntersectionPool,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChat, selectTabRecord } from '../../../global/selectors';
import type { ProfileTabType } from '../../../global/types';
import ChatExtra from '../../common/profile/ChatExtra';
import ProfileInfo from '../../common/profile/ProfileInfo';
import TabList from '../../ui/tabs/TabList';
import type { RightContentProps } from '../contents';
import AddMembersButton from './AddMembersButton';
import InSight from './InSight';
import ProfileHeader from './ProfileHeader';
import ProfileTabContent from './ProfileTabContent';
import { getProfileTabs, type ProfileKind, selectProfileKind } from './profileTabs';
import './Profile.scss';

type StateProps = ProfileKind & { isRestricted?: boolean; nextTab?: ProfileTabType };

/** Parts of the page are rendered when they are this close to the visible area, in px. */
const SIGHT_MARGIN = 800;
const BLOCK_HEIGHT = 600;
/**
 * Used as a negative margin, so the tab content must reach this many px into the scroller before
 * it counts as shown.
 */
const BUTTON_ROOM = 72;

/** The profile of a person or chat, with all media, members and other lists in tabs. */
const Profile = ({
  chatId,
  threadId,
  isActive,
  onClose,
  isRestricted,
  nextTab,
  isChannel,
  isTopic,
  hasStories,
  hasStoryArchive,
  hasMembers,
  hasCommonChats,
  hasSimilarChannels,
}: RightContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const aboutRef = usePersistentRef<HTMLDivElement>();
  const sharedRef = usePersistentRef<HTMLDivElement>();
  const contentRef = usePersistentRef<HTMLDivElement>();
  const { observe } = useIntersectionPool({ rootRef: ref, margin: SIGHT_MARGIN });
  // An element that only touches the upper edge doesn't count as visible.
  const { observe: observeEdge } = useIntersectionPool({ rootRef: ref, margin: -1 });
  // The page opens at its top, so this holds until the observer reports something else.
  const [isAboutShown, setIsAboutShown] = useState(true);
  useIntersectionCallback(aboutRef, observeEdge, ({ isIntersecting }) => setIsAboutShown(isIntersecting));

  // The floating button is hidden while only the tabs are visible, because it would cover them.
  const { observe: observeButtonRoom } = useIntersectionPool({ rootRef: ref, margin: -BUTTON_ROOM });
  const isListShown = useIntersectionFlag(contentRef, observeButtonRoom);

  const kind = { isChannel, isTopic, hasStories, hasStoryArchive, hasMembers, hasCommonChats, hasSimilarChannels };
  // `kind` is a new object on each render, so its values are the dependencies. The literal has the
  // same keys in the same order each time, which keeps the dependency list at a constant length.
  const tabs = useMemo(() => getProfileTabs(kind), Object.values(kind));
  // The set of tabs changes as more data arrives. The chosen tab stays selected. Without one, the first tab is shown.
  const [chosenType, setChosenType] = useState<ProfileTabType>();
  // A chosen type that has disappeared from the tabs gives -1, which becomes 0, so the first tab
  // is shown until the chosen one returns. The line below needs at least one tab.
  const activeIndex = Math.max(
    0,
    tabs.findIndex(({ type }) => type === chosenType),
  );
  const { type } = tabs[activeIndex];

  const scrollToTop = useStableCallback(() => ref.current!.scrollTo({ top: 0, behavior: 'smooth' }));
  const scrollToShared = useStableCallback(() => {
    // Glides only when coming from the about part. From further down it jumps. In a restricted
    // chat the element doesn't exist, so `top` is undefined and the vertical position stays as it
    // is.
    ref.current!.scrollTo({ top: sharedRef.current?.offsetTop, behavior: isAboutShown ? 'smooth' : 'instant' });
  });

  // Tells a tab change made by the user from one caused by arriving data. Only the first kind may
  // scroll the page. As a ref, it can be set without another render.
  const isTabWantedRef = usePersistentRef(false);
  const showTab = useStableCallback((index: number) => {
    // The type doesn't change when the active tab is chosen again, so the effect below wouldn't
    // run and the scrolling has to happen here.
    if (index === activeIndex) scrollToShared();
    else isTabWantedRef.current = true;
    // Also needed for the active tab: it may be shown only by default, and this pins it before
    // other tabs appear in front of it.
    setChosenType(tabs[index].type);
  });
  // Scrolling starts after the new tab is rendered, because a change of the height would interrupt it.
  useDeferredEffect(() => {
    if (isTabWantedRef.current) scrollToShared();
    isTabWantedRef.current = false;
  }, [type]);

  useDeferredEffect(() => {
    // A requested tab may not exist yet. The request then stays in the store, and the effect tries
    // again when `tabs` changes.
    if (!nextTab || !tabs.some((tab) => tab.type === nextTab)) return;
    setChosenType(nextTab);
    scrollToShared();
    getActions().resetNextProfileTab();
  }, [nextTab, tabs]);

  useDeferredEffect(() => {
    if (isChannel) getActions().fetchChannelRecommendations({ chatId });
    getActions().loadProfilePhotos({ profileId: chatId });
  }, [chatId, isChannel]);

  useDeferredEffect(() => {
    // Keeps the tab that the user reads, unless another one has been chosen since this render.
    if (!isAboutShown) setChosenType((chosen) => chosen ?? type);
    // The handler is attached only while the page is active and scrolled down. At the top, Escape
    // is left to whatever else handles it, and so it can close the profile.
    return isActive && !isAboutShown ? attachEscHandler(() => scrollToTop(), '#RightColumn') : undefined;
  }, [isActive, isAboutShown]);

  const handleSwipe = useStableCallback((_event: unknown, direction: GestureDirection) => {
    if (direction !== GestureDirection.Left && direction !== GestureDirection.Right) return false;
    // A swipe to the left means the next tab in left-to-right languages (true !== false, so +1)
    // and the previous one in right-to-left languages (true !== true is false, so -1).
    const isForwards = (direction === GestureDirection.Left) !== Boolean(translate.isRtl);
    const index = activeIndex + (isForwards ? 1 : -1);
    // Before the first and after the last tab there is no entry, so the swipe is reported as not
    // handled.
    if (!tabs[index]) return false;
    showTab(index);
    return true;
  });
  useDeferredEffect(() => {
    // A restricted chat has no shared part to attach to. When the restriction changes, the element
    // appears or goes away, which is why the effect depends on it.
    if (!HAS_COARSE_POINTER || !sharedRef.current) return undefined;
    return attachGestureCapture(sharedRef.current, { selectorToPreventScroll: '.Profile', onSwipe: handleSwipe });
  }, [isRestricted]);

  return (
    <>
      <ProfileHeader
        chatId={chatId}
        threadId={threadId}
        type={isAboutShown ? undefined : type}
        onClose={isAboutShown ? onClose : scrollToTop}
      />
      <div className="profile-body">
        <div ref={ref} className="Profile custom-scroll">
          <div ref={aboutRef} className="about">
            <InSight estimatedHeight={BLOCK_HEIGHT} isShownAtFirst observe={observe}>
              {() => (
                <>
                  <ProfileInfo userId={chatId} canPlayVideo={isActive && isAboutShown} />
                  <ChatExtra chatOrUserId={chatId} />
                </>
              )}
            </InSight>
          </div>
          {!isRestricted && (
            <div ref={sharedRef} className="shared">
              <TabList tabs={tabs} activeTab={activeIndex} big onSwitchTab={showTab} />
              <div ref={contentRef} className="shared-content">
                <div key={type} className="tab-content">
                  <ProfileTabContent chatId={chatId} threadId={threadId} type={type} observe={observe} />
                </div>
              </div>
            </div>
          )}
        </div>
        {hasMembers && <AddMembersButton chatId={chatId} isShown={type === 'members' && isListShown} />}
      </div>
    </>
  );
};

export default memo(
  withGlobal<RightContentProps>(
    (global, { chatId, threadId }): StateProps => ({
      ...selectProfileKind(global, chatId, threadId),
      isRestricted: selectChat(global, chatId)?.isRestricted,
      nextTab: selectTabRecord(global).nextProfileTab,
    }),
  )(Profile),
);
