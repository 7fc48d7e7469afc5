/*
 * Renders an album of three photos in a real page and checks clicks and shrinking. The imported
 * action modules register the handlers that the clicks reach, so the tests can read the outcome
 * from the global state. `show` replaces this state before each rendering, which also clears what
 * an earlier click has opened.
 */
import '../../../../../styles/index.scss';
import { expect, test, vi } from 'vitest';
import { makeListContext } from '../../../../../../test/listContext';
import { makeGlobal, makeMessage, makeTab } from '../../../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../../../test/page';
import Vexel, { configureFramework } from '../../../../../framework';
import { getGlobal, setGlobal } from '../../../../../global';
import '../../../../../actions/messages/selection';
import '../../../../../actions/ui/mediaViewer';
import { selectTabRecord } from '../../../../../global/selectors';
import Album from './Album';

// Neither source returns any media, so the pictures have nothing but the `blobUrl` in their
// content.
configureFramework({ getMediaFromMemory: () => undefined, fetchMedia: async () => undefined });

const { chatId } = makeMessage();
const blobUrl = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=';
const messages = [1, 2, 3].map((id) =>
  makeMessage({ id, content: { photo: { id: String(id), sizes: [{ type: 'x', width: 800, height: 600 }], blobUrl } } }),
);
const album = { albumId: '1', messages, mainMessage: messages[0] };

function show(selectedIds?: number[], width = 600) {
  const tab = makeTab({
    messageLists: [{ chatId, threadId: -1, type: 'thread' }],
    selectedMessages: selectedIds && { chatId, messageIds: selectedIds },
  });
  // The state must be in place before rendering, because the album selects its props from it.
  setGlobal({ ...makeGlobal(), byTabId: { [tab.id]: tab }, shouldShowContextMenuHint: false });

  // Stands where the message would handle clicks, to reveal whether a click leaves the album.
  const onBubbleClick = vi.fn();
  const page = renderInPage(
    <div style={`width: ${width}px`} onClick={onBubbleClick}>
      <Album
        message={messages[0]}
        album={album}
        list={makeListContext({ noAvatars: true })}
        isForwarded={false}
        isProtected={false}
        isInSelectMode={Boolean(selectedIds)}
        isSelected={false}
        hasCustomAppendix={false}
      />
    </div>,
  );
  return { page, onBubbleClick };
}

const getViewedId = () => selectTabRecord(getGlobal()).mediaViewer.mediaId;

test('a click on a picture opens it, and selects only this picture during a selection', async () => {
  const { page } = show();
  page.querySelector<HTMLElement>('#album-media-2')!.click();
  expect(getViewedId()).toBe(2);

  const selecting = show([1]);
  const boxes = Array.from(selecting.page.querySelectorAll<HTMLElement>('[role=checkbox]'));
  // Clicks whatever lies at this point of the third box, as a pointer would. The content is inert
  // during a selection, so the hit has to land on the checkbox around it.
  const { left, top } = boxes[2].getBoundingClientRect();
  (document.elementFromPoint(left + 20, top + 20) as HTMLElement).click();
  await pageUpdated();
  // Picture 1 was selected from the start, so the click adds only picture 3 and leaves out picture
  // 2.
  expect(selectTabRecord(getGlobal()).selectedMessages?.messageIds).toEqual([1, 3]);
  expect(boxes.map((box) => box.ariaChecked)).toEqual(['true', 'false', 'true']);
  expect(getViewedId()).toBeUndefined();
  expect(selecting.onBubbleClick).not.toHaveBeenCalled();
});

test('in a narrow chat, the whole album shrinks', () => {
  // The chat is half as wide as the album's own 464 pixels.
  const { page } = show(undefined, 232);
  const [frame, ...items] = ['.Album', '#album-media-1', '#album-media-3'].map((selector) =>
    page.querySelector(selector)!.getBoundingClientRect(),
  );
  // The last picture must still end at the frame's right and bottom edges, within half a pixel.
  // Positions in fixed pixels would place it outside.
  expect(frame.width).toBe(232);
  expect(frame.height / frame.width).toBeCloseTo(482 / 464, 0);
  expect(items[1].right).toBeCloseTo(frame.right, 0);
  expect(items[1].bottom).toBeCloseTo(frame.bottom, 0);
});
