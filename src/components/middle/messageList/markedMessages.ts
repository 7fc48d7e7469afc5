import { toElement } from '../../../framework';
import { MESSAGE_CONTENT_SELECTOR } from '../../../shared/constants';

/** Returns the ids of the messages that contain selected text. */
export function getMessageIdsFromSelection(): number[] | undefined {
  const selection = document.getSelection();
  if (!selection?.rangeCount) return undefined;

  const range = selection.getRangeAt(0);
  const { children } = range.cloneContents();
  if (!children.length) return undefined;

  const messageIds = Array.from(children)
    .flatMap((child) => {
      if (child.classList.contains('message-date-group')) return Array.from(child.querySelectorAll('.Message'));
      return child.classList.contains('Message') ? [child] : [];
    })
    .map((element) => Number((element as HTMLElement).dataset.messageId));

  // A selection that was drawn down to the next message ends before its first letter, so it doesn't include that
  // message.
  const isInsideLast = range.endOffset > 0 && toElement(range.endContainer)?.closest(MESSAGE_CONTENT_SELECTOR);
  return isInsideLast ? messageIds : messageIds.slice(0, -1);
}
