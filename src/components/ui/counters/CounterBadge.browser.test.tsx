/*
 * Renders the badge in a real page and inspects the animations to see which characters roll, then
 * removes the text and waits until the badge is empty.
 */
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

/**
 * A changed character has two animations, one on its new element and one on the ::before of its
 * cell. The filter keeps the first, so each character is listed once.
 */
const getRolling = () =>
  container
    .getAnimations({ subtree: true })
    .map(({ effect }) => (effect as KeyframeEffect).target!)
    .filter((target) => target.matches('.new'))
    .map(({ textContent }) => textContent);

test('only the characters that differ roll, and a badge without a count fades out with its last one', async () => {
  // The animations are paused, so that the test can inspect them even on a slow machine.
  const { animate } = Element.prototype;
  // It can't be an arrow function, because animate must be called on the element that arrives as
  // this.
  const pause = vi.spyOn(Element.prototype, 'animate').mockImplementation(function (this: Element, ...args) {
    const animation = animate.apply(this, args);
    animation.pause();
    return animation;
  });

  await show('9');
  expect(getRolling()).toEqual([]);
  await show('10');
  // '1' replaces '9', and '0' stands where there was no character before, so both roll.
  expect(getRolling()).toEqual(['1', '0']);
  await show('11');
  expect(getRolling()).toEqual(['1']);
  pause.mockRestore();

  // With the timers frozen, the old text can still be checked. vi.waitFor then advances them while
  // it polls.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await show();
  expect(container.textContent).toBe('11');
  await vi.waitFor(() => expect(container.textContent).toBe(''));
});
