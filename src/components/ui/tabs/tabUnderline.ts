import { addKeptClass, forceReflow, queueMutateTask, queueReflowTask, removeKeptClass } from '../../../framework';

const ACTIVE_CLASS = 'Tab--active';

/** Returns the tab with the underline. Until the underline starts to move, that is the old tab. */
export function findUnderlinedTab(tab: HTMLElement) {
  return tab.parentElement!.querySelector<HTMLElement>(`:scope > .${ACTIVE_CLASS}`) ?? undefined;
}

/** Must be called in the mutate phase. */
export function underlineTab(tab: HTMLElement) {
  addKeptClass(tab, ACTIVE_CLASS);
}

/** Slides the underline to the new tab and adapts its width. Must be called in the measure phase. */
export function moveUnderline(from: HTMLElement, to: HTMLElement) {
  const fromText = from.querySelector<HTMLElement>('.Tab_inner')!;
  const toText = to.querySelector<HTMLElement>('.Tab_inner')!;
  const fromLine = from.querySelector<HTMLElement>('.platform')!;
  const toLine = to.querySelector<HTMLElement>('.platform')!;

  const shift = fromText.getBoundingClientRect().left - toText.getBoundingClientRect().left;
  const scale = fromLine.offsetWidth / toLine.offsetWidth;

  queueMutateTask(() => {
    fromLine.classList.remove('animate');
    toLine.classList.remove('animate');
    // In a hidden list, all sizes are 0, and `scale` is no valid number.
    if (Number.isFinite(scale)) toLine.style.transform = `translate3d(${shift}px, 0, 0) scale3d(${scale}, 1, 1)`;

    queueReflowTask(() => {
      forceReflow(toLine);
      return () => {
        toLine.classList.add('animate');
        toLine.style.transform = 'none';
        removeKeptClass(from, ACTIVE_CLASS);
        addKeptClass(to, ACTIVE_CLASS);
      };
    });
  });
}
