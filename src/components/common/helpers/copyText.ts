import { writeTextToClipboard } from '../../../framework';
import { getActions } from '../../../global';

/** Copies a text and shows a notification about it. */
export function copyText(text: string, message: string) {
  writeTextToClipboard(text);
  getActions().showNotification({ message });
}
