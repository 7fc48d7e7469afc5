import { ApiMessageEntityTypes, LINK_REGEX_SOURCE } from '../shared/constants';
import { getLinkMeaning } from './links/linkMeaning';
import { addMarks, cutText, type EntityMeaning, type Mark, type MarkedText, type TextRange } from './markedText';

type Groups = Readonly<Record<string, string>>;
type Rule = {
  /** The group named "content" stays in the text, all else of the match was typed only to mark it. */
  pattern: RegExp;
  getMeaning: (groups: Groups) => EntityMeaning;
  /** These signs are common in web addresses. */
  isFoundInAddresses?: boolean;
};

const { Bold, Code, CustomEmoji, Italic, MentionName, Pre, Spoiler, Strike, Url } = ApiMessageEntityTypes;

/** What stands in these is shown letter by letter. */
const LITERAL_TYPES = new Set<string>([Code, Pre, CustomEmoji, MentionName]);
const HIDDEN = '\uFFFC';

const linkRule: Rule = {
  pattern: new RegExp(`\\[(?<content>[^[\\]]+)\\]\\((?<address>${LINK_REGEX_SOURCE})\\)`, 'dg'),
  getMeaning: ({ content, address }) => getLinkMeaning(addScheme(address), content),
};

const rules: Rule[] = [
  // A block of code begins its line...
  {
    pattern: /^```(?<language>[^`\n]*)\n(?<content>[\s\S]+?)```/dgm,
    getMeaning: ({ language }) => ({ type: Pre, language }),
  },
  { pattern: /^```(?<content>[\s\S]+?)\n?```/dgm, getMeaning: () => ({ type: Pre }) },
  // ...or stands behind other text, where only an end on a line of its own tells that the first word is the language.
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

/** Turns what people type around words to format them into marks. */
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
    // Of doubled signs the inner ones made the mark when the text was sent. An edit must leave the outer ones.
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

/** Tells of each place in the text whether it belongs to a web address. */
function findAddresses({ text, marks }: MarkedText) {
  const isAddress = new Uint8Array(text.length);
  const edges = new Set(marks.flatMap(({ start, end }) => [start, end]));
  for (const { index, 0: address } of text.matchAll(/(?:https?|ftp):\/\/\S*/gi)) {
    // Where the format changes, the address ends as it does at a blank.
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
