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

/** Renders into a container of its own in the page's body, which the end of the test removes. */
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

/** Resolves when the page shows all changes made so far, those of the store included, and deferred effects have run. */
export async function pageUpdated() {
  for (let i = 0; i < 2; i++) {
    const tasksDone = new Promise<void>((resolve) => {
      queueReflowTask(() => resolve);
    });
    // A slow page runs its tasks before the browser comes to its next frame, which tells of changed sizes.
    await Promise.all([tasksDone, new Promise(requestAnimationFrame)]);
  }
}

/** Gives the window a size. The page hears of it a moment later, and may be laid out anew then. */
export async function resizePage(width: number, height: number) {
  await page.viewport(width, height);
  await vi.waitFor(() => expect(viewportTracker.get()).toEqual({ width, height }));
}

/** Tells a view when it comes into sight or leaves it. */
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

/** How often the browser's button leads back before it leaves the page. The browser takes its time for each step. */
export const getStepsBack = () => (history.state as { index: number } | null)?.index ?? 0;

/** The texts that the page copies from now on. */
export function recordCopiedTexts(): string[] {
  const copied: string[] = [];
  vi.spyOn(document, 'execCommand').mockImplementation(() => {
    copied.push(document.querySelector('textarea')!.value);
    return true;
  });
  return copied;
}
