import { getLinkQuestionCount, takeOutsideQuestion } from '../../../app/page/outsideQuestions';
import { useGetterValue, useIsDelayElapsed, useMemo } from '../../../framework';

/** What something outside asks can appear while the user clicks elsewhere: such presses must not agree to it. */
const READING_MS = 1000;

/** Whether something outside has a dialog ask what it asks, and whether the user has had time to read it. */
export function useReadingTime(isOpen: boolean) {
  const linkCount = useGetterValue(getLinkQuestionCount, [getLinkQuestionCount]);
  const linkCountAtOpening = useMemo(() => linkCount, [isOpen]);
  const isOpenedFromOutside = useMemo(() => isOpen && takeOutsideQuestion(), [isOpen]);
  const isFromOutside = isOpenedFromOutside || linkCount > linkCountAtOpening;
  const isReadable = useIsDelayElapsed([isFromOutside, linkCount], isFromOutside ? READING_MS : undefined);
  return { isFromOutside, isReadable };
}
