/*
 * Shows messages with every kind of formatting used here, in full, searched, quoted, and shortened
 * to one line. The texts are plain strings with entities, and `makeText` finds the position of
 * each entity by searching for the words it covers. `Text` wraps such a text in a message for
 * `MessageText`, while the last example gives several of the same texts to `MessageSummary`. The
 * custom emoji and the acting user come from the people fixtures, so those must be set up first.
 */
import MessageSummary from '../../../../src/components/common/formattedText/MessageSummary';
import MessageText from '../../../../src/components/common/formattedText/MessageText';
import { renderActionMessageText } from '../../../../src/components/common/formattedText/renderActionMessageText';
import Vexel, { useTranslateFunction } from '../../../../src/framework';
import type { AppFormattedText, AppMessageEntity } from '../../../../src/shared/types';
import { makeMessage } from '../../../makers';
import { people } from '../people';
import type { KitSection } from '../section';

/**
 * The comment, the generics and the long line give the highlighter several kinds of tokens and
 * make the block wider than a narrow column.
 */
const CODE = `// Every second one
export function thin<T>(items: T[]) {
  return items.filter((_, index) => index % 2 === 0 && Boolean(items[index]) && index < 1000);
}`;

/** Marks the first occurrence of `part` in the text. */
function mark(text: string, part: string, data: Omit<AppMessageEntity, 'offset' | 'length'>) {
  // Positions count UTF-16 units, as `indexOf` and `length` do, so a simple emoji is 2 long. The
  // part must occur exactly as written, including its case; otherwise the offset is -1. In
  // `styles`, italic gets offset 6 and length 6.
  return { ...data, offset: text.indexOf(part), length: part.length } as AppMessageEntity;
}

/**
 * Each entity is searched from the start of the text, independently of the others. To mark a later
 * occurrence, choose a longer part that is unique.
 */
function makeText(text: string, ...entities: [part: string, data: Omit<AppMessageEntity, 'offset' | 'length'>][]) {
  return { text, entities: entities.map(([part, data]) => mark(text, part, data)) };
}

/**
 * The last bold and italic parts overlap on purpose: bold covers 39 to 53 and italic 49 to 60, so
 * the word they share needs both styles and neither entity contains the other. The lower-case b
 * keeps the search from stopping at the first word.
 */
const styles = makeText(
  'Bold, italic, underlined, crossed out, bold that turns italic, and code that can be copied 🙂',
  ['Bold', { type: 'MessageEntityBold' }],
  ['italic', { type: 'MessageEntityItalic' }],
  ['underlined', { type: 'MessageEntityUnderline' }],
  ['crossed out', { type: 'MessageEntityStrike' }],
  ['bold that turns', { type: 'MessageEntityBold' }],
  ['turns italic', { type: 'MessageEntityItalic' }],
  ['code that can be copied', { type: 'MessageEntityCode' }],
);

/**
 * The first link has no spaces in it, which tests breaking inside a word. The map is the one
 * entity with a `url` of its own, as its visible words are not an address.
 */
const links = makeText(
  'See example.org/a/very/long/way/to/a/page/that/nobody/has/ever/seen or the map, ask @ada, write to ada@example.org, call +44 7700 900456, look for #gardens',
  ['example.org/a/very/long/way/to/a/page/that/nobody/has/ever/seen', { type: 'MessageEntityUrl' }],
  ['the map', { type: 'MessageEntityTextUrl', url: 'https://xn--bcher-kva.example/' } as AppMessageEntity],
  ['@ada', { type: 'MessageEntityMention' }],
  ['ada@example.org', { type: 'MessageEntityEmail' }],
  ['+44 7700 900456', { type: 'MessageEntityPhone' }],
  ['#gardens', { type: 'MessageEntityHashtag' }],
);

/**
 * The quotation starts at offset 10, after the first line and its line break. Neither break around
 * it belongs to the entity, so the renderer has to deal with them beside a block.
 */
const quote = makeText(
  'She said:\nA new, a vast, and a powerful language is developed for the future use of analysis.\nAnd so it was.',
  [
    'A new, a vast, and a powerful language is developed for the future use of analysis.',
    { type: 'MessageEntityBlockquote' },
  ],
);

/**
 * Two separate spoilers with readable words between them; the message pinned below uses this text
 * again.
 */
const spoiler = makeText(
  'The butler did it, in the library, with a rope that he had bought the week before. Or was it the cook?',
  ['The butler did it', { type: 'MessageEntitySpoiler' }],
  ['with a rope that he had bought the week before', { type: 'MessageEntitySpoiler' }],
);

/**
 * Has no position yet; `mark` adds it. The id 500 must match the emoji that `setUpPeople`
 * registers.
 */
const customEmoji = { type: 'MessageEntityCustomEmoji', documentId: '500' } as AppMessageEntity;
/**
 * The second emoji has the id 404, which the fixtures do not register, so it shows the state
 * before the emoji is known. The first one starts at offset 16 and is 2 long. The emoji at the end
 * have no entities and stay ordinary characters.
 */
const emojis = makeText(
  'Drawn by people 🙂 or not there yet 🙃, and usual ones 😀👩‍🚀🇩🇪',
  ['🙂', customEmoji],
  ['🙃', { ...customEmoji, documentId: '404' } as AppMessageEntity],
);

/**
 * The code starts at offset 7. The second block is found after it even though the code has a line
 * that ends in the same word, because there the next line does not begin with the second word.
 * Only the first block names a language.
 */
const code = makeText(
  `Before\n${CODE}\nAfter, with a plain block:\none\ntwo`,
  [CODE, { type: 'MessageEntityPre', language: 'ts' } as AppMessageEntity],
  ['one\ntwo', { type: 'MessageEntityPre' }],
);

/**
 * Offsets follow the order of the characters in the string, not their place on the screen: the
 * address starts at 6, after five letters and a space.
 */
const rightToLeft = makeText('مرحبا example.org كيف حالك اليوم؟', ['example.org', { type: 'MessageEntityUrl' }]);

/**
 * `text` is taken out to become the content of a new message, and the remaining props, such as
 * `highlight`, go to `MessageText` unchanged. `dir="auto"` lets the browser choose the direction
 * from the text.
 */
const Text = ({ text, ...props }: { text: AppFormattedText; highlight?: string; focusedQuote?: string }) => (
  <div className="column text" dir="auto">
    <MessageText messageOrStory={makeMessage({ content: { text } })} {...props} />
  </div>
);

/**
 * Holds a translation key and two placeholders in place of finished text. What they refer to is
 * passed separately when the message is rendered.
 */
const pinned = makeMessage({
  content: {
    action: {
      text: 'Chat.Service.Group.UpdatedPinnedMessage1',
      type: 'other',
      translationValues: ['%action_origin%', '%message%'],
    },
  },
});

/**
 * A component of its own because it calls a hook, which the list in the last example could not do
 * for itself. The pinned message contains spoilers, which shows how hidden words appear when
 * quoted in a service message.
 */
const ServiceMessage = () => {
  const translate = useTranslateFunction();
  const targetMessage = makeMessage({ content: { text: spoiler } });
  return (
    <div className="column">
      {renderActionMessageText(translate, { message: pinned, actionOriginUser: people.ada, targetMessage })}
    </div>
  );
};

/**
 * The example that is searched and quoted reuses `styles`, so the highlight falls on a word that
 * already has a format. The one-line example cuts with a `truncateLength` of 50, which is shorter
 * than each of its four texts.
 */
export default {
  title: 'Texts',
  examples: {
    Styles: () => <Text text={styles} />,
    Links: () => <Text text={links} />,
    'Searched and quoted': () => <Text text={styles} highlight="underlined" focusedQuote="and" />,
    Quote: () => <Text text={quote} />,
    Spoilers: () => <Text text={spoiler} />,
    Emoji: () => <Text text={emojis} />,
    Code: () => <Text text={code} />,
    'Right to left': () => <Text text={rightToLeft} />,
    'In one line': () => (
      <div className="column">
        {[styles, spoiler, emojis, code].map((text) => (
          <div>
            <MessageSummary message={makeMessage({ content: { text } })} truncateLength={50} />
          </div>
        ))}
        <ServiceMessage />
      </div>
    ),
  },
} satisfies KitSection;
