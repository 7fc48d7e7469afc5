/*
 * Renders a row of tabs, scrolls the active one towards the middle and lets the keyboard move
 * between them. The parent owns the active index: presses and keys report an index through
 * `onSwitchTab`, and scrolling waits until a new `activeTab` arrives as a prop. The effect and the
 * key handler both find tabs by their position among the list's children, so these must match
 * `tabs` in order.
 */
import Vexel, {
  animateScrollLeft,
  memo,
  PLATFORM_IS_ANDROID,
  PLATFORM_IS_IOS,
  useEffectWithPrevious,
  useHorizontalWheelScroll,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { ALL_FOLDER_ID } from '../../../shared/constants';
import type { ContextMenuAction } from '../menus/contextActions';
import Tab from './Tab';
import './TabList.scss';

export type TabItem = {
  /**
   * Serves as the render key. Tabs without it fall back to `title`, which must then be unique in
   * the list.
   */
  id?: number;
  /** A language key, or the name that the user has given to a folder. */
  title: string;
  badgeCount?: number;
  isBadgeActive?: boolean;
  isBlocked?: boolean;
  getContextActions?: () => ContextMenuAction[];
};

type OwnProps = {
  tabs: readonly TabItem[];
  /**
   * Shows titles as they are, except for the tab with `ALL_FOLDER_ID`. Without this flag, all
   * titles are translated.
   */
  areFolders?: boolean;
  /** Index of the active tab. */
  activeTab: number;
  big?: boolean;
  onSwitchTab: (index: number) => void;
  /** The context menus of the tabs stay inside of the nearest ancestor that matches this selector. */
  contextRootElementSelector?: string;
};

const SCROLL_DURATION_MS = PLATFORM_IS_IOS ? 450 : PLATFORM_IS_ANDROID ? 400 : 300;
/**
 * Shorter distances are skipped: for a target of 310, a list at 300 stays put, and one at 294
 * scrolls.
 */
const MIN_SCROLL_PX = 16;

const TabList = ({ tabs, areFolders, activeTab, big, onSwitchTab, contextRootElementSelector }: OwnProps) => {
  const translate = useTranslateFunction();
  const listRef = usePersistentRef<HTMLDivElement>();
  useHorizontalWheelScroll(listRef);

  useEffectWithPrevious(
    ([previousTab]) => {
      const list = listRef.current!;
      const tab = list.children[activeTab] as HTMLElement | undefined;
      if (!tab) return;
      // The tab may have changed without the arrow keys, for example by Escape.
      if (previousTab !== undefined && list.children[previousTab] === document.activeElement) tab.focus();
      if (list.scrollWidth <= list.offsetWidth) return;

      // Puts the middle of the tab on the middle of the list. The result can lie outside the
      // scroll range: a first tab 140 wide in a list 300 wide gives 0 - 150 + 70 = -80.
      const target = tab.offsetLeft - list.offsetWidth / 2 + tab.offsetWidth / 2;
      if (Math.abs(target - list.scrollLeft) >= MIN_SCROLL_PX) void animateScrollLeft(list, target, SCROLL_DURATION_MS);
    },
    [activeTab],
  );

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const tabElements = Array.from(listRef.current!.children) as HTMLElement[];
    // If keys are pressed faster than the page renders, the focused tab is ahead of the active one.
    const focusedIndex = tabElements.findIndex((tab) => tab.contains(event.target as Element));
    const index = findTabByKey(event.key, focusedIndex, tabs.length - 1, translate.isRtl);
    if (index === undefined || event.altKey || event.ctrlKey || event.metaKey) return;

    event.preventDefault();
    event.stopPropagation();
    // Moves the focus without waiting for the parent, so that the next key press starts from this
    // tab.
    tabElements[index].focus();
    if (index !== activeTab) onSwitchTab(index);
  });

  return (
    <div
      ref={listRef}
      className={joinClassNames('TabList no-scrollbar', big && 'big')}
      role="tablist"
      dir={translate.isRtl ? 'rtl' : undefined}
      onKeyDown={handleKeyDown}
    >
      {tabs.map((tab, index) => (
        <Tab
          key={tab.id ?? tab.title}
          title={areFolders && tab.id !== ALL_FOLDER_ID ? tab.title : translate(tab.title)}
          isActive={index === activeTab}
          isBlocked={tab.isBlocked}
          badgeCount={tab.badgeCount}
          isBadgeActive={tab.isBadgeActive}
          getContextActions={tab.getContextActions}
          contextRootElementSelector={contextRootElementSelector}
          clickArg={index}
          onClick={onSwitchTab}
        />
      ))}
    </div>
  );
};

/**
 * The arrow labels are computed, so in right-to-left languages ArrowLeft leads to the higher
 * index. Both directions wrap: with three tabs, forward from 2 gives 0, and back from 0 gives 2.
 * Other keys give `undefined`, which leaves the event to its default handling.
 */
function findTabByKey(key: string, index: number, lastIndex: number, isRtl?: boolean) {
  switch (key) {
    case 'Home':
      return 0;
    case 'End':
      return lastIndex;
    case isRtl ? 'ArrowLeft' : 'ArrowRight':
      return index < lastIndex ? index + 1 : 0;
    case isRtl ? 'ArrowRight' : 'ArrowLeft':
      return index > 0 ? index - 1 : lastIndex;
    default:
      return undefined;
  }
}

export default memo(TabList);
