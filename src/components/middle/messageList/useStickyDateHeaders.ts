import {
  addKeptClass,
  queueMeasureTask,
  queueMutateTask,
  removeKeptClass,
  toggleKeptClass,
  useDebouncedRunner,
  useState,
} from '../../../framework';
import { getTopMargin } from './listMeasures';

const HIDE_DELAY_MS = 1000;
const SCROLLING_CLASS_NAME = 'is-scrolling-messages';

/** Shows the date at the top of the view only while the user scrolls, since it would cover messages otherwise. */
export function useStickyDateHeaders() {
  const [isScrolled, setIsScrolled] = useState(false);
  const runWhenAtRest = useDebouncedRunner(HIDE_DELAY_MS, true);

  function updateStickyDates(container: HTMLElement, hasTools: boolean) {
    setIsScrolled(true);
    if (!container.classList.contains(SCROLLING_CLASS_NAME)) {
      queueMutateTask(() => addKeptClass(container, SCROLLING_CLASS_NAME));
    }
    runWhenAtRest(() => settleStickyDates(container, hasTools));
  }

  function settleStickyDates(container: HTMLElement, hasTools: boolean) {
    queueMeasureTask(() => hideStuckDate(container, hasTools));
  }

  return { isScrolled, updateStickyDates, settleStickyDates };
}

function hideStuckDate(container: HTMLElement, hasTools: boolean) {
  const dates = Array.from(container.querySelectorAll<HTMLElement>('.sticky-date'));
  const { top: viewTop } = container.getBoundingClientRect();
  const stuckDate = dates.find((date) => {
    const { top, bottom } = date.getBoundingClientRect();
    const isAtTop = bottom >= viewTop && top <= viewTop + getTopMargin(hasTools);
    // The first date of a chat can be at the top without being stuck.
    return isAtTop && date.parentElement!.getBoundingClientRect().top < viewTop;
  });

  queueMutateTask(() => {
    for (const date of dates) toggleKeptClass(date, 'stuck', date === stuckDate);
    removeKeptClass(container, SCROLLING_CLASS_NAME);
  });
}
