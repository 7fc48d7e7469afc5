import { initGlobalCache } from '../../global/cache';
import { encryptSession } from './passcode';
import { hasStoredSession } from './sessionStorage';

// Its handlers come before those of the actions, which count on what it has stored or removed.
initGlobalCache({ hasStoredSession, encryptSession });
