/*
 * Shows who has viewed one of the current user's stories, with filters, search and loading in
 * pages. The `viewModal` entry of the tab state drives it: the entry names the story and holds the
 * views, and the dialog is open as long as that story can be found with its content. Opening,
 * changing the filter and scrolling all go through `load`, whose results return through the global
 * state. The filter itself is local to the component.
 */
import Vexel, {
  memo,
  useDebouncedRunner,
  useDeferredEffect,
  useMemo,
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
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppFullStory, AppStoryView } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import AnswerButton from '../../ui/dialogs/AnswerButton';
import Modal from '../../ui/dialogs/Modal';
import LazyScrollList from '../../ui/lists/LazyScrollList';
import ListItem from '../../ui/lists/ListItem';
import ListItemSkeleton from '../../ui/placeholders/ListItemSkeleton';
import StoryViewRow from './StoryViewRow';
import ViewersHeader, { type ViewersFilter } from './ViewersHeader';
import './StoryViewModal.scss';

type StateProps = {
  story?: AppFullStory;
  list?: ViewerList;
  /** How long the server keeps the list of viewers, in seconds. */
  viewersExpirePeriod: number;
  isCurrentUserPremium: boolean;
};

const REFRESH_DELAY_MS = 250;
const MAX_PLACEHOLDERS = 8;
const NO_VIEWS: AppStoryView[] = [];
const NO_FILTER: ViewersFilter = { areJustContacts: false, areReactionsFirst: true, query: '' };

/** Lists the people who have seen, forwarded or reposted the user's own story. */
const StoryViewModal = ({ story, list, viewersExpirePeriod, isCurrentUserPremium }: StateProps) => {
  const translate = useTranslateFunction();
  const [filter, setFilter] = useState(NO_FILTER);
  const storyId = story?.id;

  // Uses the filter of the latest render, so the delayed call in `changeFilter` already sends the
  // new values. An empty `offset` requests the first page.
  const load = useStableCallback((offset: string) => {
    if (!story) return;
    const { areJustContacts, areReactionsFirst, query } = filter;
    getActions().loadStoryViews({
      peerId: story.peerId,
      storyId: story.id,
      offset,
      areReactionsFirst: areReactionsFirst || undefined,
      areJustContacts: areJustContacts || undefined,
      query,
    });
  });

  // Closing the dialog makes `storyId` undefined, which resets the filter. The next story thus
  // starts with the default filter, before its first page is requested.
  useDeferredEffect(() => {
    if (storyId) load('');
    else setFilter(NO_FILTER);
  }, [storyId]);

  const runAfterTyping = useDebouncedRunner(REFRESH_DELAY_MS, true);
  const changeFilter = useStableCallback((changes: Partial<ViewersFilter>) => {
    setFilter((current) => ({ ...current, ...changes }));
    // The header shows the change at once, but the request waits until the user pauses. Clearing
    // comes first, so that views for the old filter don't stay under the new one, and the loading
    // flag brings up placeholders instead of the "not found" note.
    runAfterTyping(() => {
      getActions().clearStoryViews({ isLoading: true });
      load('');
    });
  });

  const { areReactionsFirst, query } = filter;
  const views = useMemo(() => sortViews(list?.views ?? NO_VIEWS, areReactionsFirst), [list?.views, areReactionsFirst]);
  // Without the `isLoading` check, further scrolling could request the same page twice. A missing
  // `nextOffset` means that there are no more pages.
  const loadMore = useStableCallback(() => {
    if (list?.views && list.nextOffset && !list.isLoading) load(list.nextOffset);
  });
  const close = useStableCallback(() => getActions().closeStoryViewModal());

  const viewsCount = story?.views?.viewsCount ?? 0;
  // All three values are in seconds. A story with date 1000 and a period of 86400 counts as
  // expired from 87401 on.
  const areViewsExpired = Boolean(story && story.date + viewersExpirePeriod < serverNowSeconds());
  const isEmpty = !views.length && !list?.isLoading;

  function renderNote(key: string, langKey: string) {
    return (
      <p key={key} className="note" dir="auto">
        {renderText(translate(langKey), ['simple_markdown', 'emoji'])}
      </p>
    );
  }

  // Further pages get a single placeholder below the rows. The first page gets one for each
  // expected view, up to the maximum: 3 views give 3 placeholders, 30 give 8.
  const placeholdersCount = !list?.isLoading ? 0 : views.length ? 1 : Math.min(viewsCount, MAX_PLACEHOLDERS);

  return (
    <Modal
      className="StoryViewModal"
      isOpen={Boolean(story)}
      isSlim
      ariaLabel={translate('Views', viewsCount, 'i')}
      onClose={close}
    >
      {story && <ViewersHeader story={story} filter={filter} onChange={changeFilter} />}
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
        <AnswerButton onClick={close}>{translate('Close')}</AnswerButton>
      </div>
    </Modal>
  );
};

/**
 * One person can be in the list several times, for example with a view and a forward, so the peer
 * alone isn't unique. A view gives `2-1000-user`, and a forward as message 55 gives `2-1000-55`.
 */
function getViewKey(view: AppStoryView) {
  const { type, peerId, date } = view;
  return [peerId, date, type === 'forward' ? view.messageId : type === 'repost' ? view.storyId : type].join('-');
}

/**
 * Sorts a copy, as the array belongs to the global state. Take views dated 30 without a reaction,
 * and 20 and 10 with one. The order is 20, 10, 30 with reactions first, and 30, 20, 10 without.
 * Forwards and reposts rank like views without a reaction.
 */
function sortViews(views: readonly AppStoryView[], areReactionsFirst: boolean) {
  const getRank = (view: AppStoryView) => Number(areReactionsFirst && view.type === 'user' && Boolean(view.reaction));
  return views.toSorted((one, other) => getRank(other) - getRank(one) || other.date - one.date);
}

export default memo(
  withGlobal((global): StateProps => {
    const { currentUserId } = global;
    const list = selectTabRecord(global).storyViewer.viewModal;
    // The entry holds only a story id, which is looked up among the current user's stories. A
    // story known without its content is dropped below, and the dialog stays closed.
    const story = list && currentUserId ? selectPeerStory(global, currentUserId, list.storyId) : undefined;
    return {
      story: story?.content && story,
      list,
      viewersExpirePeriod: selectStoryViewersPeriod(global),
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
    };
  })(StoryViewModal),
);
