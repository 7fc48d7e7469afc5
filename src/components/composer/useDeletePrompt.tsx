import { Bundles } from '../../app/bundles';
import { lateComponent } from '../../app/lateComponent';
import Vexel, { useBooleanState, usePreviousWhileEmpty, type VexelNode } from '../../framework';
import type { AppMessage } from '../../shared/types';

const DeleteMessageModal = lateComponent(Bundles.Extra, 'DeleteMessageModal');

/**
 * Asks whether to delete a message after its whole text has been removed. Returns the function that opens the dialog,
 * and the dialog itself.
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
