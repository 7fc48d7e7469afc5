/*
 * Lets the user write a poll or quiz and passes it to `onSend` once it's complete. The written
 * values live in one `form` object, whose answers change through `changeOption` and
 * `removeOption`. Submitting hands it to `completePoll`, which returns either a poll to send or a
 * form to correct, and then the errors are shown. The parent owns `isOpen`, so this component can
 * only ask to be closed, through `onClear`.
 */
import Vexel, {
  type ElementEvent,
  queueMeasureTask,
  useBooleanState,
  useEffectWithPrevious,
  useFocusAfterOpen,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import type { AppNewPoll } from '../../../shared/types';
import Button from '../../ui/Button';
import Checkbox from '../../ui/choices/Checkbox';
import RadioGroup from '../../ui/choices/RadioGroup';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import Modal from '../../ui/dialogs/Modal';
import InputText from '../../ui/fields/InputText';
import TextArea from '../../ui/fields/TextArea';
import IconButton from '../../ui/IconButton';
import {
  changeOption,
  completePoll,
  hasCorrectOption,
  isFilled,
  MAX_OPTIONS,
  makePollForm,
  type PollForm,
  removeOption,
} from './pollForm';
import './PollModal.scss';

type OwnProps = {
  isOpen: boolean;
  /** Undefined if the user can choose between a poll and a quiz. */
  isQuiz?: boolean;
  /**
   * Hides the checkbox for anonymous votes. It doesn't change `isAnonymous` in the form.
   */
  shouldBeAnonymous: boolean;
  onSend: (poll: AppNewPoll) => void;
  onClear: () => void;
};

/** The form for a new poll or quiz. */
const PollModal = ({ isOpen, isQuiz, shouldBeAnonymous, onSend, onClear }: OwnProps) => {
  const translate = useTranslateFunction();
  const questionRef = usePersistentRef<HTMLInputElement>();
  const optionsRef = usePersistentRef<HTMLDivElement>();
  const [form, setForm] = useState(makePollForm(isQuiz));
  // Set by submitting, so a new form shows no errors while it's being filled in. The messages also
  // check the current values, so each one disappears as soon as its field is corrected.
  const [hasErrors, setHasErrors] = useState(false);
  const [isAsking, ask, stopAsking] = useBooleanState();
  const { question, options, isAnonymous, isMultiple, correctIndex, solution } = form;

  useFocusAfterOpen(questionRef, isOpen);
  // Runs on opening as well as closing, so text from an earlier poll doesn't come back.
  useEffectWithPrevious(() => {
    setForm(makePollForm(isQuiz));
    setHasErrors(false);
  }, [isOpen, isQuiz]);
  useEffectWithPrevious(
    ([previousCount = 0]) => {
      // Scrolls only when an answer was added. After a deletion, the list stays where the user is
      // working.
      if (options.length <= previousCount) return;
      queueMeasureTask(() => {
        const list = optionsRef.current;
        list?.scrollTo({ top: list.scrollHeight, behavior: 'smooth' });
      });
    },
    [options.length],
  );

  // The user may change another field before this change is rendered.
  const change = (changes: Partial<PollForm>) => setForm((latest) => ({ ...latest, ...changes }));

  // The result has either a `form` or a `poll`. A returned form replaces the current one, so
  // `completePoll` may also change what is displayed.
  const submit = useStableCallback(() => {
    // Once the parent has closed the form, another Enter or click must not send the poll again.
    if (!isOpen) return;
    const result = completePoll(form);
    setHasErrors('form' in result);
    if ('form' in result) setForm(result.form);
    else onSend(result.poll);
  });

  /** Escape, the way back and a click beside the form may be mistakes. Returns whether the form stays open. */
  const leave = useStableCallback(() => {
    // Only text counts. A form in which just the checkboxes were changed is closed without asking.
    const hasText = [question, solution, ...options].some(isFilled);
    if (hasText) ask();
    else onClear();
    return hasText;
  });

  // Enter submits from the question and the answers. The explanation of a quiz doesn't use this
  // handler, so Enter can start a new line there. A held key submits once.
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (event.key !== 'Enter' || event.repeat) return;
    event.preventDefault();
    submit();
  });

  /** Deletes an answer that is already empty, and continues in the one before it. */
  function handleBackspace(event: KeyboardEvent, index: number) {
    const isLast = index === options.length - 1;
    // `options[index]` is the text before this key press: in "b", the first Backspace deletes the
    // letter and only the next one deletes the answer. Ignoring repeats keeps a held key from
    // going on to delete answers. The last field stays, since it's where the next answer is
    // written.
    if (event.key !== 'Backspace' || event.repeat || options[index] || isLast) return;
    // Without this, the key would also delete a character of the answer that gets the focus below.
    event.preventDefault();
    setForm((latest) => removeOption(latest, index));
    // Fields before the deleted one keep their position, so the index fits whether or not the
    // change has been rendered. The first answer has none before it, and the focus isn't moved by
    // this line.
    optionsRef.current!.querySelectorAll<HTMLElement>('.poll-option input')[index - 1]?.focus();
  }

  function renderOption(text: string, index: number) {
    const isLast = index === options.length - 1;
    // Two answers are enough. With only "a" filled in, all empty fields are marked, and after a
    // second answer is written, none are.
    const isMissing = hasErrors && !isFilled(text) && options.filter(isFilled).length < 2;
    return (
      <div className="poll-option">
        <InputText
          label={translate(isLast && options.length < MAX_OPTIONS ? 'CreatePoll.AddOption' : 'OptionHint')}
          error={isMissing ? translate('lng_polls_choose_answers') : undefined}
          value={text}
          onChange={({ currentTarget }: ElementEvent<HTMLInputElement>) => {
            // Read before `setForm`, since `currentTarget` is only reliable while the event is
            // being handled, and the update may run later.
            const { value } = currentTarget;
            setForm((latest) => changeOption(latest, index, value));
          }}
          onKeyDown={(event: KeyboardEvent) => {
            // The two handlers react to different keys, so at most one of them acts.
            handleKeyDown(event);
            handleBackspace(event, index);
          }}
        />
        {!isLast && (
          <IconButton
            icon="close"
            ariaLabel={translate('Delete')}
            // Tab leads to the next answer. With the keyboard, Backspace deletes answers.
            tabIndex={-1}
            onClick={() => setForm((latest) => removeOption(latest, index))}
          />
        )}
      </div>
    );
  }

  // A quiz wraps the same answer fields in radio buttons, whose values are the indexes as strings.
  // "Multiple" and "Quiz" exclude each other: checking one disables the other. The quiz checkbox
  // is also disabled if the parent has already chosen the kind.
  return (
    <Modal
      isOpen={isOpen}
      className="PollModal"
      ariaLabel={translate('NewPoll')}
      header={
        <div className="modal-header">
          <IconButton icon="close" ariaLabel={translate('Cancel poll creation')} onClick={onClear} />
          <div className="modal-title">{translate('NewPoll')}</div>
          <Button size="smaller" className="create-poll" onClick={submit}>
            {translate('Create')}
          </Button>
        </div>
      }
      onClose={leave}
      onBack={leave}
    >
      <InputText
        ref={questionRef}
        label={translate('AskAQuestion')}
        error={hasErrors && !isFilled(question) ? translate('lng_polls_choose_question') : undefined}
        value={question}
        onChange={({ currentTarget }: ElementEvent<HTMLInputElement>) => change({ question: currentTarget.value })}
        onKeyDown={handleKeyDown}
      />
      <h3 className="options-header">{translate('PollOptions')}</h3>
      {hasErrors && form.isQuiz && !hasCorrectOption(form) && (
        <p className="error" role="alert">
          {translate('lng_polls_choose_correct')}
        </p>
      )}
      <div ref={optionsRef} className="options-list custom-scroll">
        {form.isQuiz ? (
          <RadioGroup
            name="correctOption"
            options={options.map((text, index) => ({
              value: String(index),
              label: renderOption(text, index),
              hidden: !isFilled(text),
            }))}
            selected={correctIndex === undefined ? undefined : String(correctIndex)}
            onChange={(value) => change({ correctIndex: Number(value) })}
          />
        ) : (
          options.map(renderOption)
        )}
      </div>
      <div className="poll-settings">
        {!shouldBeAnonymous && (
          <Checkbox
            label={translate('PollAnonymous')}
            checked={isAnonymous}
            onCheck={(isChecked) => change({ isAnonymous: isChecked })}
          />
        )}
        <Checkbox
          label={translate('PollMultiple')}
          checked={isMultiple}
          disabled={form.isQuiz}
          onCheck={(isChecked) => change({ isMultiple: isChecked })}
        />
        <Checkbox
          label={translate('PollQuiz')}
          checked={form.isQuiz}
          disabled={isMultiple || isQuiz !== undefined}
          onCheck={(isChecked) => change({ isQuiz: isChecked })}
        />
      </div>
      {form.isQuiz && (
        <div className="poll-solution">
          <TextArea
            label={translate('lng_polls_solution_title')}
            value={solution}
            noReplaceNewlines
            onChange={({ currentTarget }: ElementEvent<HTMLTextAreaElement>) =>
              change({ solution: currentTarget.value })
            }
          />
          <p className="note">{translate('CreatePoll.ExplanationInfo')}</p>
        </div>
      )}
      <ConfirmPrompt
        isOpen={isAsking}
        title={translate('NewPoll')}
        text={translate('Do you want to delete this poll?')}
        confirmLabel={translate('Delete')}
        confirmIsDestructive
        confirmHandler={() => {
          // Resetting the form doesn't reset `isAsking`, so without this the prompt would still be
          // open the next time.
          stopAsking();
          onClear();
        }}
        onClose={stopAsking}
      />
    </Modal>
  );
};

export default PollModal;
