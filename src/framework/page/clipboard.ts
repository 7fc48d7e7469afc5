import { IS_DEBUG } from '../../shared/constants';
import { canvasToBlob, drawToCanvas, loadImageElement } from '../media/mediaFiles';
import { getSelectedRange, selectRange } from './caret';

export const HAS_CLIPBOARD_ITEM =
  typeof navigator !== 'undefined' && Boolean(navigator.clipboard) && typeof ClipboardItem !== 'undefined';

let copySource: HTMLTextAreaElement | undefined;

/** Copies without the asynchronous clipboard, which asks for permissions and is missing on plain addresses. */
export function writeTextToClipboard(text: string) {
  const focused = document.activeElement as HTMLElement | null;
  copySource ??= makeCopySource();
  copySource.value = text;
  document.body.appendChild(copySource);

  const userRange = getSelectedRange();
  copySource.select();
  const isCopied = document.execCommand('copy');
  if (userRange) selectRange(userRange);

  copySource.remove();
  // The range of a field that had been left would take the focus there, and a phone would show its keyboard.
  if (focused !== document.activeElement) {
    (document.activeElement as HTMLElement | null)?.blur();
    focused?.focus({ preventScroll: true });
  }

  // A link that had to be asked for comes too late for some browsers, which still allow this.
  if (!isCopied) navigator.clipboard?.writeText(text).catch(() => {});
}

/** Resolves to whether the text is there to be pasted. */
export async function writeHtmlToClipboard(html: string, plainText: string) {
  if (!HAS_CLIPBOARD_ITEM || !navigator.clipboard.write) {
    writeTextToClipboard(plainText);
    return true;
  }

  try {
    await navigator.clipboard.write([
      new ClipboardItem({
        'text/plain': new Blob([plainText], { type: 'text/plain' }),
        'text/html': new Blob([html], { type: 'text/html' }),
      }),
    ]);
    return true;
  } catch {
    // The browser refuses while the page has no focus; the user copies again.
    return false;
  }
}

/**
 * Resolves to whether the image is there to be pasted. Its address may still be on the way: some browsers let a page write
 * only at the press itself, and wait for the image then.
 */
export async function writeImageToClipboard(imageUrl?: string | Promise<string | undefined>) {
  if (!imageUrl || !HAS_CLIPBOARD_ITEM) return false;

  try {
    const png = makePng(imageUrl);
    await Promise.all([png, navigator.clipboard.write([new ClipboardItem({ 'image/png': png })])]);
    return true;
  } catch (error) {
    if (IS_DEBUG) console.error(error);
    return false;
  }
}

async function makePng(imageUrl: string | Promise<string | undefined>) {
  const url = await imageUrl;
  const blob = url && (await canvasToBlob(drawToCanvas(await loadImageElement(url)), 'image/png'));
  if (!blob) throw new Error('There is no image to copy');
  return blob;
}

function makeCopySource() {
  const textArea = document.createElement('textarea');
  textArea.readOnly = true;
  textArea.tabIndex = -1;
  textArea.className = 'visually-hidden';
  return textArea;
}
