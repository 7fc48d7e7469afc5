/*
 * Runs the global download actions, the mounted component and faked API answers together, and
 * checks when media is fetched, saved and dropped from the list. The tests start downloads through
 * actions and then watch three things: the IDs in the state, the recorded API calls and the clicks
 * on download links. Each test gets a new state and a newly rendered component, but both share one
 * list of saved files.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, cancelApiProgress, getCalls } from '../../../test/actions';
import { makeGlobal, makeHistory, makeMessage } from '../../../test/makers';
import { renderInPage } from '../../../test/page';
import Vexel from '../../framework';
import { getActions, getGlobal, setGlobal } from '../../global';
import '../../actions/messages/selection/downloads';
import { selectActiveDownloads } from '../../global/selectors';
import DownloadManager from './DownloadManager';

const { downloadMessageMedia, cancelMessageMediaDownload } = getActions();
const { chatId } = makeMessage();
/**
 * Isn't emptied between tests, so the first test, which compares the whole list, must run before
 * anything else is saved.
 */
const saved: string[] = [];

const file = (id: number) => {
  const document = { id: `${id}`, fileName: `${id}.txt`, mimeType: 'text/plain', size: 4 };
  return makeMessage({ id, content: { document } });
};
const messages = [1, 2].map(file);

beforeEach(() => {
  setGlobal(makeGlobal({ messages: makeHistory(chatId, messages) }));
  // Replaces the real click, so the browser saves nothing. An entry joins the name and the
  // protocol of the link, as in "1.txt blob:".
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(`${this.download} ${this.protocol}`);
  });
  renderInPage(<DownloadManager />);
});
afterEach(() => void vi.restoreAllMocks());

const getListedIds = () => selectActiveDownloads(getGlobal(), chatId)?.ids;

test('a file is saved once under its name, and is then removed from the list', async () => {
  answerCalls({ downloadMedia: async () => ({ dataBlob: new Blob(['text']) }) as never });
  downloadMessageMedia({ message: messages[0] });
  await vi.waitFor(() => expect(getListedIds()).toEqual([]));
  await vi.waitFor(() => expect(saved).toEqual(['1.txt blob:']));
  expect(getCalls('downloadMedia')).toHaveLength(1);

  // The file is still in memory, so it isn't loaded again.
  downloadMessageMedia({ message: messages[0] });
  await vi.waitFor(() => expect(saved).toHaveLength(2));
  expect(getCalls('downloadMedia')).toHaveLength(1);
});

test('cancelling a download stops its transfer, and the user can start it again', async () => {
  // This promise never settles, so the transfer is still running when it is cancelled.
  answerCalls({ downloadMedia: () => new Promise(() => {}) });
  downloadMessageMedia({ message: messages[1] });
  await vi.waitFor(() => expect(getCalls('downloadMedia')).toHaveLength(1));
  cancelMessageMediaDownload({ message: messages[1] });
  await vi.waitFor(() => expect(cancelApiProgress).toHaveBeenCalledOnce());
  downloadMessageMedia({ message: messages[1] });
  await vi.waitFor(() => expect(getCalls('downloadMedia')).toHaveLength(2));
});
