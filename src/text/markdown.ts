import { ApiMessageEntityTypes, LINK_REGEX_SOURCE } from '../shared/constants';
import { getLinkMeaning } from './links/linkMeaning';
import { addMarks, cutText, type EntityMeaning, type Mark, type MarkedText, type TextRange } from './markedText';

type Groups = Readonly<Record<string, string>>;
type Rule = {
  /** Only the text of the group named "content" stays. The rest of the match are the typed signs. */
  pattern: RegExp;
  getMeaning: (groups: Groups) => EntityMeaning;
  /** Whether these signs are common in web addresses, where they must not count. */
  isFoundInAddresses?: boolean;
};

const { Bold, Code, CustomEmoji, Italic, MentionName, Pre, Spoiler, Strike, Url } = ApiMessageEntityTypes;

/** The text of these entities is not searched for markdown. */
const LITERAL_TYPES = new Set<string>([Code, Pre, CustomEmoji, MentionName]);
const HIDDEN = '\uFFFC';

const linkRule: Rule = {
  pattern: new RegExp(`\\[(?<content>[^[\\]]+)\\]\\((?<address>${LINK_REGEX_SOURCE})\\)`, 'dg'),
  getMeaning: ({ content, address }) => getLinkMeaning(addScheme(address), content),
};

const rules: Rule[] = [
  // Code blocks at the start of a line
  {
    pattern: /^```(?<language>[^`\n]*)\n(?<content>[\s\S]+?)```/dgm,
    getMeaning: ({ language }) => ({ type: Pre, language }),
  },
  { pattern: /^```(?<content>[\s\S]+?)\n?```/dgm, getMeaning: () => ({ type: Pre }) },
  // Code blocks after other text. The first line only counts as the language if the block ends on a line of its own.
  {
    pattern: /```(?<language>[^`\n]*)\n(?<content>[^`]+\n)```/dg,
    getMeaning: ({ language }) => ({ type: Pre, language }),
  },
  { pattern: /```(?<content>[^`]+)```/dg, getMeaning: () => ({ type: Pre }) },
  { pattern: /`(?<content>[^`\n]+)`/dg, getMeaning: () => ({ type: Code }) },
  {
    pattern: /\[(?<content>[^[\]\n]+)\]\(customEmoji:(?<documentId>\d+)\)/dg,
    getMeaning: ({ documentId }) => ({ type: CustomEmoji, documentId }),
  },
  { pattern: /\*\*(?<content>[^*\n]+)\*\*/dg, getMeaning: () => ({ type: Bold }), isFoundInAddresses: true },
  { pattern: /__(?<content>[^_\n]+)__/dg, getMeaning: () => ({ type: Italic }), isFoundInAddresses: true },
  { pattern: /~~(?<content>[^~\n]+)~~/dg, getMeaning: () => ({ type: Strike }), isFoundInAddresses: true },
  { pattern: /\|\|(?<content>[^|\n]+)\|\|/dg, getMeaning: () => ({ type: Spoiler }), isFoundInAddresses: true },
];

/** Turns markdown signs that the user has typed into marks. */
export function applyMarkdown(markedText: MarkedText, withLinks: boolean) {
  return (withLinks ? [linkRule, ...rules] : rules).reduce(applyRule, markedText);
}

function applyRule(markedText: MarkedText, { pattern, getMeaning, isFoundInAddresses }: Rule): MarkedText {
  const searched = hideLiteralText(markedText);
  pattern.lastIndex = 0;
  let match = pattern.exec(searched);
  if (!match) return markedText;

  const { text, marks } = markedText;
  const addresses = isFoundInAddresses ? findAddresses(markedText) : undefined;
  const found: Mark[] = [];
  const cuts: TextRange[] = [];
  for (; match; match = pattern.exec(searched)) {
    const places = match.indices!.groups!;
    const [contentStart, contentEnd] = places.content;
    const start = match.index;
    const end = start + match[0].length;
    const groups = Object.entries(places).map(([name, place]) => [name, text.slice(...place)]);
    const entity = getMeaning(Object.fromEntries(groups));
    // In "****a****", sending has turned the inner signs into a mark.
    // When the message is edited, the outer signs must stay text.
    const isMarked = marks.some(
      (mark) => mark.entity.type === entity.type && mark.start === contentStart && mark.end === contentEnd,
    );
    const isMeant = !isMarked && !addresses?.[start] && text.slice(contentStart, contentEnd).trim();
    if (isMeant) {
      found.push({ entity, start, end });
      cuts.push([start, contentStart], [contentEnd, end]);
    } else {
      pattern.lastIndex = contentStart;
    }
  }
  return cutText({ text, marks: addMarks(marks, found) }, cuts);
}

function hideLiteralText({ text, marks }: MarkedText) {
  let result = '';
  let position = 0;
  for (const { entity, start, end } of marks) {
    if (!LITERAL_TYPES.has(entity.type) || end <= position) continue;

    const hiddenStart = Math.max(start, position);
    result += text.slice(position, hiddenStart) + text.slice(hiddenStart, end).replace(/\S/g, HIDDEN);
    position = end;
  }
  return result + text.slice(position);
}

/** Returns a flag for each character: whether it belongs to a web address. */
function findAddresses({ text, marks }: MarkedText) {
  const isAddress = new Uint8Array(text.length);
  const edges = new Set(marks.flatMap(({ start, end }) => [start, end]));
  for (const { index, 0: address } of text.matchAll(/(?:https?|ftp):\/\/\S*/gi)) {
    // A change of the format ends an address, like a blank does.
    let end = index + 1;
    while (end < index + address.length && !edges.has(end)) end++;
    isAddress.fill(1, index, end);
  }
  for (const { entity, start, end } of marks) {
    if (entity.type === Url) isAddress.fill(1, start, end);
  }
  return isAddress;
}

function addScheme(address: string) {
  if (address.includes('://')) return address;
  return `${address.includes('@') ? 'mailto:' : 'https://'}${address}`;
}
