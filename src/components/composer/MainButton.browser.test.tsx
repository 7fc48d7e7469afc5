/*
 * Mounts the button with a text signal that its own click handler empties, then dispatches presses
 * whose `detail` carries the click count. Emptying the text turns the button from sending to
 * recording between the two presses of a double click, and that is the moment under test.
 */
import { expect, test, vi } from 'vitest';
import { pageUpdated, renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel, { useSignalRef } from '../../framework';
import MainButton from './MainButton';
import type { Voice } from './voice/useVoiceRecording';

test('the second press of a double click on Send starts no recording', async () => {
  await setUpTexts(false);
  const send = vi.fn();
  const voice = { canRecord: true, isRecording: false, start: vi.fn() } as Partial<Voice> as Voice;
  const Host = () => {
    const [getHtml, setHtml] = useSignalRef('Hello');
    send.mockImplementation(() => setHtml(''));
    return (
      <MainButton
        getHtml={getHtml}
        voice={voice}
        isEditing={false}
        isScheduling={false}
        hasAttachments={false}
        isForwarding={false}
        canAttachMedia
        isChatWithSelf={false}
        canScheduleUntilOnline={false}
        onClick={send}
        onSend={() => {}}
      />
    );
  };
  const container = renderInPage(<Host />);
  async function press(detail: number) {
    container.querySelector('button')!.dispatchEvent(new MouseEvent('mousedown', { detail, bubbles: true }));
    await pageUpdated();
  }

  await press(1);
  await press(2);
  expect([send.mock.calls.length, vi.mocked(voice.start).mock.calls.length]).toEqual([1, 0]);
  // A new single press has `detail` 1, so it passes the guard and, with the text now empty, starts
  // the recording.
  await press(1);
  expect(voice.start).toHaveBeenCalledOnce();
});
