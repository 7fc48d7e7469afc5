import { getLinkQuestionCount, takeOutsideQuestion } from '../../../app/page/outsideQuestions';
import { isUserWriting } from '../../../app/page/userInput';
import {
  attachKeyHandlers,
  type Dependencies,
  useDeferredEffect,
  useGetterValue,
  useIsDelayElapsed,
  useMemo,
} from '../../../framework';

export const READING_MS = 1000;

/**
 * For everything that can appear without a press of the user in the client, because of an update, a link or the page of
 * a bot. It may appear where the user is clicking, and such a click must not act on it. Returns false until the user has
 * had time to read it. Ways to close it must work at once.
 */
export function useReadingTime(isUnasked: boolean, dependencies: Dependencies = []) {
  return useIsDelayElapsed([isUnasked, ...dependencies], isUnasked ? READING_MS : undefined);
}

/**
 * Tells whether a link, another app or the page of a bot has opened the dialog, and whether the user could read it. No
 * dialog is asked for by writing, so one that opens in the middle of a sentence counts as well, unless `isAsked` is set.
 */
export function useOutsideQuestion(isOpen: boolean, isAsked = false) {
  const linkCount = useGetterValue(getLinkQuestionCount, [getLinkQuestionCount]);
  const linkCountAtOpening = useMemo(() => linkCount, [isOpen]);
  const isOpenedFromOutside = useMemo(() => isOpen && takeOutsideQuestion(), [isOpen]);
  const isInterrupting = useMemo(() => isOpen && !isAsked && isUserWriting(), [isOpen]);
  const isFromOutside = isOpenedFromOutside || isInterrupting || linkCount > linkCountAtOpening;
  const isReadable = useReadingTime(isFromOutside, [linkCount]);

  // Some dialogs answer to Enter wherever the focus is.
  const isEnterIgnored = isOpen && !isReadable;
  useDeferredEffect(
    () => (isEnterIgnored ? attachKeyHandlers({ onEnter: (event) => event.preventDefault() }) : undefined),
    [isEnterIgnored],
  );
  return { isFromOutside, isInterrupting, isReadable };
}
