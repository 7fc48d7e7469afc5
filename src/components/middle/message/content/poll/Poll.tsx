/*
 * Renders a poll and sends the user's vote. An open poll without a chosen answer in its results
 * shows inputs, and any other poll shows bars. A vote is first kept in local state and sent
 * through an action. It only counts once new results with a chosen answer arrive in the message,
 * while a refusal just makes the inputs usable again. Effects react to the arrival: they clear the
 * local choice, announce the results, and bring up confetti or the explanation.
 */
import Vexel, {
  useBooleanState,
  useDeferredEffect,
  useMemo,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../../../framework';
import { getActions, getGlobal } from '../../../../../global';
import { getMessageKey } from '../../../../../global/helpers';
import { selectPeer } from '../../../../../global/selectors';
import { dropFalsy } from '../../../../../shared/collections';
import type { TranslateFunction } from '../../../../../shared/translateFunction';
import type { AppPollSummary } from '../../../../../shared/types';
import AvatarList from '../../../../common/avatar/AvatarList';
import { renderTextWithEntities } from '../../../../common/formattedText/renderTextWithEntities';
import { renderText } from '../../../../common/helpers/renderText';
import Button from '../../../../ui/Button';
import { announce } from '../../../../ui/helpers/announce';
import IconButton from '../../../../ui/IconButton';
import Notification from '../../../../ui/Notification';
import type { ContentProps } from '../contentKind';
import { describeResults } from './describeResults';
import PollAnswers from './PollAnswers';
import PollCountdown, { usePollCountdown } from './PollCountdown';
import PollOption from './PollOption';
import { usePollRefresh } from './usePollRefresh';
import './Poll.scss';

const SOLUTION_DURATION_MS = 5000;

/** A poll. It shows the answers to choose from, and after the vote the results. */
const Poll = ({ message }: ContentProps) => {
  const { id: messageId, chatId } = message;
  const poll = message.content.poll!;
  const { summary, results } = poll;
  const { results: votes, totalVoters = 0, solution, solutionEntities } = results;
  const translate = useTranslateFunction();

  const secondsLeft = usePollCountdown(summary);
  const isVoted = Boolean(votes?.some(({ isChosen }) => isChosen));
  const isRight = Boolean(votes?.some(({ isChosen, isCorrect }) => isChosen && isCorrect));
  // True as soon as one answer is flagged as correct. Until then a missing flag means "not known"
  // rather than "wrong", so no answer may be marked as wrong.
  const areCorrectKnown = Boolean(votes?.some(({ isCorrect }) => isCorrect));
  const canVote = !summary.closed && !isVoted;
  const canViewResults = !canVote && summary.isPublic && totalVoters > 0;
  const isMultiple = canVote && summary.multipleChoice;
  usePollRefresh(message, summary, { isTimeUp: secondsLeft <= 0, isVoted });

  const [chosen, setChosen] = useState<string[]>([]);
  const [isSubmitting, markSubmitting, endSubmitting] = useBooleanState();
  const [isSolutionShown, showSolution, hideSolution] = useBooleanState();
  /** If the user has just chosen a wrong answer in a quiz, the explanation appears at once. */
  const [wasSubmitted, markSubmitted, forgetSubmitted] = useBooleanState();

  // A call during submission is ignored, so that a second click can't send the vote twice. The
  // choice is stored here as well, because the radio buttons of a poll with one answer vote
  // directly, without reporting a choice first.
  const vote = useStableCallback((options: string[]) => {
    if (isSubmitting || !options.length) return;
    setChosen(options);
    markSubmitting();
    markSubmitted();
    // Success needs no callback, since it shows in the results. After a refusal isVoted stays
    // false, so without onRefuse the inputs would stay disabled.
    getActions().sendPollVote({ chatId, messageId, options, onRefuse: endSubmitting });
  });

  useDeferredEffect(() => {
    // If the user takes the vote back, they start without a choice.
    if (isVoted) setChosen([]);
  }, [isVoted]);
  // Handles a vote that was sent from here. A poll that had already been answered when it appeared
  // isn't submitting, so it causes no announcement or confetti. Ending the submission runs the
  // effect again, but then it stops at the first check, so the results are announced once.
  useDeferredEffect(() => {
    if (!isSubmitting || !isVoted) return;
    endSubmitting();
    announce(describeResults(translate, poll, areCorrectKnown));
    if (isRight) getActions().requestConfetti();
  }, [isSubmitting, isVoted]);

  // The explanation can arrive later than the vote, so this waits for both. The flag for the
  // submission is local state, so a wrong answer from earlier doesn't bring up the explanation
  // when the poll is shown anew.
  const isToBeExplained = Boolean(wasSubmitted && isVoted && summary.quiz && solution && !isRight);
  useDeferredEffect(() => {
    if (isToBeExplained) showSolution();
  }, [isToBeExplained]);

  // Forgetting the submission makes isToBeExplained false. Later changes of the results then can't
  // open the explanation by themselves until another vote is sent, but the button with the lamp
  // still can.
  const handleSolutionDismiss = useStableCallback(() => {
    hideSolution();
    forgetSubmitted();
  });

  // The peers are read from the global state without a subscription, so the avatars are only
  // looked up again when the list of ids changes. Ids without a known peer are left out.
  const recentVoters = useMemo(
    () => dropFalsy((results.recentVoterIds ?? []).map((id) => selectPeer(getGlobal(), id))),
    [results.recentVoterIds],
  );

  function renderResults() {
    // The bars are scaled to the most popular answer, not to the number of voters. With 10 voters
    // and counts of 5, 3 and 2, the bars are 100%, 60% and 40% wide, while the texts say 50%, 30%
    // and 20%. The check of the length matters because Math.max without arguments returns
    // -Infinity.
    const maxVotersCount = votes?.length ? Math.max(...votes.map(({ votersCount }) => votersCount)) : totalVoters;
    return (
      <div className="poll-results">
        {summary.answers.map((answer) => (
          <PollOption
            answer={answer}
            votes={votes?.find(({ option }) => option === answer.option)}
            totalVoters={totalVoters}
            maxVotersCount={maxVotersCount}
            areCorrectKnown={areCorrectKnown}
          />
        ))}
      </div>
    );
  }

  return (
    <div className="Poll" dir={translate.isRtl ? 'auto' : 'ltr'}>
      {isSolutionShown && solution && (
        <Notification
          message={renderTextWithEntities({ text: solution, entities: solutionEntities })}
          duration={SOLUTION_DURATION_MS}
          containerId="#middle-column-portals"
          onDismiss={handleSolutionDismiss}
        />
      )}
      <div className="poll-question">{renderText(summary.question, ['emoji', 'br'])}</div>
      <div className="poll-type">
        {getPollType(translate, summary)}
        {recentVoters.length > 0 && <AvatarList className="poll-recent-voters" peers={recentVoters} size="micro" />}
        {secondsLeft > 0 && canVote && <PollCountdown secondsLeft={secondsLeft} closePeriod={summary.closePeriod!} />}
        {summary.quiz && solution && !canVote && (
          <IconButton
            icon="lamp"
            className="poll-quiz-help"
            size="tiny"
            disabled={isSolutionShown}
            ariaLabel={translate('Show Solution')}
            onClick={showSolution}
          />
        )}
      </div>
      {canVote ? (
        <PollAnswers
          name={`poll-${getMessageKey(message)}`}
          answers={summary.answers}
          isMultiple={isMultiple}
          chosen={chosen}
          isTooLate={Boolean(summary.quiz && summary.closePeriod && summary.closeDate && secondsLeft <= 0)}
          isDisabled={Boolean(message.isScheduled) || isSubmitting}
          isSubmitting={isSubmitting}
          onChoose={setChosen}
          onVote={vote}
        />
      ) : (
        renderResults()
      )}
      {!canViewResults && !isMultiple && (
        <div className="poll-voters-count" dir="auto">
          {getVotersText(translate, totalVoters, summary.quiz)}
        </div>
      )}
      {isMultiple && (
        <Button isText size="tiny" disabled={!chosen.length || isSubmitting} onClick={() => vote(chosen)}>
          {translate('PollSubmitVotes')}
        </Button>
      )}
      {canViewResults && (
        <Button isText size="tiny" onClick={() => getActions().openPollResults({ chatId, messageId })}>
          {translate('PollViewResults')}
        </Button>
      )}
    </div>
  );
};

function getPollType(translate: TranslateFunction, { isPublic, closed, quiz }: AppPollSummary) {
  // The order of the checks matters. As long as isPublic is undefined, a non-breaking space keeps
  // the line from being empty, and a closed quiz is described by its final results rather than as
  // a quiz.
  if (isPublic === undefined) return '\u00A0';
  if (closed) return translate('FinalResults');
  if (quiz) return translate(isPublic ? 'QuizPoll' : 'AnonymousQuizPoll');
  return translate(isPublic ? 'PublicPoll' : 'AnonymousPoll');
}

function getVotersText(translate: TranslateFunction, count: number, isQuiz?: boolean) {
  // Zero has texts of its own, so the plural forms only have to cover counts from 1.
  if (count) return translate(isQuiz ? 'Answer' : 'Vote', count, 'i');
  return translate(isQuiz ? 'Chat.Quiz.TotalVotesEmpty' : 'Chat.Poll.TotalVotesResultEmpty');
}

export default Poll;
