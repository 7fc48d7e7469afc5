import { writeTextToClipboard } from '../../../framework';
import { getActions } from '../../../global';

/** Copies the text and says so. */
export function copyText(text: string, message: string) {
  writeTextToClipboard(text);
  getActions().showNotification({ message });
}
