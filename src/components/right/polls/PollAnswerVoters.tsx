/*
 * Shows one answer of a poll with its share of the votes, and loads its voters in pages. The ids
 * and the offset of the next page are in the tab's `pollResults` under the option, so each answer
 * loads independently of the others. An effect requests the first page and the button requests
 * more. The results come back through `withGlobal`, not from the calls.
 */
import Vexel, { memo, useDeferredEffect, useEffectWithPrevious, useState } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import { isUserId } from '../../../shared/peerIds';
import type { AppChat } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import { showChat } from '../../common/helpers/showInChat';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import ShowMoreButton from '../../ui/ShowMoreButton';

type OwnProps = {
  chat: AppChat;
  messageId: number;
  text: string;
  option: string;
  votersCount: number;
  totalVoters: number;
  onClose: () => void;
};

/**
 * Both are undefined until something is stored for this option. An empty `voterIds` means loaded
 * without voters, and ends the placeholder.
 */
type StateProps = { voterIds?: string[]; offset?: string };

const FIRST_VOTERS = 4;
const MORE_VOTERS = 50;

/** An answer of a poll with the people who have chosen it. */
const PollAnswerVoters = ({
  chat,
  messageId,
  text,
  option,
  votersCount,
  totalVoters,
  voterIds,
  offset,
  onClose,
}: OwnProps & StateProps) => {
  const [isLoadingMore, setIsLoadingMore] = useState(false);
  // Without any votes the share is 0 rather than a division by zero. Each answer is rounded by
  // itself, so three equal answers show 33% each, 99% together.
  const percentage = totalVoters ? Math.round((votersCount / totalVoters) * 100) : 0;

  // The second dependency is a boolean, so a further page of voters doesn't run the effect again.
  useEffectWithPrevious(
    ([previousCount]) => {
      // The arrival of the first page does run the effect, but the count is unchanged then, and it
      // stops here. A new vote changes the count and loads the first page afresh.
      if (voterIds && previousCount === votersCount) return;
      getActions().loadPollOptionResults({ chat, messageId, option, limit: FIRST_VOTERS, shouldResetVoters: true });
    },
    [votersCount, !voterIds],
  );
  // A new list of ids is the sign that the requested page has arrived.
  useDeferredEffect(() => setIsLoadingMore(false), [voterIds]);

  function loadMore() {
    setIsLoadingMore(true);
    getActions().loadPollOptionResults({ chat, messageId, option, offset, limit: MORE_VOTERS });
  }

  // The results close too, because in a narrow window the column would otherwise cover the chat
  // that opens.
  function openVoter(id: string) {
    onClose();
    showChat(id);
  }

  return (
    <section className="PollAnswerVoters">
      <h4>
        <span dir="auto">{renderText(text, ['emoji'])}</span>
        <span className="percentage">{percentage}%</span>
      </h4>
      {voterIds ? (
        voterIds.map((id) => (
          <ListItem key={id} className="chat-item-clickable" onClick={() => openVoter(id)}>
            {isUserId(id) ? (
              <PrivateChatInfo userId={id} avatarSize="tiny" forceShowSelf noStatusOrTyping />
            ) : (
              <GroupChatInfo chatId={id} avatarSize="tiny" noStatusOrTyping />
            )}
          </ListItem>
        ))
      ) : (
        <Loading />
      )}
      {voterIds && votersCount > voterIds.length && (votersCount > FIRST_VOTERS || !voterIds.length) && (
        <ShowMoreButton
          count={votersCount - voterIds.length}
          itemName="voter"
          isLoading={isLoadingMore}
          onClick={loadMore}
        />
      )}
    </section>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { option }): StateProps => {
      const { voters, offsets } = selectTabRecord(global).pollResults;
      return { voterIds: voters?.[option], offset: offsets?.[option] };
    },
    // While the column closes, it keeps its content.
    (global) => Boolean(selectTabRecord(global).pollResults.messageId),
  )(PollAnswerVoters),
);
