import { afterEach, expect, vi } from 'vitest';
import { page } from 'vitest/browser';
import {
  type ObserveFn,
  queueReflowTask,
  render,
  type TargetCallback,
  type VirtualElement,
  viewportTracker,
} from '../src/framework';

const containers = new Set<HTMLElement>();

/** Renders into a new container, which is removed at the end of the test. */
export function renderInPage(
  element: VirtualElement,
  container: HTMLElement = document.body.appendChild(document.createElement('div')),
) {
  containers.add(container);
  render(element, container);
  return container;
}

afterEach(() => {
  for (const container of containers) {
    render(undefined, container);
    container.remove();
  }
  containers.clear();
});

/** Resolves when the page shows all changes so far, including those of the store, and deferred effects have run. */
export async function pageUpdated() {
  for (let i = 0; i < 2; i++) {
    const tasksDone = new Promise<void>((resolve) => {
      queueReflowTask(() => resolve);
    });
    // On a slow page, tasks can run before the browser's next frame, which reports changed sizes.
    await Promise.all([tasksDone, new Promise(requestAnimationFrame)]);
  }
}

/** Resizes the window, and waits until the page has noticed. */
export async function resizePage(width: number, height: number) {
  await page.viewport(width, height);
  await vi.waitFor(() => expect(viewportTracker.get()).toEqual({ width, height }));
}

/** Lets a test decide when a view comes into sight or leaves it. */
export function makeObserver() {
  let report: TargetCallback | undefined;
  const observe: ObserveFn = (_element, callback) => {
    report = callback;
    return () => {};
  };
  async function tell(isIntersecting: boolean) {
    await vi.waitFor(() => expect(report).toBeDefined());
    report!({ isIntersecting } as IntersectionObserverEntry, []);
    await pageUpdated();
  }
  return { observe, tell };
}

/**
 * The number of steps that the browser's back button can go back within the page. Each step takes the browser some
 * time.
 */
export const getStepsBack = () => (history.state as { index: number } | null)?.index ?? 0;

/** Collects the texts that the page copies from now on. */
export function recordCopiedTexts(): string[] {
  const copied: string[] = [];
  vi.spyOn(document, 'execCommand').mockImplementation(() => {
    copied.push(document.querySelector('textarea')!.value);
    return true;
  });
  return copied;
}
