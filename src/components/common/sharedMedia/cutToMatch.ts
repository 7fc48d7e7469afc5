import type { AppFormattedText } from '../../../shared/types';
import { findIgnoringCase } from '../../../text/findIgnoringCase';

/** The number of characters that are visible before the match in a narrow column. */
const MAX_LEAD = 20;

/** Removes the start of a text if the match would otherwise be outside of a single line. */
export function cutToMatch(formattedText: AppFormattedText, query: string): AppFormattedText {
  const { text, entities } = formattedText;
  const match = findIgnoringCase(text, query);
  if (!match || match.start <= MAX_LEAD) return formattedText;

  const leadStart = match.start - MAX_LEAD;
  const blank = text.slice(leadStart, match.start).search(/\s/);
  const start = blank < 0 ? match.start : leadStart + blank + 1;
  const shift = start - 1;
  return {
    text: `…${text.slice(start)}`,
    entities: entities?.flatMap((entity) => {
      const offset = Math.max(1, entity.offset - shift);
      const length = entity.offset + entity.length - shift - offset;
      return length > 0 ? { ...entity, offset, length } : [];
    }),
  };
}
