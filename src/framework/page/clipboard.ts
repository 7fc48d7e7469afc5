import { IS_DEBUG } from '../../shared/constants';
import { canvasToBlob, drawToCanvas, loadImageElement } from '../media/mediaFiles';
import { getSelectedRange, selectRange } from './caret';

export const HAS_CLIPBOARD_ITEM =
  typeof navigator !== 'undefined' && Boolean(navigator.clipboard) && typeof ClipboardItem !== 'undefined';

let copySource: HTMLTextAreaElement | undefined;

/** Copies a text without the Clipboard API, which asks for permission and is missing on pages that use plain HTTP. */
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
  // Restoring a range in another field moves the focus there, and a phone would show its keyboard.
  if (focused !== document.activeElement) {
    (document.activeElement as HTMLElement | null)?.blur();
    focused?.focus({ preventScroll: true });
  }

  // Some browsers refuse `execCommand` when the text had to be loaded after the click, but still allow this way.
  if (!isCopied) navigator.clipboard?.writeText(text).catch(() => {});
}

/** Resolves to whether the clipboard now has the text. */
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
    // The browser refuses while the page has no focus.
    return false;
  }
}

/**
 * Resolves to whether the clipboard now has the image. `imageUrl` may be a promise: some browsers let a page write to
 * the clipboard only during the click, but then wait for the image.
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
