/*
 * Draws what the search shows before anything is typed: a strip of top people and a list of
 * recently found chats. Both get their ids from the global state, and the top people are requested
 * when the component mounts. A click in either part runs the same `open` function, which opens the
 * chat, resets the search and later records the chat as recent.
 */
import Vexel, {
  memo,
  useHorizontalWheelScroll,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFirstOrLastName } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import { EMPTY_LIST } from '../../../shared/collections';
import type { AppUser } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { makePressable } from '../../common/helpers/makePressable';
import { renderText } from '../../common/helpers/renderText';
import { focusNeighbourRow } from '../../common/rows/focusNeighbourRow';
import { useSingleTabStop } from '../../common/rows/useSingleTabStop';
import IconButton from '../../ui/IconButton';
import { openListedChat } from '../openListedChat';
import SearchResultChat from './SearchResultChat';

type OwnProps = { onReset: () => void };
type StateProps = { topUserIds?: string[]; recentlyFoundChatIds?: string[] };

/**
 * The opened chat is added to the recent ones after the list has
 * faded out. Otherwise its rows would visibly change places.
 */
const FADE_MS = 250;

/** The people to whom the user writes most, and chats that were opened from the search before. */
const RecentContacts = ({
  onReset,
  topUserIds = EMPTY_LIST,
  recentlyFoundChatIds = EMPTY_LIST,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const stripRef = usePersistentRef<HTMLDivElement>();
  // The strip is only in the page while there are top people, so the hook must learn when that
  // changes.
  useHorizontalWheelScroll(stripRef, !topUserIds.length);
  useMountEffect(() => getActions().loadTopUsers());
  // The people share one stop of the Tab key. The hook's two handlers must both be on the strip
  // for this to work.
  const peopleStop = useSingleTabStop(stripRef, false);

  const open = useStableCallback((id: string) => {
    openListedChat(id);
    onReset();
    // The timer isn't cleared when the component unmounts, because `onReset` may have removed it
    // by then and the chat must still be recorded.
    setTimeout(() => getActions().addRecentlyFoundChatId({ id }), FADE_MS);
  });

  // This handler is on the outer element, so it also receives the keys pressed in the strip, after
  // the strip's own handler.
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => focusNeighbourRow(event, ref.current!));

  return (
    <div ref={ref} className="RecentContacts chat-list custom-scroll" onKeyDown={handleKeyDown}>
      {topUserIds.length > 0 && (
        <div
          ref={stripRef}
          className="top-people no-scrollbar"
          onKeyDown={peopleStop.handleKeyDown}
          onFocus={peopleStop.handleFocus}
        >
          {topUserIds.map((id) => (
            <TopPerson key={id} userId={id} onClick={open} />
          ))}
        </div>
      )}
      {recentlyFoundChatIds.length > 0 && (
        <section className="SearchSection">
          <h3>
            {translate('Recent')}
            <IconButton
              icon="close"
              ariaLabel={translate('Clear recent chats')}
              onClick={() => getActions().clearRecentlyFoundChats()}
            />
          </h3>
          {recentlyFoundChatIds.map((id) => (
            <SearchResultChat key={id} chatId={id} onClick={open} />
          ))}
        </section>
      )}
    </div>
  );
};

type TopPersonProps = { userId: string; onClick: (userId: string) => void };

/**
 * Each person reads their own user from the global state by id. As long as that user isn't there,
 * nothing is drawn for the id. A user without a name gets a non-breaking space, so that the line
 * keeps its height.
 */
const TopPerson = memo(
  withGlobal<TopPersonProps>((global, { userId }): { user?: AppUser } => ({ user: selectUser(global, userId) }))(
    ({ userId, onClick, user }: TopPersonProps & { user?: AppUser }) =>
      user && (
        <div className="top-person" {...makePressable(() => onClick(userId))}>
          <Avatar peer={user} />
          <span className="name" dir="auto">
            {renderText(getUserFirstOrLastName(user) || '\u00A0')}
          </span>
        </div>
      ),
  ),
);

/**
 * Either list can be undefined. The component then falls back to `EMPTY_LIST`, a shared constant,
 * so the prop doesn't change from one rendering to the next.
 */
export default memo(
  withGlobal<OwnProps>(
    ({ topPeers, recentlyFoundChatIds }): StateProps => ({ topUserIds: topPeers.userIds, recentlyFoundChatIds }),
  )(RecentContacts),
);
