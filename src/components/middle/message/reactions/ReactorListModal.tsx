/*
 * Turns the reactors and read dates of a message into a list that can be filtered and loads page
 * by page. The tab record names the message, `getAudienceRows` makes a map of rows, the slice
 * loader picks the keys to render, and these are looked up in the same map. Pages are requested on
 * opening, by the slice loader, and by an effect when the filter has too few rows. Closing takes
 * two steps: `close` starts the animation, and `finish` opens the chosen chat and clears the tab
 * record.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useListSliceLoader,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { getReactionKey } from '../../../../global/helpers';
import { selectChatMessage, selectTabRecord } from '../../../../global/selectors';
import { joinClassNames } from '../../../../shared/classNames';
import { formatRelativeDateTime } from '../../../../shared/formats/dateFormats';
import { formatIntegerCompact } from '../../../../shared/formats/numberFormats';
import { isUserId } from '../../../../shared/peerIds';
import type { AppAvailableReaction, AppMessage, AppRecentReaction } from '../../../../shared/types';
import NothingFound from '../../../common/NothingFound';
import GroupChatInfo from '../../../common/peers/GroupChatInfo';
import PrivateChatInfo from '../../../common/peers/PrivateChatInfo';
import ReactionStaticEmoji from '../../../common/reactions/ReactionStaticEmoji';
import Button from '../../../ui/Button';
import AnswerButton from '../../../ui/dialogs/AnswerButton';
import Modal from '../../../ui/dialogs/Modal';
import Icon from '../../../ui/Icon';
import LazyScrollList from '../../../ui/lists/LazyScrollList';
import ListItem from '../../../ui/lists/ListItem';
import Loading from '../../../ui/placeholders/Loading';
import { type AudienceRow, getAudienceRows, getReactionFilters } from './reactorRows';
import './ReactorListModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = { message?: AppMessage; availableReactions?: AppAvailableReaction[] };

const FILTER_ICON_SIZE = 20;
const ROW_ICON_SIZE = 24;

/** Lists the people who have reacted to a message, followed by those who have only read it. */
const ReactorListModal = ({ isOpen, message, availableReactions }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [filter, setFilter] = useState<string>();
  // Hides the modal while `isOpen` is still true, so that the animation can run before the tab
  // record is cleared.
  const [isClosing, setIsClosing] = useState(false);
  const chosenPeerIdRef = usePersistentRef<string>();

  // Prepares for the next opening. `isClosing` may only be reset once `isOpen` is false: if it
  // were reset earlier, the modal would show again in the middle of closing. The chosen person is
  // forgotten on opening too, so an earlier choice can't open a chat later.
  useDeferredEffect(() => {
    chosenPeerIdRef.current = undefined;
    if (isOpen) return;
    setIsClosing(false);
    setFilter(undefined);
  }, [isOpen]);

  const { chatId, id: messageId, reactions, reactors, seenByDates } = message ?? {};
  // The results cover the whole message, while the reactors only cover the loaded pages. That is
  // why a filter can be offered before anybody with that reaction is loaded.
  const filters = useMemo(() => getReactionFilters(reactions?.results, reactors), [reactions, reactors]);
  const rows = useMemo(() => getAudienceRows(reactors, seenByDates, filter), [reactors, seenByDates, filter]);
  const rowKeys = useMemo(() => rows && Array.from(rows.keys()), [rows]);

  // False before the first page too, so "no reactors yet" isn't mistaken for "no more reactors".
  const isComplete = Boolean(reactors && !reactors.nextOffset);
  const loadMore = useStableCallback(() => {
    if (chatId && messageId) getActions().loadReactors({ chatId, messageId });
  });
  // Without a callback, the loader can't ask for anything beyond the last page.
  const [viewportKeys, getMore] = useListSliceLoader(isComplete ? undefined : loadMore, rowKeys);

  // Depends on whether there are reactors, not on the reactors themselves, so further pages don't
  // run it again.
  useDeferredEffect(() => {
    if (isOpen && !reactors) loadMore();
  }, [isOpen, !reactors]);
  // A loaded page may contain nobody with the chosen reaction. The list doesn't change then, so it wouldn't ask for the
  // next page.
  const wantedCount = reactions?.results.find(({ reaction }) => getReactionKey(reaction) === filter)?.count ?? 0;
  // Each new page changes `reactors` and runs this again, which makes a loop that loads one page
  // at a time. If one person is wanted and the first page has no match, 0 < 1 requests the second
  // page, and so on until the row is there. `isComplete` ends the loop if the count is never
  // reached, for instance because a reaction was taken back.
  useDeferredEffect(() => {
    if (filter && !isComplete && rows && rows.size < wantedCount) loadMore();
  }, [filter, reactors]);

  const close = useStableCallback(() => setIsClosing(true));
  // Runs after every way of closing, but opens a chat only if a row was clicked.
  const finish = useStableCallback(() => {
    if (chosenPeerIdRef.current) getActions().openChat({ id: chosenPeerIdRef.current });
    getActions().closeReactorListModal();
  });

  // An undefined key stands for the button that shows everybody, which matches the initial value
  // of `filter`. A count of 0 is left out instead of being shown as a number.
  function renderFilter(key: string | undefined, count: number, reaction?: AppRecentReaction['reaction']) {
    return (
      <Button
        key={key ?? 'all'}
        className={joinClassNames('reaction-filter', filter === key && 'chosen')}
        size="tiny"
        pill
        fluid
        isPressed={filter === key}
        onClick={() => setFilter(key)}
      >
        {reaction ? (
          <ReactionStaticEmoji reaction={reaction} availableReactions={availableReactions} size={FILTER_ICON_SIZE} />
        ) : (
          <Icon name="heart" />
        )}
        {Boolean(count) && formatIntegerCompact(count)}
      </Button>
    );
  }

  function renderRow(key: string, { peerId, date, reaction }: AudienceRow) {
    // The row date is in seconds, the formatter gets milliseconds.
    const infoProps = {
      noStatusOrTyping: true,
      status: formatRelativeDateTime(translate, date * 1000),
      statusIcon: reaction ? 'heart-outline' : 'message-read',
    } as const;

    // Only remembers the person. `finish` opens the chat once the modal is gone.
    function openPeer() {
      chosenPeerIdRef.current = peerId;
      close();
    }

    return (
      <ListItem
        key={key}
        className="chat-item-clickable"
        rightElement={
          reaction && (
            <ReactionStaticEmoji reaction={reaction} availableReactions={availableReactions} size={ROW_ICON_SIZE} />
          )
        }
        onClick={openPeer}
      >
        {isUserId(peerId) ? (
          <PrivateChatInfo userId={peerId} forceShowSelf {...infoProps} />
        ) : (
          <GroupChatInfo chatId={peerId} {...infoProps} />
        )}
      </ListItem>
    );
  }

  return (
    <Modal
      isOpen={isOpen && !isClosing}
      className="ReactorListModal narrow"
      title={translate('Reactions')}
      onClose={close}
      onCloseAnimationEnd={finish}
    >
      {filters.length > 0 && (
        <div className="reaction-filters no-scrollbar">
          {renderFilter(undefined, reactors!.count)}
          {filters.map(({ reaction, count }) => renderFilter(getReactionKey(reaction), count, reaction))}
        </div>
      )}
      {viewportKeys?.length ? (
        <LazyScrollList className="reactor-list custom-scroll" items={viewportKeys} onLoadMore={getMore}>
          {viewportKeys.map((key) => renderRow(key, rows!.get(key)!))}
        </LazyScrollList>
      ) : isComplete && !rows?.size ? (
        // The list can be empty, since people can take their reactions back.
        <NothingFound />
      ) : (
        <Loading />
      )}
      <div className="dialog-buttons mt-2">
        <AnswerButton onClick={close}>{translate('Close')}</AnswerButton>
      </div>
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // The record stays until `finish` clears it, so the message and its rows are still there
    // during the closing animation. Without a record there is no message, and the modal has no
    // rows.
    const { chatId, messageId } = selectTabRecord(global).reactorModal ?? {};
    return {
      message: chatId && messageId ? selectChatMessage(global, chatId, messageId) : undefined,
      availableReactions: global.availableReactions,
    };
  })(ReactorListModal),
);
