/*
 * Checks in a real browser that custom emoji are painted on a canvas exactly where their images
 * stand in the text. The media functions are mocked to deliver a generated animation, and the test
 * then reads the opacity of canvas pixels at the position of each image. It goes through three
 * stages in order: loading, text inserted in front, and text replaced. Painting happens some time
 * after each change, hence the repeated checks with `vi.waitFor`.
 */
import '../../../styles/index.scss';
import { expect, test, vi } from 'vitest';
import { answerCalls } from '../../../../test/actions';
import { makeColorAnimation, readColor } from '../../../../test/animations';
import { makeCustomEmoji, makeGlobal } from '../../../../test/makers';
import { MESSAGE_INPUT_PROPS } from '../../../../test/messageInput';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { fetchMedia, getMediaFromMemory } from '../../../app/media';
import Vexel, { makeSignal } from '../../../framework';
import { setGlobal } from '../../../global';
import '../../../actions/stickers/customEmojis';
import { EDITABLE_INPUT_ID } from '../../../shared/constants';
import type { AppMessageEntity } from '../../../shared/types';
import { formattedTextToEditorHtml } from '../../common/formattedText/editorHtml';
import MessageInput from '../MessageInput';

// Vitest hoists this call above the imports, so the input already gets the mocked functions.
vi.mock('../../../app/media', () => ({ fetchMedia: vi.fn(), getMediaFromMemory: vi.fn() }));

test('animated emoji appear when they have loaded, move with the text and disappear with it', async () => {
  const animationUrl = URL.createObjectURL(new Blob([JSON.stringify(makeColorAnimation(200))]));
  // Memory has nothing until the first fetch, so the emoji start out as not yet loaded.
  vi.mocked(fetchMedia).mockImplementation(async () => {
    vi.mocked(getMediaFromMemory).mockReturnValue(animationUrl);
    return animationUrl;
  });
  setGlobal(makeGlobal());
  answerCalls({ fetchCustomEmoji: async () => [makeCustomEmoji({ isLottie: true })] });

  // Offsets count UTF-16 units, of which this emoji takes two. In "🙂 and 🙂" they are 0 and 7.
  const makeHtml = (text: string) => {
    const entities = Array.from(text.matchAll(/🙂/gu), ({ index: offset }): AppMessageEntity => {
      return { type: 'MessageEntityCustomEmoji', offset, length: 2, documentId: '1' };
    });
    return formattedTextToEditorHtml({ text, entities });
  };
  const [getHtml, setHtml] = makeSignal(makeHtml('🙂 and 🙂'));
  const container = renderInPage(
    <div style="width: 300px">
      <MessageInput {...MESSAGE_INPUT_PROPS} getHtml={getHtml} onUpdate={setHtml} onSend={vi.fn()} />
    </div>,
  );
  await pageUpdated();

  const input = document.getElementById(EDITABLE_INPUT_ID)!;
  const canvas = container.querySelector('canvas')!;
  // Layout positions are in CSS pixels, but the canvas is read in device pixels. Index 3 is the
  // alpha value, from 0 for transparent to 255 for opaque.
  const readOpacity = (x: number, y: number) =>
    readColor(canvas, Math.round(x * window.devicePixelRatio), Math.round(y * window.devicePixelRatio))[3];
  // Measures 8 px inside each image, away from its edge.
  const readOpacities = () =>
    Array.from(input.querySelectorAll('img'), ({ offsetLeft, offsetTop }) =>
      readOpacity(offsetLeft + 8, offsetTop + 8),
    );

  await vi.waitFor(() => expect(readOpacities()).toEqual([255, 255]));
  const { offsetLeft: oldLeft, offsetTop: oldTop } = input.querySelector('img')!;

  // Changing the DOM from code fires no input event, so the test dispatches one itself.
  input.prepend('Look at this: ');
  input.dispatchEvent(new InputEvent('input', { bubbles: true }));
  // The old place has to be cleared as well, or a copy left behind would go unnoticed.
  await vi.waitFor(() => {
    expect(readOpacity(oldLeft + 8, oldTop + 8)).toBe(0);
    expect(readOpacities()).toEqual([255, 255]);
  });

  // The position is taken before the text is replaced, because the images no longer exist
  // afterwards.
  const [{ offsetLeft, offsetTop }] = input.querySelectorAll('img');
  setHtml('Nothing');
  await vi.waitFor(() => expect(readOpacity(offsetLeft + 8, offsetTop + 8)).toBe(0));
});
