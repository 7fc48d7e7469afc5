/*
 * Tests the statistics views in a real browser page, from the action that loads the data to the
 * charts on the screen. Before each test the global state gets one chat whose statistics may be
 * viewed, and a tab that shows it. A test then sets the answers to the API calls it needs, renders
 * a component and checks table cells, curve buttons and recorded calls. The answers must be set
 * before rendering, because Statistics requests its data as soon as it is mounted.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import { getActions, setGlobal } from '../../global';
import type { AppChannelStatistics, AppGroupStatistics, GraphRecord } from '../../shared/types';
import '../main/bundles';
import { MessageStatistics, Statistics } from './room';
import '../../styles/index.scss';

const CHAT = '-1001';
const DAY_MS = 86_400_000;

/**
 * Builds two curves over four days, with labels at 0, 86,400,000, 172,800,000 and 259,200,000 ms.
 * The name given here becomes the name of the first curve, by which findCurve recognises the
 * chart.
 */
const makeGraph = (name: string): GraphRecord => ({
  type: 'line',
  labels: [0, 1, 2, 3].map((day) => day * DAY_MS),
  labelFormatter: "statsFormat('day')",
  tooltipFormatter: "statsTooltipFormat('day')",
  hideCaption: false,
  hasSecondYAxis: false,
  isStacked: false,
  isPercentage: false,
  datasets: [
    { name, color: '#327FE5', values: [1, 2, 3, 4] },
    { name: `Other ${name}`, color: '#E05356', values: [4, 3, 2, 1] },
  ],
  minimapRange: { begin: 0, end: 1 },
  labelFromIndex: 0,
  labelToIndex: 3,
});
const figure = { current: 1234, change: -20, percentage: '1.59' };
/**
 * The match must be exact, since "Members" is also a part of "Other Members", the second curve of
 * the same chart.
 */
const findCurve = (name: string) => page.getByRole('button', { name, exact: true });

beforeEach(async () => {
  await setUpTexts(false);
  answerCalls();
  const global = makeGlobal({ chats: [makeChat({ id: CHAT })] });
  const tab = makeTab({ messageLists: [{ chatId: CHAT, threadId: -1, type: 'thread' }] });
  setGlobal({
    ...global,
    chats: { ...global.chats, fullInfoById: { [CHAT]: { canViewStatistics: true } } },
    byTabId: { [tab.id]: tab },
  });
});

test('a group shows its figures and available charts, and replaces them when new data is loaded', async () => {
  const stats = {
    members: figure,
    messages: { current: 1.44, change: -0.26 },
    growthGraph: makeGraph('Members'),
    languagesGraph: 'token',
    period: { minDate: 0, maxDate: DAY_MS / 1000 },
  };
  // The handler returns the same object for each call, so a later assignment to stats.growthGraph
  // changes the next answer without a new handler.
  answerCalls({
    fetchGroupStatistics: () => ({ stats: stats as unknown as AppGroupStatistics, users: [] }),
  });
  renderInPage(<Statistics chatId={CHAT} />);
  await expect.element(page.getByRole('cell', { name: '1,2K -20 (1.59%) Members' })).toBeVisible();
  // The figure 1.44 is rounded to 1.4 and the change -0.26 to -0.3. There is no percentage, so the
  // note has no brackets.
  await expect.element(page.getByRole('cell', { name: '1.4 -0.3 Messages' })).toBeVisible();
  await expect.element(findCurve('Members')).toBeVisible();
  // The languages graph is still a token, so it gets no chart, and the growth graph is the only
  // figure.
  expect(page.getByRole('figure').length).toBe(1);

  // If the same data is loaded again, the chart keeps the range that the user has selected.
  const [chart] = page.getByRole('figure').elements();
  getActions().loadStatistics({ chatId: CHAT, isGroup: true });
  // Each load asks for the languages graph with its token, so the second call shows that the
  // repeated load has come this far.
  await expect.poll(() => getCalls('fetchStatisticsAsyncGraph').length).toBe(2);
  await pageUpdated();
  expect(page.getByRole('figure').elements()).toEqual([chart]);

  stats.growthGraph = makeGraph('People');
  getActions().loadStatistics({ chatId: CHAT, isGroup: true });
  await expect.element(findCurve('People')).toBeVisible();
  await expect.element(findCurve('Members')).not.toBeInTheDocument();
});

test('if the statistics cannot be loaded, the user can try again', async () => {
  renderInPage(<Statistics chatId={CHAT} />);
  await expect.element(page.getByText("can't be loaded")).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  // The first call comes from mounting the component, the second from the click.
  await expect.poll(() => getCalls('fetchGroupStatistics')).toHaveLength(2);
});

test('each post shows its own charts', async () => {
  const graphs: Record<number, AppChannelStatistics['growthGraph']> = { 4: makeGraph('Fourth'), 5: makeGraph('Fifth') };
  answerCalls({
    fetchMessageStatistics: ({ messageId }) => ({ viewsGraph: graphs[messageId], reactionsGraph: undefined }),
  });
  renderInPage(<MessageStatistics chatId={CHAT} />);
  getActions().toggleMessageStatistics({ messageId: 4 });
  await expect.element(findCurve('Fourth')).toBeVisible();

  getActions().toggleMessageStatistics();
  getActions().toggleMessageStatistics({ messageId: 5 });
  await expect.element(findCurve('Fifth')).toBeVisible();
  // A chart slot keeps its old graph while a new one is loading, so it matters that the chart of
  // message 4 is really gone.
  await expect.element(findCurve('Fourth')).not.toBeInTheDocument();
});
