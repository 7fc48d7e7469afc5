import { getLinkQuestionCount, takeOutsideQuestion } from '../../../app/page/outsideQuestions';
import { useGetterValue, useIsDelayElapsed, useMemo } from '../../../framework';

/**
 * A link or another app can open a dialog while the user is
 * clicking elsewhere. Such a click must not answer the question.
 */
const READING_MS = 1000;

/**
 * Tells whether a link or another app has opened the dialog, and whether the user has had time to read the question.
 */
export function useReadingTime(isOpen: boolean) {
  const linkCount = useGetterValue(getLinkQuestionCount, [getLinkQuestionCount]);
  const linkCountAtOpening = useMemo(() => linkCount, [isOpen]);
  const isOpenedFromOutside = useMemo(() => isOpen && takeOutsideQuestion(), [isOpen]);
  const isFromOutside = isOpenedFromOutside || linkCount > linkCountAtOpening;
  const isReadable = useIsDelayElapsed([isFromOutside, linkCount], isFromOutside ? READING_MS : undefined);
  return { isFromOutside, isReadable };
}
