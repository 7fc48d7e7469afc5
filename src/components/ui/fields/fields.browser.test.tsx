/*
 * Checks the text fields in a real browser, because the results depend on layout, caret positions
 * and key presses. The tests share one container, which `show` renders into and which is emptied
 * after each of them. A second `show` within a test updates what is already mounted, as a change
 * by the parent would.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render, useState, type VexelNode } from '../../../framework';
import InputText from './InputText';
import SearchInput from './SearchInput';
import TextArea from './TextArea';
import '../../../styles/index.scss';

const container = document.body.appendChild(document.createElement('div'));

afterEach(() => render(undefined, container));

async function show(node: VexelNode) {
  render(<div style="width: 300px">{node}</div>, container);
  await pageUpdated();
}

const getTextArea = () => container.querySelector('textarea')!;

test('a text area is as high as its text, also after the parent has changed it', async () => {
  await show(<TextArea value="" />);
  const lineHeight = getTextArea().offsetHeight;

  await show(<TextArea value={'loaded later '.repeat(10)} />);
  const { offsetHeight, scrollHeight } = getTextArea();
  expect(offsetHeight).toBeGreaterThan(lineHeight * 1.5);
  expect(offsetHeight).toBe(scrollHeight);

  await show(<TextArea value="short" />);
  // A `scrollHeight` is never less than the inner height of the field itself. Unless the field is
  // collapsed before measuring, as `fitHeight` does, the height of the long text would stay.
  expect(getTextArea().offsetHeight).toBe(lineHeight);
});

test.each([
  [false, 'one two'],
  [true, 'one\ntwo'],
])('with noReplaceNewlines %s, Enter in a text area results in %j', async (noReplaceNewlines, expected) => {
  const Form = () => {
    const [value, setValue] = useState('onetwo');
    return (
      <TextArea
        value={value}
        noReplaceNewlines={noReplaceNewlines}
        onChange={({ currentTarget }) => setValue(currentTarget.value)}
      />
    );
  };
  await show(<Form />);

  getTextArea().focus();
  getTextArea().setSelectionRange(3, 3);
  await userEvent.keyboard('{Enter}');
  await pageUpdated();
  expect(getTextArea().value).toBe(expected);
  // Enter puts one character at index 3, so the caret belongs at 4. Writing a different value into
  // a field by script moves the caret to the end, which would be 7 here.
  expect(getTextArea().selectionStart).toBe(4);
});

// `toPlainDigits` has two ways for these. Wide characters such as １ and ＋ become plain through
// NFKC. Arabic and Persian digits don't, so it counts the digits before them in their script: ۳
// follows three others, which gives 3. The last row makes sure that a field for ordinary text
// keeps what was typed.
test.each([
  ['tel', '+١٢٠٢', '+1202'],
  ['tel', '＋１２', '+12'],
  ['numeric', '１２३४', '1234'],
  ['decimal', '۲۳', '23'],
  ['text', '١٢٠٢', '١٢٠٢'],
] as const)('a field for "%s" reads %s as %s', async (inputMode, typed, expected) => {
  const onInput = vi.fn();
  await show(<InputText inputMode={inputMode} onInput={({ currentTarget }) => onInput(currentTarget.value)} />);
  await userEvent.type(container.querySelector('input')!, typed);
  expect(onInput).toHaveBeenLastCalledWith(expected);
});

test('the arrow key leads from a search to its first result, if there is one', async () => {
  const renderSearch = (results: VexelNode) => (
    <div className="results">
      <SearchInput parentContainerClassName="results" onChange={vi.fn()} />
      <div hidden>
        <button type="button" className="ListItem-button" />
      </div>
      {results}
    </div>
  );
  await show(renderSearch(undefined));
  const input = container.querySelector('input')!;
  input.focus();
  await userEvent.keyboard('{ArrowDown}');
  // The only button so far is inside a hidden element, so it doesn't count as a result.
  expect(document.activeElement).toBe(input);

  await show(renderSearch(<button type="button" id="first" className="ListItem-button" />));
  await userEvent.keyboard('{ArrowDown}');
  expect(document.activeElement!.id).toBe('first');
});

test('the room for the text stays the same while a search runs', async () => {
  const renderSearch = (isLoading: boolean) => (
    <SearchInput value="fog" isLoading={isLoading} onChange={vi.fn()} onReset={vi.fn()} />
  );
  await show(renderSearch(false));
  const { offsetWidth } = container.querySelector('input')!;
  // Only `isLoading` differs from the first rendering, so a new width could only come from it.
  await show(renderSearch(true));
  expect(container.querySelector('input')!.offsetWidth).toBe(offsetWidth);
});
