import { addAuthMethods } from './auth';
import { addDialogMethods } from './dialogs';
import { addHelpMethods } from './help';
import { addHistoryMethods } from './history';
import { addPasswordMethods } from './password';
import type { On } from './registry';
import { addSendingMethods } from './sending';
import { addUpdateMethods } from './updates';

export const families: ((on: On) => void)[] = [
  addAuthMethods,
  addDialogMethods,
  addHelpMethods,
  addHistoryMethods,
  addPasswordMethods,
  addSendingMethods,
  addUpdateMethods,
];
