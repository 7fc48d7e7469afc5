import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { updateStoryViewer } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    toggleStealthModal: { isOpen: boolean; tabId?: number };
    /** Hides the user's recent and future views from the authors of stories. An update from the server confirms it. */
    activateStealthMode: { tabId?: number } | undefined;
  }
}

addActionHandler('toggleStealthModal', (global, _actions, { isOpen, tabId }) =>
  updateStoryViewer(global, { isStealthModalOpen: isOpen }, tabId),
);

addActionHandler('activateStealthMode', async (global, _actions, payload) => {
  const { tabId } = payload ?? {};
  // The second request of a double click would be rejected, which would look like a failure.
  if (selectTabRecord(global, tabId)?.storyViewer.isStealthModeComing) return;
  setGlobal(updateStoryViewer(global, { isStealthModeComing: true }, tabId));
  await callApi('activateStealthMode', { isForPast: true, isForFuture: true });
  setGlobal(updateStoryViewer(getGlobal(), { isStealthModeComing: undefined }, tabId));
});
