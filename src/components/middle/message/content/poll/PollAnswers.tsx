import Vexel, { useMemo, useStableCallback } from '../../../../../framework';
import { dedupeByField } from '../../../../../shared/collections';
import type { AppPollAnswer } from '../../../../../shared/types';
import { renderText } from '../../../../common/helpers/renderText';
import CheckboxGroup from '../../../../ui/choices/CheckboxGroup';
import DeliberateRadioGroup from '../../../../ui/choices/DeliberateRadioGroup';

type OwnProps = {
  /** The name of the radio group, unique on the page. */
  name: string;
  answers: readonly AppPollAnswer[];
  isMultiple?: boolean;
  chosen: readonly string[];
  /** The time of the quiz is over. */
  isTooLate: boolean;
  isDisabled: boolean;
  isSubmitting: boolean;
  /** Called for polls with several answers, where the user sends the choice with a button. */
  onChoose: (options: string[]) => void;
  onVote: (options: string[]) => void;
};

const PollAnswers = (props: OwnProps) => {
  const { name, answers, isMultiple, chosen, isTooLate, isDisabled, isSubmitting, onChoose, onVote } = props;
  const options = useMemo(
    () =>
      // A poll from the server may contain the same option twice.
      dedupeByField(answers, 'option').map(({ text, option }) => ({
        label: renderText(text),
        value: option,
        hidden: isTooLate,
      })),
    [answers, isTooLate],
  );
  const voteForOne = useStableCallback((option: string) => onVote([option]));

  if (isMultiple) {
    return (
      <div className="poll-answers">
        <CheckboxGroup
          options={options}
          selected={chosen}
          disabled={isDisabled}
          round
          loadingOptions={isSubmitting ? chosen : undefined}
          onChange={onChoose}
        />
      </div>
    );
  }

  return (
    <div className="poll-answers">
      <DeliberateRadioGroup
        name={name}
        options={options}
        selected={chosen[0]}
        disabled={isDisabled}
        loadingOption={isSubmitting ? chosen[0] : undefined}
        onChange={voteForOne}
      />
    </div>
  );
};

export default PollAnswers;
