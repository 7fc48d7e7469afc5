/*
 * Feeds seeded random input to the code that reads data from other people: packets, links, pasted
 * HTML, stickers, video indexes and code. Each entry of `PARSERS` makes an input from a seed,
 * reads it and checks the result, and `tryInput` runs these steps in that order. An error from
 * reading or checking fails the test with its seed, unless the entry's `isDeclared` accepts it. By
 * default each parser gets a fixed number of seeds. When a duration is set, seeds continue until
 * the time is up, and slow calls fail too.
 */
import { gzipSync } from 'fflate';
import { expect, test, vi } from 'vitest';
import videoUrl from '../../localServer/seed/media/animation.mp4?url';
import { Api, BinaryReader, errors, type TlObject } from '../../src/api/kordex';
import { isDeepLink, parseDeepLink } from '../../src/app/links/parseDeepLink';
import { cleanPastedHtml } from '../../src/components/composer/paste/cleanPastedHtml';
import { formattedTextFromHtml } from '../../src/text/formattedTextFromHtml';
import { ensureProtocol, getDecodedUrl, isHostEvident } from '../../src/text/links/urls';
import { type HighlightedCode, highlightCode, loadGrammar } from '../../src/workers/codeWorker/highlightCode';
import { parseAnimation } from '../../src/workers/mediaWorker/animationFile';
import { readVideoIndex } from '../../src/workers/mediaWorker/videoIndex';
import { makeColorAnimation } from '../animations';
import { makeProtocolChannel, makeProtocolDocument, makeProtocolPhoto } from '../protocolObjects';
import { SeededRandom } from '../simulation/simulatedTime';
import { damageBytes, damageValues, joinPieces } from './damage';

type VideoIndex = ReturnType<typeof readVideoIndex>;

type Parser = {
  /** The number of inputs that a run can try in a second or two. */
  casesCount: number;
  /** Makes an input such as a stranger could send. */
  makeInput(random: SeededRandom): string | Uint8Array<ArrayBuffer>;
  /**
   * The `never` parameters let parsers of strings and of bytes share one type. In return,
   * `tryInput` has to cast, and nothing checks that `makeInput` fits `read`.
   */
  read(input: never): unknown;
  /** Fails if the result changes when it is written and read again. */
  check(value: never, input: never): void;
  /**
   * Tells whether an error is an accepted way to refuse input. Without this method, every error is
   * a failure.
   */
  isDeclared?(error: unknown): boolean;
  /** Whether this may take long, because nobody waits for it. */
  isUnhurried?: boolean;
};

/**
 * Applies only when `seconds` is set. The run with fixed counts doesn't judge time.
 */
const MAX_CALL_MS = 50;
// The benchmark `fuzz` sets these to try many more inputs.
const seconds = Number(import.meta.env.VITE_FUZZ_SECONDS ?? 0);
/**
 * Seeds count up from here, so setting this to the seed in a failure message tries that input
 * first.
 */
const firstSeed = Number(import.meta.env.VITE_FUZZ_SEED ?? 1);

const objects: TlObject[] = [
  makeProtocolChannel(),
  makeProtocolPhoto(),
  makeProtocolDocument({ attributes: [new Api.DocumentAttributeFilename({ fileName: 'a.pdf' })] }),
  new Api.Message({
    id: 1,
    peerId: new Api.PeerUser({ userId: 7n }),
    date: 1,
    message: 'text',
    entities: [new Api.MessageEntityBold({ offset: 0, length: 4 })],
    media: new Api.MessageMediaPhoto({ photo: makeProtocolPhoto() }),
  }),
];
const packets = objects.map((object) => object.getBytes());
/**
 * `damageBytes` can put these in the place of four other bytes, which makes a packet claim a
 * different type in the middle of its data.
 */
const constructorIds = [
  ...packets.map((packet) => packet.slice(0, 4)),
  ...['15c4b51c', 'b5757299', '379779bc'].map(toBytes),
];

const video = await fetch(videoUrl).then((response) => response.arrayBuffer());
/**
 * Takes the 1311 bytes from offset 40 up to, but not including, 1351.
 */
const videoIndex = new Uint8Array(video, 32 + 8, 1319 - 8).slice();
const EXTREME_NUMBERS = ['00000000', '00000001', '7fffffff', 'ffffffff'].map(toBytes);

/**
 * Pieces also act on their neighbours. For example, '%25' followed by '80' decodes to '%80', which
 * looks like another escape, so decoding once or twice gives different results.
 */
const LINK_PIECES = [
  ...[
    'https://',
    'http:',
    'vx://resolve?domain=',
    'tel:',
    'javascript:',
    '//',
    '/',
    '\\',
    '@',
    ':',
    '.',
    '?',
    '#',
    '%',
  ],
  ...[
    '%25',
    '%E2%80%AE',
    '%00',
    'xn--',
    'xn--e1afmkfd',
    'google',
    '.com',
    'evil.example',
    '\u0430',
    '\u2044',
    '\u202E',
  ],
  ...[' ', '\n', '\0', '\uD800', '[::1]', '127.1', '80', '99999', '&=', '=a', 'ß', 'İ', '。'],
];
/**
 * Escaped pieces show whether a level of escaping gets lost: '&amp;lt;script&gt;' is parsed into
 * the text '&lt;script>', which a second parsing would change again.
 */
const HTML_PIECES = [
  ...['<b>', '</b>', '<i>', '</i>', '<pre>', '</pre>', '<code>', '</code>', '<blockquote>', '</blockquote>', '<br>'],
  ...[
    '<div>',
    '</div>',
    '<p>',
    '</p>',
    '<table><tr><td>',
    '</table>',
    '<li>',
    '<svg onload=run()>',
    '<math>',
    '<style>',
  ],
  ...[
    '<script>run()</script>',
    '<img src=x onerror=run()>',
    '<a href="javascript:run()">',
    '<a href="https://a.b">',
    '</a>',
  ],
  ...['<img data-entity-type="MessageEntityCustomEmoji" data-document-id="1" alt="🙂">', '<!--', '-->', '<template>'],
  ...[
    'word',
    ' ',
    '\n',
    '&lt;',
    '&amp;lt;script&gt;',
    '"',
    '\u200B',
    '\u00A0',
    '🙂',
    '**',
    '`',
    '```',
    '[a](b.c)',
    '||',
  ],
];
const CODE_PIECES = [
  '$',
  '{',
  '}',
  '(',
  ')',
  '"',
  "'",
  '\\',
  '/*',
  '//',
  '<?',
  '<a ',
  '=',
  'class ',
  'if ',
  'a',
  '1',
  ' ',
  '\n',
  'я',
];
const LANGUAGES = ['java', '1c', 'ini', 'php', 'haskell', 'xml', 'js', 'yaml', 'tl', 'markdown'];
/**
 * Grammars are loaded before any test runs, so `highlightCode` can be called synchronously and
 * loading doesn't count towards its time. Languages for which no name comes back are left out.
 */
const grammarNames = (await Promise.all(LANGUAGES.map(loadGrammar))).filter((name) => name !== undefined);

const PARSERS: Record<string, Parser> = {
  'packets of the protocol': {
    casesCount: 10000,
    makeInput: (random) => damageBytes(random.pick(packets), random, constructorIds),
    read: (packet: Uint8Array) => new BinaryReader(packet).tgReadObject(),
    // The first writing is the reference, not the damaged input: once an object has been read and
    // written, another round must give the same bytes. Values without `getBytes` are only required
    // to be readable.
    check(value: Partial<TlObject>) {
      if (!value.getBytes) return;
      const written = value.getBytes();
      const again = new BinaryReader(written).tgReadObject() as TlObject;
      expect(String(again.getBytes())).toBe(String(written));
    },
    isDeclared: (error) => error instanceof errors.InvalidDataError || error instanceof errors.TypeNotFoundError,
  },
  links: {
    casesCount: 5000,
    makeInput: (random) => joinPieces(LINK_PIECES, random, 12),
    // The results of `isHostEvident` and `parseDeepLink` are dropped, because here they only have
    // to return without an error.
    read(link: string) {
      isHostEvident(link);
      if (isDeepLink(link)) parseDeepLink(link);
      return { address: ensureProtocol(link), decoded: getDecodedUrl(link) };
    },
    check({ address, decoded }: { address: string; decoded?: string }) {
      // Adding a protocol must be idempotent, or an address that passes through twice would
      // change.
      expect(ensureProtocol(address)).toBe(address);
      // The readable form must lead to the same host as the real address. Otherwise a reader would
      // see one site and open another. An address that `URL` can't parse throws here, which fails
      // too.
      if (decoded) expect(new URL(decoded).host).toBe(new URL(address).host);
    },
  },
  'pasted HTML': {
    casesCount: 1000,
    makeInput: (random) => joinPieces(HTML_PIECES, random, 30),
    read: cleanPastedHtml,
    // `pasted` is the output of `cleanPastedHtml`, not the raw input, whose scripts and styles may
    // rightly be gone.
    check(pasted: string) {
      // A document made by `DOMParser` runs no scripts, so leftovers can be searched for without
      // being triggered.
      const { body } = new DOMParser().parseFromString(pasted, 'text/html');
      expect(
        body.querySelector('script, style, svg, math, [onload], [onerror], [src], [href^="javascript" i]'),
      ).toBeNull();

      // Whitespace is ignored, since some of it comes from the layout that browsers copy as well.
      const readWords = (content: string) => formattedTextFromHtml(content, false, true).text.replace(/\s/g, '');
      // Cleaning what is already clean must not lose or add any words.
      expect(readWords(cleanPastedHtml(pasted))).toBe(readWords(pasted));
    },
  },
  'files of stickers': {
    casesCount: 400,
    makeInput(random) {
      // Each value has a chance of 2% to be replaced, so most of the structure usually stays
      // intact and the reader gets past its first checks.
      const text = JSON.stringify(damageValues(makeColorAnimation(10), random, 0.02));
      const file = new TextEncoder().encode(text);
      const packed = random.happens(0.5) ? (gzipSync(file) as Uint8Array<ArrayBuffer>) : file;
      // Damage comes after packing, so it can hit the compressed stream itself and not just the
      // JSON inside.
      return random.happens(0.3) ? damageBytes(packed, random) : packed;
    },
    read: parseAnimation,
    check(animation: object) {
      const written = JSON.stringify(animation);
      expect(JSON.stringify(parseAnimation(new TextEncoder().encode(written)))).toBe(written);
    },
    // Any error tells the page that there is no animation. But a `TypeError` or `RangeError` would be a fault of the
    // client.
    isDeclared: (error) => error instanceof Error && !(error instanceof TypeError || error instanceof RangeError),
  },
  'indexes of videos': {
    casesCount: 3000,
    makeInput: (random) => damageBytes(videoIndex, random, EXTREME_NUMBERS),
    // `damageBytes` returns an array that fills its own buffer, so the view covers exactly the
    // input. A subarray of a larger buffer would expose the bytes around it.
    read: (index: Uint8Array<ArrayBuffer>) => readVideoIndex(new DataView(index.buffer)),
    check({ frames }: VideoIndex, index: Uint8Array) {
      expect(frames.length).toBeLessThan(index.length / 4);
    },
    // The file ends too early, or has no video.
    isDeclared: (error) => error instanceof Error && !(error instanceof TypeError),
  },
  'code to colour': {
    casesCount: 1500,
    // Grammar and code travel in one string, so that a failure message shows both.
    makeInput: (random) => `${random.pick(grammarNames)} ${joinPieces(CODE_PIECES, random, 40)}`,
    read(input: string) {
      // The name ends at the first space, and the `s` flag lets the code contain line breaks. 'php
      // a b' gives the grammar 'php' and the code 'a b'.
      const [, grammarName, code] = /^(\S+) (.*)$/s.exec(input)!;
      return highlightCode(code, grammarName);
    },
    check(tree: HighlightedCode | undefined, input: string) {
      // Colouring may only wrap the code in elements. The joined text has to equal everything
      // after the first space.
      if (tree) expect(readText(tree)).toBe(input.slice(input.indexOf(' ') + 1));
    },
    isUnhurried: true,
  },
};

test.each(Object.entries(PARSERS))('%s from strangers are read completely or refused', (_name, parser) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const end = Date.now() + seconds * 1000;
  // With `firstSeed` 1 and a `casesCount` of 400, this tries seeds 1 to 400. When `seconds` is
  // set, only the clock ends the loop.
  for (let seed = firstSeed; seconds ? Date.now() < end : seed < firstSeed + parser.casesCount; seed++) {
    const duration = tryInput(parser, seed);
    if (!seconds || parser.isUnhurried || duration <= MAX_CALL_MS) continue;
    // Only the fastest of several attempts counts, since other programs can slow down the machine.
    const shortest = Math.min(...Array.from({ length: 5 }, () => tryInput(parser, seed)));
    if (shortest > MAX_CALL_MS) throw new Error(`Seed ${seed} takes ${Math.round(shortest)} ms`);
  }
});

/**
 * Tries one seed and returns how long `read` took, without the time for making the input. The same
 * seed has to give the same input, since slow seeds are tried again.
 */
function tryInput(parser: Parser, seed: number) {
  const input = parser.makeInput(new SeededRandom(seed));
  const start = performance.now();
  let duration = 0;
  try {
    const value = parser.read(input as never);
    duration = performance.now() - start;
    parser.check(value as never, input as never);
  } catch (error) {
    // Bytes appear in this message as an object from index to value, because that is how
    // `JSON.stringify` writes typed arrays.
    if (!parser.isDeclared?.(error)) throw new Error(`Seed ${seed}: ${JSON.stringify(input)}`, { cause: error });
  }
  // If `read` threw, `duration` is still 0, and the time until the refusal counts instead. Slow
  // refusals are therefore noticed as well.
  return duration || performance.now() - start;
}

/**
 * Joins the text of a tree in document order. Nodes other than text and elements add nothing.
 */
function readText({ children }: Pick<HighlightedCode, 'children'>): string {
  return children
    .map((node) => (node.type === 'text' ? node.value : node.type === 'element' ? readText(node) : ''))
    .join('');
}

/**
 * Turns pairs of hex digits into bytes in the order written: '7fffffff' becomes 127, 255, 255,
 * 255. An empty string has no match and would throw.
 */
function toBytes(hex: string) {
  return Uint8Array.from(hex.match(/../g)!, (pair) => Number.parseInt(pair, 16));
}
