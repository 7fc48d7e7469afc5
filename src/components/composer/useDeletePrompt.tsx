import { Bundles } from '../../app/bundles';
import { lateComponent } from '../../app/lateComponent';
import Vexel, { useBooleanState, usePreviousWhileEmpty, type VexelNode } from '../../framework';
import type { AppMessage } from '../../shared/types';

const DeleteMessageModal = lateComponent(Bundles.Extra, 'DeleteMessageModal');

/**
 * Who takes all text out of a message may want to delete it. Gives the function that asks, and what has to be rendered
 * for it.
 */
export function useDeletePrompt(
  editedMessage: AppMessage | undefined,
  isScheduled: boolean,
): [ask: () => void, prompt: VexelNode] {
  const [isOpen, open, close] = useBooleanState();
  const message = usePreviousWhileEmpty(editedMessage, true);

  const prompt = message && (
    <DeleteMessageModal isOpen={isOpen} isSchedule={isScheduled} message={message} onClose={close} />
  );
  return [open, prompt];
}
