import { addActionHandler } from '../../global';
import { patch } from '../../global/reducers/patch';
import type { GlobalState } from '../../global/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** How the user sent files the last time, and so most likely wants to the next time. */
    updateAttachmentSettings: Partial<GlobalState['attachmentSettings']>;
  }
}

addActionHandler('updateAttachmentSettings', (global, _actions, { shouldCompress, shouldSendGrouped }) => {
  const { attachmentSettings: stored } = global;
  return patch(global, {
    attachmentSettings: {
      shouldCompress: shouldCompress ?? stored.shouldCompress,
      shouldSendGrouped: shouldSendGrouped ?? stored.shouldSendGrouped,
    },
  });
});
