import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { updateStoryViewer } from './updateStoryViewer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    toggleStealthModal: { isOpen: boolean; tabId?: number };
    /** Hides the user's latest views and those to come. The server says when it is on. */
    activateStealthMode: undefined;
  }
}

addActionHandler('toggleStealthModal', (global, _actions, { isOpen, tabId }) =>
  updateStoryViewer(global, { isStealthModalOpen: isOpen }, tabId),
);

let isActivating = false;

addActionHandler('activateStealthMode', async () => {
  // The second press of a double click would be refused, and look as if it had failed.
  if (isActivating) return;
  isActivating = true;
  await callApi('activateStealthMode', { isForPast: true, isForFuture: true });
  isActivating = false;
});
