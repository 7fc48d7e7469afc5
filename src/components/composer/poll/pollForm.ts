/*
 * Keeps a poll that is being written as a plain object, and turns it into a poll that can be sent.
 * Changes don't touch the given form but return a new one, with a blank option at the end while
 * there is room. Removing one option and dropping the blank ones share a helper that also moves
 * the mark of the correct answer. completePoll comes last, and gives either the poll or a form to
 * show again.
 */
import type { AppNewPoll } from '../../../shared/types';
import { formattedTextFromHtml } from '../../../text/formattedTextFromHtml';
import { formattedTextToEditorHtml } from '../../common/formattedText/editorHtml';

export const MAX_OPTIONS = 10;
const MAX_QUESTION_LENGTH = 255;
const MAX_OPTION_LENGTH = 100;
const MAX_SOLUTION_LENGTH = 200;

export type PollForm = {
  question: string;
  /** The last option is empty, unless the maximum number is reached. */
  options: string[];
  isAnonymous: boolean;
  isMultiple: boolean;
  isQuiz: boolean;
  /**
   * An index in options, blank ones included. It may point to a blank option, so check it with
   * hasCorrectOption.
   */
  correctIndex?: number;
  solution: string;
};

export function makePollForm(isQuiz = false): PollForm {
  return { question: '', options: [''], isAnonymous: true, isMultiple: false, isQuiz, solution: '' };
}

export const isFilled = (text: string) => Boolean(text.trim());

/**
 * ['a'] becomes ['a', ''], while ['a', ' '] stays as it is, since its last option is still blank.
 * An empty list gets one blank option, and ten filled ones get no eleventh.
 */
const withRoomForAnother = (options: string[]) =>
  options.length < MAX_OPTIONS && (!options.length || isFilled(options.at(-1)!)) ? [...options, ''] : options;

export function changeOption(form: PollForm, index: number, text: string): PollForm {
  // The index must exist, since with() throws a RangeError otherwise. It copies the array, so the
  // old form keeps its options.
  return { ...form, options: withRoomForAnother(form.options.with(index, text)) };
}

export function removeOption(form: PollForm, index: number): PollForm {
  const isRemaining = (_text: string, position: number) => position !== index;
  return { ...form, ...filterOptions(form, isRemaining) };
}

/** Removes options. The correct answer of a quiz stays marked, even if its index changes. */
function filterOptions({ options, correctIndex }: PollForm, isWanted: (text: string, index: number) => boolean) {
  // Works with indexes instead of texts, so that equal texts aren't confused. With ['', 'Paris',
  // 'Rome', ''] and 1 as the correct index, [1, 2] are kept, and the new correct index is 0.
  const keptIndexes = options.flatMap((text, index) => (isWanted(text, index) ? [index] : []));
  const newCorrectIndex = correctIndex === undefined ? -1 : keptIndexes.indexOf(correctIndex);
  return {
    options: withRoomForAnother(keptIndexes.map((index) => options[index])),
    correctIndex: newCorrectIndex < 0 ? undefined : newCorrectIndex,
  };
}

export const hasCorrectOption = ({ options, correctIndex }: PollForm) =>
  correctIndex !== undefined && isFilled(options[correctIndex] ?? '');

/** Returns the poll. If something is missing, returns the form in which the user can complete it. */
export function completePoll(form: PollForm): { poll: AppNewPoll } | { form: PollForm } {
  const { options, isAnonymous, isMultiple, isQuiz, correctIndex, solution } = form;
  const question = form.question.trim().slice(0, MAX_QUESTION_LENGTH);
  // The number of an answer is its index before blank ones are dropped, which is why it matches
  // String(correctIndex) below.
  const answers = options.flatMap((text, index) =>
    isFilled(text)
      ? [{ text: text.trim(), option: String(index), ...(isQuiz && index === correctIndex && { correct: true }) }]
      : [],
  );

  if (!question || answers.length < 2) {
    // Texts are shortened one for one, so correctIndex still fits when the blank options are
    // removed afterwards.
    const shortened = { ...form, options: options.map((text) => text.trim().slice(0, MAX_OPTION_LENGTH)) };
    return { form: { ...shortened, question, ...filterOptions(shortened, isFilled) } };
  }
  // Here the form comes back untouched, with its blank options, so the user only has to mark an
  // answer.
  if (isQuiz && !hasCorrectOption(form)) return { form };

  // The limit applies before the formats are parsed, so their marks count: '**b**' takes 5 of the
  // 200 characters. The entities refer to the parsed text, so that text is sent with them.
  const explanation = solution.trim().slice(0, MAX_SOLUTION_LENGTH);
  const { text, entities } = formattedTextFromHtml(formattedTextToEditorHtml({ text: explanation }));
  return {
    poll: {
      summary: {
        question,
        answers,
        ...(!isAnonymous && { isPublic: true }),
        ...(isMultiple && { multipleChoice: true }),
        ...(isQuiz && { quiz: true }),
      },
      ...(isQuiz && {
        quiz: { correctAnswers: [String(correctIndex)], ...(text && { solution: text, solutionEntities: entities }) },
      }),
    },
  };
}
