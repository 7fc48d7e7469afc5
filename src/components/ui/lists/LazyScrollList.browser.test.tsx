/*
 * Renders the list with real layout in a browser and checks how it keeps its place and when it
 * asks for more rows. Each test calls `show` twice on the same container, so the second call
 * updates the mounted list instead of making a new one. The fixed row height makes the expected
 * scroll positions easy to compute.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import { range } from '../../../../test/range';
import Vexel, { render } from '../../../framework';
import { LoadMoreDirection } from '../../../shared/enums';
import LazyScrollList from './LazyScrollList';

const { Backwards } = LoadMoreDirection;
const container = document.body.appendChild(document.createElement('div'));
const onLoadMore = vi.fn();
const onScroll = vi.fn();

afterEach(() => {
  vi.useRealTimers();
  render(undefined, container);
  onLoadMore.mockClear();
  onScroll.mockClear();
});

/** Shows rows with the numbers from `first` to `last`, each 72 pixels high. */
async function show(first: number, last: number, props: Partial<Parameters<typeof LazyScrollList>[0]> = {}) {
  const items = range(first, last);
  render(
    <LazyScrollList
      style="height: 400px; overflow-y: scroll"
      items={items}
      sensitiveArea={100}
      onLoadMore={onLoadMore}
      onScroll={onScroll}
      {...props}
    >
      {items.map((item) => (
        <div key={item} className="ListItem" style="height: 72px">
          {item}
        </div>
      ))}
    </LazyScrollList>,
    container,
  );
  await pageUpdated();
}

const getList = () => container.firstElementChild as HTMLElement;

/**
 * The browser sends the scroll event later, not during the assignment, so the helper waits before
 * a test checks the mocks.
 */
async function scrollTo(scrollTop: number) {
  getList().scrollTop = scrollTop;
  await pageUpdated();
}

test('new rows at the start leave the others in place, and only scrolling by the user counts', async () => {
  await show(10, 60);
  await scrollTo(500);
  onScroll.mockClear();

  await show(0, 60);
  // Ten rows of 72 pixels were added above, so the position grows by 720, from 500 to 1220.
  expect(getList().scrollTop).toBe(1220);
  expect(onScroll).not.toHaveBeenCalled();

  await scrollTo(1230);
  expect(onScroll).toHaveBeenCalledOnce();
});

test('the next scroll event still counts after rows were added at the end', async () => {
  await show(0, 30);
  // Rows below the anchor do not shift it, so the list sets no position and has no scroll event of
  // its own to ignore.
  await show(0, 60);

  await scrollTo(10_000);
  expect(onLoadMore).toHaveBeenCalledExactlyOnceWith({ direction: Backwards, noScroll: false });
});

test('asks for more rows at once while there are few, and near the end that the user scrolls to', async () => {
  // The list limits how often it asks for more items. The test controls that time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await show(0, 4);
  expect(onLoadMore).toHaveBeenCalledExactlyOnceWith({ direction: Backwards, noScroll: true });
  onLoadMore.mockClear();

  await show(0, 40);
  expect(onLoadMore).not.toHaveBeenCalled();
  await scrollTo(1000);
  expect(onLoadMore).not.toHaveBeenCalled();
  // The 41 rows are 2952 pixels high, so from 2452 on their end is within 100 pixels of the view.
  // Both scrolls qualify, but the second falls into the list's interval of one second, which
  // cannot pass under fake timers.
  await scrollTo(2490);
  await scrollTo(2500);
  expect(onLoadMore).toHaveBeenCalledExactlyOnceWith({ direction: Backwards, noScroll: false });
});

test('at the very top new rows may push the others down', async () => {
  await show(10, 60, { noScrollRestoreOnTop: true });
  await show(0, 60, { noScrollRestoreOnTop: true });
  expect(getList().scrollTop).toBe(0);
});

test('a list does not scroll when the dialog around it moves', async () => {
  await show(0, 30);
  await scrollTo(500);
  // Moves the list and its rows together. Tops measured from the window would change, but those
  // measured from the list do not.
  container.style.marginTop = '16px';
  await show(0, 60);
  container.style.marginTop = '';
  expect(getList().scrollTop).toBe(500);
});
