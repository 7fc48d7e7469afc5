/*
 * Puts poll results into words. The full description is announced after a vote, and the mark alone
 * labels the icon next to an answer, so both use the same words.
 */
import { getComma } from '../../../../../shared/formats/comma';
import type { TranslateFunction } from '../../../../../shared/translateFunction';
import type { AppPoll, AppPollAnswerVotes } from '../../../../../shared/types';
import { getPollPercent } from './pollShare';

/** Describes the results for screen readers, with the share and mark of each answer. */
export function describeResults(translate: TranslateFunction, { summary, results }: AppPoll, areCorrectKnown: boolean) {
  const { results: votes, totalVoters = 0 } = results;
  return summary.answers
    .map(({ text, option }) => {
      // Votes are matched by option, so their order may differ from that of the answers. An answer
      // without an entry is read as its text alone.
      const answerVotes = votes?.find((entry) => entry.option === option);
      if (!answerVotes) return text;
      const share = `${getPollPercent(answerVotes.votersCount, totalVoters)}%`;
      const mark = describeMark(translate, answerVotes, areCorrectKnown);
      // An empty mark is filtered out, so that no comma follows the share.
      return `${text}: ${[share, mark].filter(Boolean).join(getComma(translate))}`;
    })
    .join('. ');
}

/** Describes the mark of an answer in words. */
export function describeMark(
  translate: TranslateFunction,
  { isChosen, isCorrect }: AppPollAnswerVotes,
  areCorrectKnown: boolean,
) {
  // A wrong choice gives "Your choice, Wrong answer". Answers that are neither chosen nor correct
  // get an empty string, so "Wrong answer" is only said of the user's own choice.
  const parts = [
    isChosen && translate('Your choice'),
    areCorrectKnown && (isChosen || isCorrect) && translate(isCorrect ? 'Correct answer' : 'Wrong answer'),
  ];
  return parts.filter(Boolean).join(getComma(translate));
}
