import Vexel, {
  memo,
  useDebouncedRunner,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import {
  selectIsCurrentUserPremium,
  selectPeerStory,
  selectStoryViewersPeriod,
  selectTabRecord,
} from '../../../global/selectors';
import type { StoryViewModal as ViewerList } from '../../../global/types/tabState/stories';
import {
  STORY_VIEWERS_CONTACTS_FILTER_MIN,
  STORY_VIEWERS_SEARCH_MIN,
  STORY_VIEWERS_SORT_MIN_REACTIONS,
} from '../../../shared/constants';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppFullStory, AppStoryView } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import Modal from '../../ui/dialogs/Modal';
import SearchInput from '../../ui/fields/SearchInput';
import Icon from '../../ui/Icon';
import LazyScrollList from '../../ui/lists/LazyScrollList';
import ListItem from '../../ui/lists/ListItem';
import DropdownMenu, { type DropdownTriggerProps } from '../../ui/menus/DropdownMenu';
import MenuItem from '../../ui/menus/MenuItem';
import ListItemSkeleton from '../../ui/placeholders/ListItemSkeleton';
import StoryViewRow from './StoryViewRow';
import './StoryViewModal.scss';

type StateProps = {
  story?: AppFullStory;
  list?: ViewerList;
  /** How long the server keeps who has watched, in seconds. */
  viewersExpirePeriod: number;
  isCurrentUserPremium: boolean;
};

const REFRESH_DELAY_MS = 250;
const MAX_PLACEHOLDERS = 8;
const NO_VIEWS: AppStoryView[] = [];

/** Lists who has watched, forwarded or reposted the user's own story. */
const StoryViewModal = ({ story, list, viewersExpirePeriod, isCurrentUserPremium }: StateProps) => {
  const translate = useTranslateFunction();
  const [areJustContacts, setAreJustContacts] = useState(false);
  const [areReactionsFirst, setAreReactionsFirst] = useState(true);
  const [query, setQuery] = useState('');
  const isOpen = Boolean(story);
  const storyId = story?.id;

  const load = useStableCallback((offset: string) => {
    if (!story) return;
    getActions().loadStoryViews({
      peerId: story.peerId,
      storyId: story.id,
      offset,
      areReactionsFirst: areReactionsFirst || undefined,
      areJustContacts: areJustContacts || undefined,
      query,
    });
  });

  useDeferredEffect(() => {
    if (storyId) {
      load('');
      return;
    }
    setAreJustContacts(false);
    setAreReactionsFirst(true);
    setQuery('');
  }, [storyId]);

  const runAfterTyping = useDebouncedRunner(REFRESH_DELAY_MS, true);
  const loadedFilterRef = usePersistentRef('');
  const filter = `${areJustContacts} ${areReactionsFirst} ${query}`;
  useDeferredEffect(() => {
    const isChosen = loadedFilterRef.current && loadedFilterRef.current !== filter;
    loadedFilterRef.current = isOpen ? filter : '';
    if (!isOpen || !isChosen) return;
    runAfterTyping(() => {
      getActions().clearStoryViews({ isLoading: true });
      load('');
    });
  }, [isOpen, filter]);

  const views = useMemo(() => sortViews(list?.views ?? NO_VIEWS, areReactionsFirst), [list?.views, areReactionsFirst]);
  const loadMore = useStableCallback(() => {
    if (list?.views && list.nextOffset && !list.isLoading) load(list.nextOffset);
  });
  const close = useStableCallback(() => getActions().closeStoryViewModal());

  const { viewsCount = 0, reactionsCount = 0 } = story?.views ?? {};
  const isFilterOffered = Boolean(story?.isPublic && viewsCount > STORY_VIEWERS_CONTACTS_FILTER_MIN);
  const isSortingOffered = reactionsCount > STORY_VIEWERS_SORT_MIN_REACTIONS;
  const isSearchOffered = viewsCount > STORY_VIEWERS_SEARCH_MIN;
  const areViewsExpired = Boolean(story && story.date + viewersExpirePeriod < serverNowSeconds());
  const isEmpty = !views.length && !list?.isLoading;

  function renderFilter(langKey: string, areContacts: boolean) {
    return (
      <Button
        size="tiny"
        color="translucent"
        pill
        className={areContacts === areJustContacts ? 'chosen' : undefined}
        isPressed={areContacts === areJustContacts}
        onClick={() => setAreJustContacts(areContacts)}
      >
        {translate(langKey)}
      </Button>
    );
  }

  const SortButton = useStableCallback(({ onTrigger, isOpen: isExpanded }: DropdownTriggerProps) => (
    <Button
      size="tiny"
      color="translucent"
      pill
      fluid
      className="sort-button"
      ariaLabel={translate('SortBy')}
      hasPopup
      isExpanded={isExpanded}
      onClick={onTrigger}
    >
      <Icon name={areReactionsFirst ? 'heart-outline' : 'recent'} />
      <Icon name="down" />
    </Button>
  ));

  function renderSorting(langKey: string, icon: 'heart-outline' | 'recent', areFirst: boolean) {
    return (
      <MenuItem icon={icon} onClick={() => setAreReactionsFirst(areFirst)}>
        {translate(langKey)}
        {areFirst === areReactionsFirst && <Icon name="check" className="chosen-mark" />}
      </MenuItem>
    );
  }

  function renderNote(key: string, langKey: string) {
    return (
      <p key={key} className="note" dir="auto">
        {renderText(translate(langKey), ['simple_markdown', 'emoji'])}
      </p>
    );
  }

  const placeholdersCount = !list?.isLoading ? 0 : views.length ? 1 : Math.min(viewsCount, MAX_PLACEHOLDERS);

  return (
    <Modal
      className="StoryViewModal component-theme-dark"
      isOpen={isOpen}
      isSlim
      ariaLabel={translate('Views', viewsCount, 'i')}
      onClose={close}
    >
      {(isFilterOffered || isSortingOffered || isSearchOffered) && (
        <div className="viewers-header">
          {(isFilterOffered || isSortingOffered) && (
            <div className="viewers-tools">
              {isFilterOffered && (
                <div className="viewers-filter">
                  {renderFilter('AllViewers', false)}
                  {renderFilter('Contacts', true)}
                </div>
              )}
              {isSortingOffered && (
                <DropdownMenu trigger={SortButton} positionX={translate.isRtl ? 'left' : 'right'}>
                  {renderSorting('SortByReactions', 'heart-outline', true)}
                  {renderSorting('SortByTime', 'recent', false)}
                </DropdownMenu>
              )}
            </div>
          )}
          {isSearchOffered && (
            <SearchInput
              value={query}
              parentContainerClassName="viewers"
              onChange={setQuery}
              onReset={() => setQuery('')}
            />
          )}
        </div>
      )}
      <LazyScrollList className="viewers custom-scroll" items={views} onLoadMore={loadMore}>
        {isEmpty && query && renderNote('not-found', 'Story.ViewList.EmptyTextSearch')}
        {isEmpty &&
          !query &&
          areViewsExpired &&
          renderNote('expired', isCurrentUserPremium ? 'ServerErrorViewers' : 'ExpiredViewsStub')}
        {views.map((view) => (
          <StoryViewRow key={getViewKey(view)} storyView={view} />
        ))}
        {Array.from({ length: placeholdersCount }, (_, i) => (
          <ListItem key={`placeholder-${i}`} className="chat-item-clickable small-icon" disabled>
            <ListItemSkeleton />
          </ListItem>
        ))}
        {views.length > 0 &&
          views.length < viewsCount &&
          areViewsExpired &&
          renderNote('not-all-available', 'Story.ViewList.NotFullyRecorded')}
      </LazyScrollList>
      <div className="dialog-buttons">
        <Button className="confirm-dialog-button" isText onClick={close}>
          {translate('Close')}
        </Button>
      </div>
    </Modal>
  );
};

function getViewKey(view: AppStoryView) {
  const { type, peerId, date } = view;
  return [peerId, date, type === 'forward' ? view.messageId : type === 'repost' ? view.storyId : type].join('-');
}

function sortViews(views: readonly AppStoryView[], areReactionsFirst: boolean) {
  const getRank = (view: AppStoryView) => Number(areReactionsFirst && view.type === 'user' && Boolean(view.reaction));
  return views.toSorted((one, other) => getRank(other) - getRank(one) || other.date - one.date);
}

export default memo(
  withGlobal((global): StateProps => {
    const { currentUserId } = global;
    const list = selectTabRecord(global).storyViewer.viewModal;
    const story = list && currentUserId ? selectPeerStory(global, currentUserId, list.storyId) : undefined;
    return {
      story: story?.content && story,
      list,
      viewersExpirePeriod: selectStoryViewersPeriod(global),
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
    };
  })(StoryViewModal),
);
