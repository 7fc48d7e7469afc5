import { queueMutateTask } from '../../../framework';

/** By then every screen reader has said it, and nobody finds it at the end of the page. */
const REMOVAL_DELAY_MS = 10_000;

// Screen readers only notice texts that come into an element which they know already.
const region = document.createElement('div');
region.className = 'visually-hidden';
region.role = 'log';
document.body.append(region);

/** Has screen readers say what others see happen somewhere on the page. */
export function announce(text: string) {
  const line = document.createElement('p');
  line.textContent = text;
  queueMutateTask(() => region.append(line));
  setTimeout(() => queueMutateTask(() => line.remove()), REMOVAL_DELAY_MS);
}
