/*
 * Plays a round video in a browser and checks what happens at its end. The video is recorded on
 * the spot and reaches the component through a blob URL in the message. The sound is followed
 * through aria-pressed, and the state of the player is read from the video element itself.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeListContext } from '../../../../../../test/listContext';
import { makeChat, makeGlobal, makeMessage } from '../../../../../../test/makers';
import { renderInPage } from '../../../../../../test/page';
import Vexel from '../../../../../framework';
import { setGlobal } from '../../../../../global';
import '../../../../../actions/messages';
import RoundVideo from './RoundVideo';

/** Records one second of a changing canvas. */
async function recordVideo() {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d')!;
  const recorder = new MediaRecorder(canvas.captureStream(10), { mimeType: 'video/webm' });
  // The handler is set before the recording starts. As start gets no time slice, the data comes in
  // one piece after stop, so the first event holds the whole video.
  const recorded = new Promise<Blob>((resolve) => {
    recorder.ondataavailable = ({ data }) => resolve(data);
  });
  recorder.start();
  for (let frame = 0; frame < 10; frame++) {
    // The hue goes from 0 to 324 degrees in steps of 36, so each frame differs from the one before
    // and the stream has something new to record.
    context.fillStyle = `hsl(${frame * 36} 100% 50%)`;
    context.fillRect(0, 0, canvas.width, canvas.height);
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  recorder.stop();
  return URL.createObjectURL(await recorded);
}

test('after its end, a video played with sound repeats without sound', async () => {
  const video = { id: '1', mimeType: 'video/webm', duration: 1, fileName: '', size: 1, isRound: true };
  const message = makeMessage({ content: { video: { ...video, blobUrl: await recordVideo() } } });
  setGlobal(makeGlobal({ chats: [makeChat()] }));
  const place = renderInPage(
    <RoundVideo
      message={message}
      list={makeListContext({
        // Reports the video as visible as soon as it is observed, so that playing doesn't depend
        // on the layout of the page. Nothing is really observed, so there is nothing to stop
        // either.
        observeIntersectionForPlaying: (_target, callback) => {
          callback?.({ isIntersecting: true } as IntersectionObserverEntry, []);
          return () => {};
        },
      })}
      isForwarded={false}
      isProtected={false}
      isInSelectMode={false}
      isSelected={false}
      hasCustomAppendix={false}
    />,
  );
  const element = place.querySelector('.RoundVideo')!;
  // On a busy machine, the video may be over before the click returns. So all changes are recorded.
  const heard: (string | null)[] = [];
  new MutationObserver(() => heard.push(element.ariaPressed)).observe(element, { attributeFilter: ['aria-pressed'] });
  await userEvent.click(element);
  await expect.poll(() => heard).toEqual(['true', 'false']);
  const player = element.querySelector('video')!;
  // The attribute and the player needn't change at the same moment, so the state of the player is
  // awaited too.
  await vi.waitFor(() => expect([player.paused, player.muted, player.loop]).toEqual([false, true, true]));
});
