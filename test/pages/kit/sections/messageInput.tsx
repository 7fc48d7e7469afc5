/*
 * Shows the field for writing messages with various contents, limits and placeholders, and the bar
 * that formats selected text. `Field` turns a formatted text into editor HTML, keeps it in a
 * signal and passes it to `MessageInput`, which reports changes back through `onUpdate`. The
 * examples then differ only in the props that override its defaults. Ada's chat is used for all of
 * them, so the people fixtures belong to this section too.
 */
import { formattedTextToEditorHtml } from '../../../../src/components/common/formattedText/editorHtml';
import MessageInput from '../../../../src/components/composer/MessageInput';
import TextFormatter from '../../../../src/components/composer/TextFormatter';
import Vexel, { makeSignal, useSignalRef } from '../../../../src/framework';
import { serverNowSeconds } from '../../../../src/shared/serverTime';
import type { AppFormattedText, AppMessageEntity } from '../../../../src/shared/types';
import { people } from '../people';
import type { KitSection } from '../section';

/**
 * Only the getter is kept, so the value cannot change. Its `typed` part ends in an ordinary space,
 * while the example that uses it has a non-breaking one, as editors often produce.
 */
const [getHelp] = makeSignal({ typed: '@gif ', text: 'Search for animations' });

const ignore = () => undefined;
/**
 * Shared by all fields on the page, so that no two get the same element id.
 */
let inputCount = 0;

/**
 * Everything that `MessageInput` takes may be overridden; `text` is added for `Field` alone and is
 * not passed on.
 */
type FieldProps = Partial<Parameters<typeof MessageInput>[0]> & { text?: AppFormattedText };

/**
 * `props` is spread last, so an example can replace any default, for instance `canSendPlainText`.
 * Focus is turned off because many fields share the page and would otherwise compete for it.
 */
const Field = ({ text, ...props }: FieldProps) => {
  // The counter rises each time the component function runs, so numbers may be skipped but are not
  // given twice.
  const [getId] = useSignalRef(`input-${inputCount++}`);
  // Without a `text` the converter receives undefined, as in the empty example. Later changes come
  // only from typing, through `onUpdate`, or from sending, which empties the field.
  const [getHtml, setHtml] = useSignalRef(formattedTextToEditorHtml(text));
  return (
    <div className="column" style="display: flex; border: 1px solid var(--color-borders); border-radius: 1rem">
      <MessageInput
        id={`${getId()}-wrapper`}
        editableInputId={getId()}
        chatId={people.ada.id}
        threadId={-1}
        customEmojiPrefix={getId()}
        getHtml={getHtml}
        placeholder="Message"
        isReady
        isActive
        canSendPlainText
        canAutoFocus={false}
        noFocusInterception
        onUpdate={setHtml}
        onSend={() => setHtml('')}
        {...props}
      />
    </div>
  );
};

/**
 * Finds each part by its first occurrence, so it must be in the text letter for letter or the
 * offset becomes -1. In `formatted`, the link gets offset 54 and length 4, with the line break
 * before it counted as one character.
 */
function mark(text: string, ...marks: [part: string, entity: Omit<AppMessageEntity, 'offset' | 'length'>][]) {
  const entities = marks.map(
    ([part, entity]) => ({ ...entity, offset: text.indexOf(part), length: part.length }) as AppMessageEntity,
  );
  return { text, entities };
}

/**
 * The mention points to user 2, who is Ada in the fixtures, and the first emoji to the registered
 * id 500. The fox has no entity, so a custom and an ordinary emoji stand side by side.
 */
const formatted = mark(
  'Bold, italic, underlined, crossed out and monospace\nA link, @Ada and a secret 🙂 🦊\nTo err is human.',
  ['Bold', { type: 'MessageEntityBold' }],
  ['italic', { type: 'MessageEntityItalic' }],
  ['underlined', { type: 'MessageEntityUnderline' }],
  ['crossed out', { type: 'MessageEntityStrike' }],
  ['monospace', { type: 'MessageEntityCode' }],
  ['link', { type: 'MessageEntityTextUrl', url: 'https://example.org' } as AppMessageEntity],
  ['@Ada', { type: 'MessageEntityMentionName', userId: '2' } as AppMessageEntity],
  ['a secret', { type: 'MessageEntitySpoiler' }],
  ['🙂', { type: 'MessageEntityCustomEmoji', documentId: '500' } as AppMessageEntity],
  ['To err is human.', { type: 'MessageEntityBlockquote' }],
);

/**
 * Forty numbered lines exceed the height that the field may grow to, and the numbers show which
 * part is visible after scrolling.
 */
const long = { text: Array.from({ length: 40 }, (_, index) => `Line ${index + 1} of a long letter`).join('\n') };

/**
 * The time for the waiting placeholder is taken when its example is rendered and lies 75 seconds
 * ahead by the server's clock. The formatter gets a fixed anchor 160 from the left, inside a box
 * that is itself fixed to the window, so it needs no real selection.
 */
export default {
  title: 'Message input',
  examples: {
    Empty: () => <Field />,
    'With formats, emoji and several lines': () => <Field text={formatted} />,
    'From right to left': () => <Field text={{ text: 'مرحبا، كيف حالك؟ 😀\nبخير، شكرا' }} />,
    'A very long word': () => <Field text={{ text: 'Donaudampfschifffahrtsgesellschaftskapitänsmütze'.repeat(3) }} />,
    'Higher than it may become': () => <Field text={long} isStoryInput />,
    'A caption that is almost too long': () => (
      <Field text={{ text: 'The garden in May' }} captionLimit={12} isAttachmentModalInput />
    ),
    'Nothing may be written': () => <Field placeholder="Text not allowed" canSendPlainText={false} />,
    'For a while': () => (
      <Field timedPlaceholderLangKey="SlowModeWait" timedPlaceholderDate={serverNowSeconds() + 75} />
    ),
    'What a bot says about itself': () => <Field getForcedPlaceholder={getHelp} text={{ text: '@gif\u00A0' }} />,
  },
  overlays: {
    'Text formatter': () => (
      <div style="position: fixed; top: 6rem; left: 0">
        <TextFormatter
          isOpen
          anchorPosition={{ x: 160, y: 0 }}
          setSelectedRange={ignore}
          findRange={ignore}
          onOpen={ignore}
          onClose={ignore}
        />
      </div>
    ),
  },
} satisfies KitSection;
