import Vexel, { type VexelNode } from '../../../framework';
import { ApiMessageEntityTypes, LINK_REGEX_SOURCE } from '../../../shared/constants';
import { cutAtMatches } from '../../../text/cutAtMatches';
import { replaceEmoji } from '../../../text/emoji/emojiImages';
import { findIgnoringCase } from '../../../text/findIgnoringCase';
import { emojiToHtml, escapeHtml, lineBreaksToHtml } from '../../../text/html';
import { keepLeadingBlanks, LINE_BREAK } from '../../../text/lines';
import { renderEmoji, renderEmojiPicture } from '../../ui/helpers/emojiPictures';
import MentionLink from '../formattedText/MentionLink';
import { renderContactLink } from '../formattedText/renderContactLink';
import SafeLink from '../formattedText/SafeLink';

const MENTION_REGEX_SOURCE = '(@[\\w\\d_-]+)';

type FilterParams = {
  /** The text that the filter "highlight" marks. */
  highlight?: string;
  /** The text that the filter "quote" marks. */
  quote?: string;
};

type Filter = (text: string, params: FilterParams) => VexelNode[];

const EMAIL = '[\\w.+-]+@[\\w-]+(?:\\.[\\w-]+)+';
// Punctuation after a URL isn't part of it, and neither is the closing parenthesis of the text around it.
const LINK = `(?![^\\s/?#]*@)(?:${LINK_REGEX_SOURCE})`;
const LINK_END = '(?<![.,:?]|(?<!\\w\\([^\\s()]*)\\))';
const ADDRESS_OR_MENTION = makeAddressRegex();
const SIMPLE_MARKDOWN = /(\*\*|__).+?\1/g;

// Filters with names that end with "_html" expect HTML and return HTML. "escape_html" has to run before them.
const FILTERS = {
  escape_html: (text) => [escapeHtml(text)],
  hq_emoji: (text) => replaceEmoji(text, (emoji, path) => renderEmojiPicture(emoji, path, 'emoji'), 160),
  emoji: renderEmoji,
  emoji_html: emojiToHtml,
  br: (text) =>
    // A line may start with spaces. They are kept in a way that still allows line breaks.
    text.split(LINE_BREAK).flatMap((line, index) => (index ? [<br />, keepLeadingBlanks(line)] : [line])),
  br_html: (text) => [lineBreaksToHtml(text)],
  highlight: (text, { highlight }) => markMatch(text, highlight, 'matching-text-highlight'),
  quote: (text, { quote }) => markMatch(text, quote, 'matching-text-highlight is-quote'),
  links: renderLinks,
  simple_markdown: (text) =>
    cutAtMatches(text, SIMPLE_MARKDOWN, (match) =>
      match.startsWith('**') ? <b>{match.replaceAll('**', '')}</b> : <i>{match.replaceAll('__', '')}</i>,
    ),
  simple_markdown_html: (text) => [
    text.replace(SIMPLE_MARKDOWN, (match) =>
      match.startsWith('**') ? `<b>${match.replaceAll('**', '')}</b>` : `<i>${match.replaceAll('__', '')}</i>`,
    ),
  ],
} satisfies Record<string, Filter>;

export type TextFilter = keyof typeof FILTERS;

/**
 * Applies the filters to a text in the given order, and returns nodes for the children of an element. A filter only
 * gets the remaining texts, never the elements that earlier filters have created.
 */
export function renderText(
  text: VexelNode,
  filters: readonly TextFilter[] = ['emoji'],
  params: FilterParams = {},
): VexelNode[] {
  if (typeof text !== 'string') return [text];

  let parts: VexelNode[] = [text];
  for (const name of filters) {
    const filter: Filter = FILTERS[name];
    parts = parts.flatMap((part) => (typeof part === 'string' ? filter(part, params) : [part]));
  }
  return parts.filter(Boolean);
}

function makeAddressRegex() {
  const make = (link: string) => new RegExp(`${EMAIL}|${link}|${MENTION_REGEX_SOURCE}`, 'gi');
  try {
    return make(LINK + LINK_END);
  } catch {
    return make(LINK); // Safari before 16.4 can't look behind
  }
}

function markMatch(text: string, query: string | undefined, className: string): VexelNode[] {
  const place = query && findIgnoringCase(text, query);
  if (!place) return [text];

  const { start, end } = place;
  return [text.slice(0, start), <span className={className}>{text.slice(start, end)}</span>, text.slice(end)];
}

function renderLinks(text: string): VexelNode[] {
  return cutAtMatches(text, ADDRESS_OR_MENTION, (match) => {
    if (match.startsWith('@')) return <MentionLink username={match}>{match}</MentionLink>;
    if (/^[^/?#]+@/.test(match)) return renderContactLink(ApiMessageEntityTypes.Email, `mailto:${match}`, match);
    return <SafeLink url={match} text={match} />;
  });
}
