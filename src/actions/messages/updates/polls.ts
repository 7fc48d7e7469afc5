import { updateChatMessage } from '../../../global/reducers';
import { selectChatMessageByPollId, selectSendAsPeer } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { AppMessage, AppPoll, AppPollResults, AppUpdateOf } from '../../../shared/types';

export function applyPollUpdate(
  global: GlobalState,
  { pollId, pollUpdate }: AppUpdateOf<'updateMessagePoll'>,
): GlobalState {
  const message = selectChatMessageByPollId(global, pollId);
  const poll = message?.content.poll;
  if (!message || !poll) return global;

  const results = pollUpdate.results ? mergeResults(poll.results, pollUpdate.results) : poll.results;
  return replacePoll(global, message, { ...poll, ...pollUpdate, results });
}

/**
 * Results that go out to everybody do not say what the user has chosen. In the user's own the figures are missing as long
 * as the vote is, also when it was taken back.
 */
function mergeResults(stored: AppPollResults, incoming: AppPollResults): AppPollResults {
  if (!incoming.isMin || !stored.results) return incoming;
  if (!incoming.results) return stored;
  return {
    ...incoming,
    isMin: undefined,
    results: incoming.results.map((result) => ({
      ...result,
      isChosen: stored.results!.find(({ option }) => option === result.option)?.isChosen,
    })),
  };
}

export function applyPollVote(
  global: GlobalState,
  { pollId, peerId, options }: AppUpdateOf<'updateMessagePollVote'>,
): GlobalState {
  const message = selectChatMessageByPollId(global, pollId);
  const poll = message?.content.poll;
  if (!message || !poll?.results) return global;

  const { recentVoterIds = [], totalVoters = 0, results = [] } = poll.results;
  const isOwnVote = peerId === global.currentUserId || peerId === selectSendAsPeer(global, message.chatId)?.id;
  const counted = [...results];
  for (const option of options) {
    const index = counted.findIndex((result) => result.option === option);
    const result = counted[index] ?? { option, votersCount: 0 };
    const changed = { ...result, votersCount: result.votersCount + 1, ...(isOwnVote && { isChosen: true }) };
    counted.splice(index < 0 ? counted.length : index, 1, changed);
  }

  return replacePoll(global, message, {
    ...poll,
    results: {
      ...poll.results,
      recentVoterIds: [...recentVoterIds, peerId],
      totalVoters: totalVoters + 1,
      results: counted,
    },
  });
}

function replacePoll(global: GlobalState, { chatId, id, content }: AppMessage, poll: AppPoll): GlobalState {
  return updateChatMessage(global, chatId, id, { content: { ...content, poll } });
}
