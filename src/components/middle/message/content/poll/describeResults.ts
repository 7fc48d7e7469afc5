import { getComma } from '../../../../../shared/formats/comma';
import type { TranslateFunction } from '../../../../../shared/translateFunction';
import type { AppPoll, AppPollAnswerVotes } from '../../../../../shared/types';
import { getPollPercent } from './pollShare';

/** For screen readers: every answer with its share and its mark. */
export function describeResults(translate: TranslateFunction, { summary, results }: AppPoll, areCorrectKnown: boolean) {
  const { results: votes, totalVoters = 0 } = results;
  return summary.answers
    .map(({ text, option }) => {
      const answerVotes = votes?.find((entry) => entry.option === option);
      if (!answerVotes) return text;
      const share = `${getPollPercent(answerVotes.votersCount, totalVoters)}%`;
      const mark = describeMark(translate, answerVotes, areCorrectKnown);
      return `${text}: ${[share, mark].filter(Boolean).join(getComma(translate))}`;
    })
    .join('. ');
}

/** What the mark of an answer says to the eye. */
export function describeMark(
  translate: TranslateFunction,
  { isChosen, isCorrect }: AppPollAnswerVotes,
  areCorrectKnown: boolean,
) {
  const parts = [
    isChosen && translate('Your choice'),
    areCorrectKnown && (isChosen || isCorrect) && translate(isCorrect ? 'Correct answer' : 'Wrong answer'),
  ];
  return parts.filter(Boolean).join(getComma(translate));
}
