/*
 * Checks the order of announcing and reading when two stickers load together. The mocks replace
 * the drawing library and the announcements, and both write to the shared `log`, so that each read
 * is stored with the file announced at that moment.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { stickerMethods } from './stickerMethods';

/**
 * Mock factories run before the imports, so what they use has to be hoisted too.
 */
const log = vi.hoisted(() => ({ announced: '', drawn: [] as { file: string; announced: string }[] }));

vi.mock('./filesInWork', () => ({
  announceWork: (file: string) => {
    log.announced = file;
  },
  assertNotRefused: async () => {},
  // The content serves as its own fingerprint, so announcements can be compared with files
  // directly.
  fingerprintOf: (file: Uint8Array) => new TextDecoder().decode(file),
}));

/** Like the drawing library, this reads the animation a moment after it was created. */
vi.mock('@lottiefiles/dotlottie-web', () => ({
  DotLottie: class extends EventTarget {
    static setWasmUrl() {}

    static async preload() {}

    readonly totalFrames = 1;

    constructor({ data }: { data: string }) {
      super();
      void Promise.resolve().then(() => {
        // Listeners run synchronously, so an announcement made on `ready` is already in the log
        // when the next line reads it.
        this.dispatchEvent(new Event('ready'));
        log.drawn.push({ file: data, announced: log.announced });
        setTimeout(() => this.dispatchEvent(new Event('load')));
      });
    }
  },
}));

vi.stubGlobal('ImageData', class {});
afterAll(() => void vi.unstubAllGlobals());

test('each of several files that load together is announced right before it could block the worker', async () => {
  const files = ['{"nm":"endless"}', '{"nm":"harmless"}'];
  await Promise.all(
    files.map((file) => stickerMethods['rlottie:init'](file, `data:,${file}`, 20, false, undefined, () => {})),
  );
  expect(log.drawn).toEqual(files.map((file) => ({ file, announced: file })));
});
