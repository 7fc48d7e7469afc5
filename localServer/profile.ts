import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { PaymentServices, ServerProfile } from '../src/api/kordex/serverProfile';
import { createIdentityText, readIdentity, type ServerIdentity } from './protocol/serverIdentity';

/** The id and hash with which clients introduce themselves. The local server accepts no others. */
export const API_ID = 1001;
export const API_HASH = '5f1d7a3e9c2b48608e4d1b7f0a6c3e92';

export const DATA_CENTRE_IDS = [1, 2, 3, 4, 5];
const FIRST_PORT = 8441;
const HOST = '127.0.0.1';

/** It takes long to make a key, so all servers without a data folder share one in the same process. */
let passingIdentity: ServerIdentity | undefined;

/** Each data folder keeps its private key, so that clients that were built for it still work after a restart. */
export function loadIdentity(dataFolder?: string): ServerIdentity {
  if (!dataFolder) {
    passingIdentity ??= readIdentity(createIdentityText());
    return passingIdentity;
  }
  const path = join(dataFolder, 'server-key.pem');
  if (!existsSync(path)) {
    mkdirSync(dataFolder, { recursive: true });
    writeFileSync(path, createIdentityText(), { mode: 0o600 });
  }
  return readIdentity(readFileSync(path, 'utf8'));
}

export function usualPort(dcId: number): number {
  return FIRST_PORT + dcId - 1;
}

/** Every data centre also answers in place of the payment providers and their bank. */
export function paymentServicesAt(port: number): PaymentServices {
  const origin = `http://${HOST}:${port}`;
  return { stripe: origin, smartGlocal: origin, smartGlocalTest: origin, smartGlocalPage: `${origin}/smartglocal` };
}

export function profileOf(identity: ServerIdentity, portOf: (dcId: number) => number = usualPort): ServerProfile {
  return {
    apiId: API_ID,
    apiHash: API_HASH,
    publicKeys: [{ fingerprint: String(identity.fingerprint), n: identity.modulus, e: identity.exponent }],
    dataCentres: DATA_CENTRE_IDS.map((id) => ({ id, host: HOST, port: portOf(id) })),
    paymentServices: paymentServicesAt(portOf(DATA_CENTRE_IDS[0])),
  };
}

/** The profile for a client that is built for the local server. The server doesn't have to run yet. */
export function createLocalProfile({ dataFolder }: { dataFolder: string }): ServerProfile {
  return profileOf(loadIdentity(dataFolder));
}
