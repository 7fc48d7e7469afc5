/*
 * Checks the line at the end of a message in a rendered page: which text it puts together for
 * which props, when its tooltip is filled in, and which handler a click on an import mark reaches.
 * The tests draw the component through one helper, which spreads the given props over a default
 * message with a fixed date.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { makeMessage, makeTab } from '../../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../../test/page';
import { setUpTexts } from '../../../../../test/texts';
import Vexel from '../../../../framework';
import { getGlobal, setGlobal } from '../../../../global';
import '../../../../actions/ui/toastsAndDialogs';
import { selectTabRecord } from '../../../../global/selectors';
import type { AppMessageThreadInfo } from '../../../../shared/types';
import MessageMeta from './MessageMeta';

beforeAll(() => setUpTexts(false));

/**
 * A date and time without a zone is read as local time, so the expected texts do not depend on the
 * zone of the machine. The division gives seconds, the unit of the dates in messages.
 */
const date = new Date('2024-03-01T12:34:56').getTime() / 1000;
const forwardInfo = { date: date - 86_400, isChannelPost: false };
const repliesThreadInfo = {
  isCommentsInfo: false,
  chatId: '1',
  threadId: 1,
  messagesCount: 12,
} as AppMessageThreadInfo;

type Props = Parameters<typeof MessageMeta>[0];
const show = (props: Partial<Props>) =>
  renderInPage(<MessageMeta message={makeMessage({ date })} {...props} />).querySelector<HTMLElement>('.MessageMeta')!;

// The text of neighbouring parts is joined without a space, so 12 answers before 12:34 read as
// 1212:34. Only the edited mark brings its own space.
test.each<[string, Partial<Props>, string]>([
  ['the time', {}, '12:34'],
  ['views in short', { message: makeMessage({ date, viewsCount: 1500 }) }, '1,5K12:34'],
  ['answers', { repliesThreadInfo }, '1212:34'],
  ['no answers where they are not wanted', { repliesThreadInfo, noReplies: true }, '12:34'],
  ['the signature of the author', { signature: 'Ada' }, 'Ada12:34'],
  ['that the message was edited', { message: makeMessage({ date, isEdited: true }) }, 'edited 12:34'],
])('shows %s', (_what, props, text) => {
  expect(show(props).textContent).toBe(text);
});

test('the tooltip with the full dates is only built when the pointer is over the time', async () => {
  const meta = show({ message: makeMessage({ date, isEdited: true, editDate: date + 60, forwardInfo }) });
  const time = meta.querySelector<HTMLElement>('.message-time')!;
  expect(time.title).toBe('');
  meta.dispatchEvent(new MouseEvent('mouseenter'));
  await pageUpdated();
  expect(time.title.split('\n')).toEqual([
    'Mar 1, 2024, 12:34:56',
    'Edited: Mar 1, 2024, 12:35:56',
    'Original: Feb 29, 2024, 12:34:56',
  ]);
});

test('a click on the mark of an imported message only explains it', async () => {
  const tab = makeTab();
  // The notification is read from the tab's record below, so a tab has to be in the global state
  // before the click.
  setGlobal({ ...getGlobal(), byTabId: { [tab.id]: tab } });
  const onClick = vi.fn();
  const meta = show({ message: makeMessage({ date, forwardInfo: { ...forwardInfo, isImported: true } }), onClick });
  const [importDate, note] = Array.from(meta.querySelectorAll<HTMLElement>('.message-imported'));
  expect([importDate.textContent, note.textContent]).toEqual(['Feb 29, 2024, 12:34', 'imported']);

  note.click();
  await pageUpdated();
  expect(selectTabRecord(getGlobal()).notifications[0].message).toContain('imported from another app');
  expect(onClick).not.toHaveBeenCalled();
});
