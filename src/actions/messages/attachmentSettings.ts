import { addActionHandler } from '../../global';
import { patch } from '../../global/reducers/patch';
import type { GlobalState } from '../../global/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Keeps the last options for sending files as the defaults for the next time. */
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
