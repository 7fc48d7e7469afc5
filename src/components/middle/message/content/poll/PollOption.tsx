import Vexel, { useTranslateFunction } from '../../../../../framework';
import { joinClassNames } from '../../../../../shared/classNames';
import type { AppPollAnswer, AppPollAnswerVotes } from '../../../../../shared/types';
import { renderText } from '../../../../common/helpers/renderText';
import Icon from '../../../../ui/Icon';
import { describeMark } from './describeResults';
import { getPollPercent } from './pollShare';

type OwnProps = {
  answer: AppPollAnswer;
  votes?: AppPollAnswerVotes;
  totalVoters: number;
  /** The number of votes for the most popular answer, whose bar has the full width. */
  maxVotersCount: number;
  /** The results tell which answers are correct. */
  areCorrectKnown: boolean;
};

/** The result of an answer: its share of the votes, and whether the user has chosen it. */
const PollOption = ({ answer, votes, totalVoters, maxVotersCount, areCorrectKnown }: OwnProps) => {
  const translate = useTranslateFunction();
  if (!votes) return undefined;

  const { votersCount, isChosen, isCorrect } = votes;
  const isWrong = areCorrectKnown && !isCorrect;
  const isMarked = isChosen || (areCorrectKnown && isCorrect);
  const percent = getPollPercent(votersCount, totalVoters);

  return (
    <div className={joinClassNames('PollOption', isMarked && isWrong && 'wrong')} dir="ltr">
      <div className={joinClassNames('poll-option-share', percent === 100 && 'limit-width')}>
        {percent}%
        {isMarked && (
          <span className="poll-option-chosen" role="img" aria-label={describeMark(translate, votes, areCorrectKnown)}>
            <Icon name={isWrong ? 'close' : 'check'} />
          </span>
        )}
      </div>
      <div className="poll-option-right">
        <div className="poll-option-text" dir="auto">
          {renderText(answer.text)}
        </div>
        <div className="poll-option-line" style={`--share: ${getPollPercent(votersCount, maxVotersCount)}%`} />
      </div>
    </div>
  );
};

export default PollOption;
