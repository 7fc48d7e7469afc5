import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render } from '../../../framework';
import CounterBadge from './CounterBadge';
import '../../../styles/index.scss';

const container = document.body.appendChild(document.createElement('div'));

afterEach(() => {
  vi.useRealTimers();
  render(undefined, container);
});

async function show(text?: string) {
  render(<CounterBadge text={text} />, container);
  await pageUpdated();
}

const getRolling = () => Array.from(container.querySelectorAll('.cell .new'), ({ textContent }) => textContent);

test('only the characters that differ roll, and a badge without a count fades out with its last one', async () => {
  // However busy the machine is, they roll until they have been looked at.
  const pause = document.head.appendChild(document.createElement('style'));
  pause.textContent = '* { animation-play-state: paused !important; }';

  await show('9');
  expect(getRolling()).toEqual([]);
  await show('10');
  expect(getRolling()).toEqual(['1', '0']);
  await show('11');
  expect(getRolling()).toEqual(['1']);
  pause.remove();
  await vi.waitFor(() => expect(getRolling()).toEqual([]));

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await show();
  expect(container.textContent).toBe('11');
  await vi.waitFor(() => expect(container.textContent).toBe(''));
});
