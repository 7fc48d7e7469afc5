/*
 * Builds a client, a network and a service on one clock, and returns them together so that a test
 * can steer each of them. Everything random derives from one seed.
 */
import { ParlevoxClient } from '../../src/api/kordex/client/client';
import { Logger } from '../../src/api/kordex/logger';
import { CallbackSession } from '../../src/api/kordex/session';
import type { SessionData } from '../../src/shared/types';
import { SimulatedNetwork } from './simulatedNetwork';
import { SimulatedService, simulatedProfile } from './simulatedService';
import { SeededRandom, SimulatedTime } from './simulatedTime';

type WorldOptions = { sessionData?: SessionData; clockErrorMs?: number; shouldAllowHttpTransport?: boolean };

/**
 * Connects the real client with the server's protocol code through a simulated network. The same seed always leads to
 * the same run.
 */
export function makeSimulatedWorld(seed = 1, options: WorldOptions = {}) {
  const { sessionData, clockErrorMs, shouldAllowHttpTransport } = options;
  // Set before a client is created, so that the client finds the data centres and public key of
  // the simulated service.
  Object.assign(globalThis, { __SERVER_PROFILE__: simulatedProfile });
  Logger.setLevel('error');

  const time = new SimulatedTime();
  const service = new SimulatedService(time, seed + 1);
  const network = new SimulatedNetwork(time, new SeededRandom(seed), service.dataCentresByPort);
  const reports: (SessionData | undefined)[] = [];
  // Continues the given session, or starts without one. With seed 1 and no reports so far, the
  // surroundings get seed 3; each report raises this by one.
  const makeClient = (record?: SessionData) =>
    new ParlevoxClient(new CallbackSession(record, (report) => reports.push(report)), 1, 'hash', {
      surroundings: network.makeSurroundings(seed + 2 + reports.length, clockErrorMs),
      shouldAllowHttpTransport,
    });
  return { time, service, network, reports, makeClient, client: makeClient(sessionData) };
}
