/*
 * Follows switches between slides in a real browser and checks roles, class names, callbacks and
 * sizes, both during a switch and after it. `makeTransition` ties one set of props to a `show`
 * function; its first call displays a slide, and each later call with another key is a switch. The
 * getters read the live DOM, so they belong after an awaited `show`. Timeouts are fake, but CSS
 * animations are not.
 */
import '../../../styles/index.scss';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import Vexel, { isHeavyAnimationRunning, render } from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import Transition, { type TransitionProps } from './Transition';

const container = document.body.appendChild(document.createElement('div'));
container.style.cssText = 'width: 300px; height: 200px';

// The tests control the time, so no switch ends before the test has looked at it.
beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));

// The container's style and the global settings outlive the rendered element, so a test that
// changes them would otherwise affect the next ones.
afterEach(() => {
  vi.useRealTimers();
  render(undefined, container);
  container.style.removeProperty('--slide-transition');
  togglePageTransitions(true);
});

function togglePageTransitions(pageTransitions: boolean) {
  const { settings } = getGlobal();
  setGlobal({
    ...getGlobal(),
    settings: { ...settings, performance: { ...settings.performance, pageTransitions } },
  });
}

function makeTransition(props: Partial<TransitionProps> = {}) {
  const onStart = vi.fn();
  const onStop = vi.fn();

  // Renders into the same container each time, so the component keeps its state, and a new key
  // counts as a change.
  async function show(activeKey: number) {
    render(
      <Transition name="slide" onStart={onStart} onStop={onStop} {...props} activeKey={activeKey}>
        {props.children ?? <p>{activeKey}</p>}
      </Transition>,
      container,
    );
    await pageUpdated();
  }

  return {
    show,
    // These are getters because the element does not exist before the first `show`.
    get element() {
      return container.firstElementChild as HTMLElement;
    },
    /** The content of each slide, and its role in the switch. */
    get slides() {
      return Array.from(container.firstElementChild!.children, (slide) => {
        // A slide with the text 2 and the class `Transition_slide-from` becomes '2 from'. Slides
        // without a role class end in 'undefined', as hidden ones do in the optimized modes.
        const role = slide.className.split(' ').find((name) => name.startsWith('Transition_slide-'));
        return `${slide.textContent} ${role?.slice('Transition_slide-'.length)}`;
      });
    },
    get counts() {
      return [onStart.mock.calls.length, onStop.mock.calls.length];
    },
  };
}

test('a switch shows both slides while they move, and only the new one at the end', async () => {
  const transition = makeTransition();
  await transition.show(2);
  expect(transition.slides).toEqual(['2 active']);
  expect(transition.counts).toEqual([0, 0]);

  await transition.show(1);
  // Slides are sorted by key, not by age, so 1 stands before 2. Going from 2 to the smaller key 1
  // counts as backwards.
  expect(transition.slides).toEqual(['1 to', '2 from']);
  expect(transition.element.className).toBe('Transition Transition-slideBackwards');

  // With fake timers, `vi.waitFor` advances the time at each check, so the time limit of a switch
  // can also run out here.
  await vi.waitFor(() => expect(transition.slides).toEqual(['1 active', '2 inactive']));
  expect(transition.element.className).toBe('Transition');
  expect(transition.counts).toEqual([1, 1]);
});

test('if switches overlap, only the last one ends, even if it leads where an earlier one did', async () => {
  const transition = makeTransition({ shouldCleanup: true });
  // The first key is just displayed, so four keys make three switches, and `onStart` runs three
  // times.
  for (const key of [0, 1, 0, 1]) await transition.show(key);
  expect(transition.slides).toEqual(['0 from', '1 to']);

  await vi.waitFor(() => expect(transition.slides).toEqual(['1 active']));
  // Lets the remaining timeouts of the earlier switches run out, to show that they no longer call
  // `onStop`.
  vi.runAllTimers();
  await pageUpdated();
  expect(transition.counts).toEqual([3, 1]);
});

test.each([
  ['a mode without animation', { name: 'none' }, true],
  ['page transitions turned off', { name: 'slide' }, false],
] as const)('with %s, the slides change at once', async (_what, props, arePageTransitionsOn) => {
  togglePageTransitions(arePageTransitionsOn);
  const transition = makeTransition(props);
  await transition.show(0);
  await transition.show(1);
  expect(transition.slides).toEqual(['0 inactive', '1 active']);
  expect(transition.counts).toEqual([0, 0]);
});

test('out of sight, the slides change at once and nothing waits for them', async () => {
  const transition = makeTransition();
  await transition.show(0);
  // An animation would never end in here, so the switch must skip it and not announce a heavy
  // animation either.
  container.style.display = 'none';
  await transition.show(1);
  container.style.display = '';
  expect(isHeavyAnimationRunning()).toBe(false);
  expect(transition.slides).toEqual(['0 inactive', '1 active']);
});

test('slots keep their position and their content', async () => {
  const transition = makeTransition({
    name: 'none',
    renderCount: 3,
    shouldWrap: true,
    children: (isActive, _isFrom, key) => <p>{isActive ? 'on' : key}</p>,
  });
  await transition.show(1);
  // Slots without content are held by nodes that are no elements. They count in `childNodes`, but
  // `slides` reads `children` and leaves them out.
  expect(transition.element.childNodes).toHaveLength(3);
  await transition.show(0);
  expect(transition.slides).toEqual(['on active', '1 inactive']);
});

test('optimized slides come from the left in languages that are written from right to left', async () => {
  container.style.setProperty('--slide-transition', '60s');
  const transition = makeTransition({ name: 'slideOptimizedRtl' });
  const getOffsets = () =>
    Array.from(transition.element.children, (slide) => new DOMMatrix(getComputedStyle(slide).transform).e);

  await transition.show(0);
  await transition.show(1);
  // Stops both slides partway, since 10 seconds are well within the 60 set above.
  for (const animation of transition.element.getAnimations({ subtree: true })) animation.currentTime = 10_000;
  const [old, next] = getOffsets();
  // Key 1 follows key 0, so this is a forward switch, yet the new slide starts at -100% and the
  // old one leaves towards 100%.
  expect(old).toBeGreaterThan(0);
  expect(next).toBeLessThan(0);

  // The long transition is far from done, so it is the time limit of the switch that ends it.
  await vi.waitFor(() => expect(transition.counts).toEqual([1, 1]));
  const { transform, visibility } = getComputedStyle(transition.element.children[0]);
  // The inline transform is cleared at the end, so the zero matrix comes from the stylesheet.
  expect([transform, visibility]).toEqual(['matrix(0, 0, 0, 0, 0, 0)', 'hidden']);
  expect(transition.slides[1]).toBe('1 active');
});

test('the container takes the height of the shown slide', async () => {
  const transition = makeTransition({
    shouldRestoreHeight: true,
    children: (_isActive, _isFrom, key) => <div style={`height: ${key * 100}px`} />,
  });
  await transition.show(3);
  await vi.waitFor(() => expect(transition.element.clientHeight).toBe(300));
  await transition.show(1);
  // No slide is active during the move, so the height still follows the outgoing one: 3 * 100. The
  // new height of 100 is set when the switch ends.
  expect(transition.element.clientHeight).toBe(300);
  await vi.waitFor(() => expect(transition.element.clientHeight).toBe(100));
});
