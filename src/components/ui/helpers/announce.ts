import { queueMutateTask } from '../../../framework';

/** After this time, screen readers have read the text, and it is removed from the page. */
const REMOVAL_DELAY_MS = 10_000;

// Screen readers only notice texts that are added to an element which was already on the page.
const region = document.createElement('div');
region.className = 'visually-hidden';
region.role = 'log';
document.body.append(region);

/** Makes screen readers say something that other people can see on the page. */
export function announce(text: string) {
  const line = document.createElement('p');
  line.textContent = text;
  queueMutateTask(() => region.append(line));
  setTimeout(() => queueMutateTask(() => line.remove()), REMOVAL_DELAY_MS);
}
