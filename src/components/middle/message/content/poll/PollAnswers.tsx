import Vexel, { type ElementEvent, useMemo, usePersistentRef, useStableCallback } from '../../../../../framework';
import type { AppPollAnswer } from '../../../../../shared/types';
import { renderText } from '../../../../common/helpers/renderText';
import CheckboxGroup from '../../../../ui/choices/CheckboxGroup';
import RadioGroup from '../../../../ui/choices/RadioGroup';
import { isPressKey } from '../../../../ui/helpers/pressKey';

type OwnProps = {
  /** No other poll on the page has it. */
  name: string;
  answers: readonly AppPollAnswer[];
  isMultiple?: boolean;
  chosen: readonly string[];
  /** The time of the quiz is over. */
  isTooLate: boolean;
  isDisabled: boolean;
  isSubmitting: boolean;
  onChoose: (options: string[]) => void;
  /** Of several answers the user sends their choice with a button. */
  onVote: (options: string[]) => void;
};

const PollAnswers = (props: OwnProps) => {
  const { name, answers, isMultiple, chosen, isTooLate, isDisabled, isSubmitting, onChoose, onVote } = props;
  const options = useMemo(
    () =>
      // A strange poll may offer the same twice.
      Array.from(new Map(answers.map((answer) => [answer.option, answer])).values(), ({ text, option }) => ({
        label: renderText(text),
        value: option,
        hidden: isTooLate,
      })),
    [answers, isTooLate],
  );
  const { handleKeyDown, handleClick } = useDeliberateChoice((option) => onVote([option]));
  const handleRadioChange = useStableCallback((option: string) => onChoose([option]));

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
    <div className="poll-answers" onKeyDown={handleKeyDown} onClick={handleClick}>
      <RadioGroup
        name={name}
        options={options}
        selected={chosen[0]}
        disabled={isDisabled}
        loadingOption={isSubmitting ? chosen[0] : undefined}
        onChange={handleRadioChange}
      />
    </div>
  );
};

/**
 * The arrow keys choose the next radio button with a click of their own. Whoever only looks through the answers must not
 * have voted by that: it takes a press, Space or Enter.
 */
function useDeliberateChoice(onChoose: (value: string) => void) {
  const isLookingThroughRef = usePersistentRef(false);

  const handleKeyDown = useStableCallback((event: ElementEvent<HTMLElement, KeyboardEvent>) => {
    isLookingThroughRef.current = event.key.startsWith('Arrow');
    const { target } = event;
    if (!isPressKey(event) || !(target instanceof HTMLInputElement)) return;
    event.preventDefault();
    onChoose(target.value);
  });

  const handleClick = useStableCallback(({ target }: MouseEvent) => {
    if (!(target instanceof HTMLInputElement)) return;
    if (!isLookingThroughRef.current) onChoose(target.value);
    isLookingThroughRef.current = false;
  });

  return { handleKeyDown, handleClick };
}

export default PollAnswers;
