/*
 * Applies new results and single votes to polls in the stored messages. Both kinds of update go
 * through `changePoll`, which computes the new poll separately for each message with that poll id,
 * because the kept choice and the own-vote check depend on the message or its chat. New results
 * replace the stored ones or are merged with them, while a vote is added to the stored counts.
 */
import { updateChatMessage } from '../../../global/reducers';
import { selectChatMessagesByPollId, selectSendAsPeer } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { dedupe } from '../../../shared/collections';
import type { AppMessage, AppPoll, AppPollResults, AppUpdateOf } from '../../../shared/types';

export function applyPollUpdate(
  global: GlobalState,
  { pollId, pollUpdate }: AppUpdateOf<'updateMessagePoll'>,
): GlobalState {
  // `results` comes after the spread of `pollUpdate`, so neither a reduced set of results nor a
  // missing one replaces the stored results directly.
  return changePoll(global, pollId, (poll) => ({
    ...poll,
    ...pollUpdate,
    results: pollUpdate.results ? mergeResults(poll.results, pollUpdate.results) : poll.results,
  }));
}

/**
 * Results that are sent to everybody contain neither the user's choice nor the solution of a quiz, so
 * these are kept. The user's own results have no counts before voting, and after the vote was withdrawn.
 */
function mergeResults(stored: AppPollResults, incoming: AppPollResults): AppPollResults {
  if (!incoming.isMin || !stored.results) return incoming;
  if (!incoming.results) return stored;
  // The solution and its entities are taken from the same side, because the entities only fit the
  // text they came with.
  const { solution, solutionEntities } = incoming.solution ? incoming : stored;
  return {
    ...incoming,
    isMin: undefined,
    solution,
    solutionEntities,
    results: incoming.results.map((result) => {
      const known = stored.results!.find(({ option }) => option === result.option);
      // `isChosen` comes from the stored result alone, whereas `isCorrect` falls back to it only
      // if the update has no value, so an incoming `false` stays.
      return { ...result, isChosen: known?.isChosen, isCorrect: result.isCorrect ?? known?.isCorrect };
    }),
  };
}

export function applyPollVote(
  global: GlobalState,
  { pollId, peerId, options }: AppUpdateOf<'updateMessagePollVote'>,
): GlobalState {
  return changePoll(global, pollId, (poll, { chatId }) => {
    const { recentVoterIds = [], totalVoters = 0, results = [] } = poll.results;
    const isOwnVote = peerId === global.currentUserId || peerId === selectSendAsPeer(global, chatId)?.id;
    // `splice` below changes the array in place, so it must work on a copy and not on the array in
    // the state.
    const counted = [...results];
    for (const option of options) {
      const index = counted.findIndex((result) => result.option === option);
      const result = counted[index] ?? { option, votersCount: 0 };
      const changed = { ...result, votersCount: result.votersCount + 1, ...(isOwnVote && { isChosen: true }) };
      // An option without a stored result is appended. With results for only `a` and a vote for
      // `b`, the index is -1, so `b` goes to position 1 with a count of 1.
      counted.splice(index < 0 ? counted.length : index, 1, changed);
    }
    return {
      ...poll,
      results: {
        ...poll.results,
        recentVoterIds: dedupe([...recentVoterIds, peerId]),
        totalVoters: totalVoters + 1,
        results: counted,
      },
    };
  });
}

/** Changes the poll in all messages that contain it, because it may have been forwarded. */
function changePoll(global: GlobalState, pollId: string, change: (poll: AppPoll, message: AppMessage) => AppPoll) {
  return selectChatMessagesByPollId(global, pollId).reduce((newGlobal, message) => {
    const { chatId, id, content } = message;
    return updateChatMessage(newGlobal, chatId, id, { content: { ...content, poll: change(content.poll!, message) } });
  }, global);
}
