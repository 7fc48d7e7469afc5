/*
 * Checks the tab list against real browser layout, because the scroll position, the start of the
 * underline and the focus depend on measured sizes and live elements. `show` renders into one
 * shared container, so a second call in a test updates the same list. Rendering `undefined` in
 * between starts with a new one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render } from '../../../framework';
import TabList from './TabList';
import '../../../styles/index.scss';

const container = document.body.appendChild(document.createElement('div'));
const onSwitchTab = vi.fn();

afterEach(() => {
  render(undefined, container);
  onSwitchTab.mockClear();
});

/** Shows tabs with the given widths in a list that is 300 pixels wide. */
async function show(activeTab: number, widths: number[], ids = widths.map((_, index) => index)) {
  const tabs = ids.map((id) => ({ id, title: `${id}` }));
  render(
    <div style="width: 300px">
      <style>{widths.map((width, index) => `.Tab:nth-child(${index + 1}) { flex: 0 0 ${width}px; }`).join('\n')}</style>
      <TabList tabs={tabs} activeTab={activeTab} onSwitchTab={onSwitchTab} />
    </div>,
    container,
  );
  await pageUpdated();
}

const getList = () => container.querySelector<HTMLElement>('.TabList')!;
const getUnderlined = () => Array.from(container.querySelectorAll('.Tab--active'), (tab) => tab.textContent);

test('scrolls the active tab to the middle, but not for a few pixels', async () => {
  const widths = [140, 140, 140, 80, 300];
  await show(0, widths);
  await show(3, widths);
  // The tab starts at 3 * 140 = 420 and is 80 wide, so its middle is at 460. Half of the list's
  // 300 pixels before that is 310.
  await vi.waitFor(() => expect(getList().scrollLeft).toBe(310));

  render(undefined, container);
  await show(0, widths);
  getList().scrollLeft = 300;
  await show(3, widths);
  // The target is 310 again, but 10 pixels are below `MIN_SCROLL_PX`.
  expect(getList().scrollLeft).toBe(300);
});

test('the underline moves from the old tab to the new one', async () => {
  await show(0, [100, 200]);
  const [oldText, newText] = container.querySelectorAll<HTMLElement>('.Tab_inner');
  oldText.style.width = '60px';
  newText.style.width = '90px';
  const shift = oldText.getBoundingClientRect().left - newText.getBoundingClientRect().left;

  const transforms: string[] = [];
  const line = newText.querySelector<HTMLElement>('.platform')!;
  // The callback reads the style when it runs, not when the style was written. The first entry is
  // therefore the start position only if the end position is written in a later task.
  const observer = new MutationObserver(() => transforms.push(line.style.transform));
  observer.observe(line, { attributeFilter: ['style'] });
  await show(1, [100, 200]);

  expect(transforms[0]).toBe(`translate3d(${shift}px, 0px, 0px) scale3d(0.666667, 1, 1)`);
  expect(line.style.transform).toBe('none');
  expect(getUnderlined()).toEqual(['1']);
});

test('only one tab is underlined, even if another one takes the place of the active tab', async () => {
  await show(1, [80, 80, 80]);
  // Drops the tab with id 0. The active index stays 1, but it now belongs to the element with id
  // 2.
  await show(1, [80, 80], [1, 2]);
  expect(getUnderlined()).toEqual(['2']);
});

test('the arrow keys lead from tab to tab and around the end, even faster than the page renders', async () => {
  await show(1, [80, 80, 80]);
  container.querySelector<HTMLElement>('[aria-selected="true"]')!.focus();
  for (let presses = 0; presses < 2; presses++) {
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }));
  }
  // `onSwitchTab` is a mock, so `activeTab` stays 1 throughout. The second press can reach 0 only
  // by starting from the focused tab 2.
  expect(onSwitchTab.mock.calls).toEqual([[2], [0]]);
  expect(document.activeElement!.textContent).toBe('0');
});
