/*
 * Checks when a poll form turns into a poll and when it comes back to the user instead. The two
 * tables pass ready-made forms to completePoll, and expect a poll from the first and a corrected
 * form from the second. The last test fills a form step by step through changeOption and
 * removeOption, feeding the result of one call into the next.
 */
import { expect, test } from 'vitest';
import { changeOption, completePoll, makePollForm, type PollForm, removeOption } from './pollForm';

/**
 * The given fields come last, so a case can also replace the question, as the ones with a blank
 * question do.
 */
const makeForm = (fields: Partial<PollForm>): PollForm => ({ ...makePollForm(), question: 'Which?', ...fields });

test.each<[string, Partial<PollForm>, unknown]>([
  [
    'keeps the numbers of its answers when one of them is empty',
    { options: ['a', ' ', 'b'], isAnonymous: false, isMultiple: true },
    {
      summary: {
        question: 'Which?',
        answers: [
          { text: 'a', option: '0' },
          { text: 'b', option: '2' },
        ],
        isPublic: true,
        multipleChoice: true,
      },
    },
  ],
  [
    'shortens the question, and keeps the formats in the explanation of a quiz',
    {
      question: 'a'.repeat(300),
      options: ['a', 'b', ''],
      isQuiz: true,
      correctIndex: 1,
      solution: '**b** <i>\nis right',
    },
    {
      summary: {
        question: 'a'.repeat(255),
        answers: [
          { text: 'a', option: '0' },
          { text: 'b', option: '1', correct: true },
        ],
        quiz: true,
      },
      quiz: {
        correctAnswers: ['1'],
        solution: 'b <i>\nis right',
        solutionEntities: [{ type: 'MessageEntityBold', offset: 0, length: 1 }],
      },
    },
  ],
])('a poll %s', (_, fields, poll) => {
  // The exact comparison also fails if flags such as quiz or isPublic appear where they aren't
  // expected.
  expect(completePoll(makeForm(fields))).toEqual({ poll });
});

test.each<[string, Partial<PollForm>, Partial<PollForm>]>([
  ['without a question', { question: ' ', options: ['a', 'b', ''] }, { question: '', options: ['a', 'b', ''] }],
  ['without answers', { options: [' '] }, { options: [''] }],
  ['with one long answer', { options: ['a'.repeat(101), ''] }, { options: ['a'.repeat(100), ''] }],
  [
    'whose correct answer moves up',
    { question: '', options: ['', 'Paris', 'Rome', ''], isQuiz: true, correctIndex: 1 },
    { options: ['Paris', 'Rome', ''], correctIndex: 0 },
  ],
  [
    'whose correct answer is empty',
    { options: ['', 'Paris', 'Rome'], isQuiz: true, correctIndex: 0 },
    { options: ['', 'Paris', 'Rome'], correctIndex: 0 },
  ],
])('a poll %s is not complete, and the form is shown again', (_, fields, shown) => {
  // Only the listed fields are compared, but a listed array must match in length and content, so
  // blank options count too.
  expect(completePoll(makeForm(fields))).toMatchObject({ form: shown });
});

test('a poll has up to ten answers, and the correct one stays marked when another is removed', () => {
  let form = makeForm({});
  for (let index = 0; index < 10; index++) {
    // Filling the last option adds a blank one, so there are index + 1 options before each change.
    // The tenth change adds none.
    expect(form.options).toHaveLength(index + 1);
    form = changeOption(form, index, String(index));
  }
  expect(form.options).toHaveLength(10);

  // Removing '1' leaves nine filled options, so '3' moves from index 3 to 2, and a blank one is
  // added at the end.
  form = removeOption({ ...form, correctIndex: 3 }, 1);
  expect(form.options[form.correctIndex!]).toBe('3');
  expect(form.options.at(-1)).toBe('');
  expect(removeOption(form, form.correctIndex!).correctIndex).toBeUndefined();
});
