import type { SessionData } from '../../../shared/types';
import type { AuthKey } from '../keyExchange/authKey';
import { getDC } from '../utils';
import { InMemorySession } from './session';
import { readKeys, type SessionRecord, writeSessionData } from './sessionRecord';

type Report = (sessionData?: SessionData) => void;

/** Starts from a stored record and reports each change, so that the app can store it. */
export class CallbackSession extends InMemorySession {
  #record?: SessionRecord;

  readonly #report: Report;

  #keys = new Map<number, AuthKey>();

  constructor(sessionData: SessionRecord | undefined, report: Report) {
    super();
    this.#record = sessionData;
    this.#report = report;
  }

  /** Each `connect` calls this, but only the first call counts. A later one would undo a change of the data centre. */
  async load() {
    const record = this.#record;
    if (!record) return;
    const { id, ipAddress, port } = getDC(record.mainDcId);
    this.setDC(id, ipAddress, port, true);
    this.#keys = readKeys(record);
    this.#record = undefined;
  }

  override setDC(dcId: number, serverAddress: string, port: number, shouldSkipReport = false) {
    super.setDC(dcId, serverAddress, port);
    this.#keys.delete(this.dcId);
    if (!shouldSkipReport) this.#report(this.getSessionData());
  }

  getAuthKey(dcId = this.dcId) {
    return this.#keys.get(dcId);
  }

  setAuthKey(authKey: AuthKey | undefined, dcId = this.dcId) {
    if (authKey) this.#keys.set(dcId, authKey);
    else this.#keys.delete(dcId);
    this.#report(this.getSessionData());
  }

  getSessionData(): SessionData {
    return writeSessionData(this.dcId, this.#keys);
  }

  /** Forgets the keys and reports that there is nothing to store any more. */
  delete() {
    this.#keys.clear();
    this.#report();
  }
}
