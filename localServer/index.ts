import { join } from 'node:path';
import type { ServerProfile } from '../src/api/kordex/serverProfile';
import { ServerClock } from './clock';
import { type Control, createControl } from './control/control';
import { listenForControl } from './control/controlPort';
import { FileStore } from './files/fileStore';
import { lockFolder } from './folderLock';
import { Messenger } from './messenger';
import { answerPaymentService, type WebRequest } from './payments/services';
import { API_HASH, API_ID, createLocalProfile, DATA_CENTRE_IDS, loadIdentity, profileOf, usualPort } from './profile';
import { DataCentre } from './protocol/dataCentre';
import { seedWorld, type WorldSize } from './seed';
import { realSurroundings, type ServerSurroundings } from './surroundings';
import { acceptConnection, type Connection, type Wire, type WireEvents } from './transport/connection';
import { isPortFree, listen } from './transport/listener';
import { answerAppPage } from './webApps/services';
import { createFileJournal, forgetfulJournal } from './world/journal';
import { World } from './world/world';

export type { Control } from './control/control';
export type { ServerSurroundings } from './surroundings';
export type { Wire, WireEvents } from './transport/connection';
export { createLocalProfile };

export type LocalServerOptions = {
  /** The folder for keys, sign-ins and messages. Without it, all data is lost when the process ends. */
  dataFolder?: string;
  /** The people and chats with which a new data folder begins. */
  world?: WorldSize;
  /**
   * The "usual" ports fit a client that was built for this data folder. With "free" ones, several servers can run side
   * by side. With "none", only connections that are handed to `accept` come in. By default, a server with a data
   * folder takes the usual ports if they are free.
   */
  ports?: 'usual' | 'free' | 'none';
  /** Opens a port by which tests in other processes can use the control. */
  hasControlPort?: boolean;
  surroundings?: Partial<ServerSurroundings>;
  log?(text: string): void;
  /** Learns of each answer before it leaves. */
  noteAnswer?(className: string, answer: Buffer): void;
};

export type LocalServer = {
  /** The port of the main data centre. */
  port: number;
  profile: ServerProfile;
  control: Control;
  controlPort?: number;
  /** Simulated networks hand whole packets to the data centres. */
  dataCentres: ReadonlyMap<number, DataCentre>;
  /** Connects a client in the same process without a socket. */
  accept(dcId: number, wire: Wire): WireEvents;
  /** Answers a request over HTTP from a client in the same process. */
  post(dcId: number, body: Uint8Array): Promise<Uint8Array>;
  stop(): Promise<void>;
};

const MAIN_DC = 2;

export async function startLocalServer(options: LocalServerOptions = {}): Promise<LocalServer> {
  const { dataFolder, log = console.log } = options;
  const ports = options.ports ?? (dataFolder && (await arePortsFree()) ? 'usual' : 'free');
  const unlock = dataFolder && lockFolder(dataFolder);
  const surroundings = { ...realSurroundings, ...options.surroundings };
  const clock = new ServerClock(surroundings);
  const world = new World(dataFolder ? createFileJournal(dataFolder) : forgetfulJournal, clock, surroundings);
  const files = new FileStore(dataFolder && join(dataFolder, 'files'), surroundings);
  world.load();

  const messenger = new Messenger({
    world,
    files,
    clock,
    surroundings,
    apiId: API_ID,
    apiHash: API_HASH,
    showCode: (phone, code) => log(`  Sign-in code for +${phone}: ${code}`),
    log,
    noteAnswer: options.noteAnswer,
  });
  seedWorld(messenger, options.world ?? 'small');
  messenger.start();
  messenger.noteDisconnect();

  const identity = loadIdentity(dataFolder);
  const connections = new Set<Connection>();
  const control = createControl(messenger, connections);
  for (const id of DATA_CENTRE_IDS) {
    messenger.dataCentres.set(
      id,
      new DataCentre({
        id,
        identity,
        clock,
        surroundings,
        keys: {
          get: (dcId, keyId) => world.keys.get(`${dcId}/${keyId}`),
          add: (key) => world.keys.set(`${key.dcId}/${key.id}`, key),
        },
        run: (caller, requestId, body) => messenger.run(caller, requestId, body),
      }),
    );
  }

  const accept = (dc: DataCentre, wire: Wire): WireEvents => {
    const connection = acceptConnection(dc, wire, (closed) => {
      connections.delete(closed);
      messenger.noteDisconnect();
    });
    connections.add(connection);
    return connection;
  };

  const answerPage = (request: WebRequest) =>
    answerPaymentService(messenger.payments, request) ?? answerAppPage(messenger.apps, request);
  const listeners = new Map<number, Awaited<ReturnType<typeof listen>>>();
  const controlListener = options.hasControlPort ? await listenForControl(control) : undefined;
  if (ports !== 'none') {
    for (const dc of messenger.dataCentres.values()) {
      const port = ports === 'usual' ? usualPort(dc.id) : 0;
      listeners.set(dc.id, await listen({ dc, port, accept, mayOpenSocket: () => control.allowsSockets, answerPage }));
    }
  }
  const portOf = (dcId: number) => listeners.get(dcId)?.port ?? usualPort(dcId);
  const profile = profileOf(identity, portOf);
  messenger.payments.origin = profile.paymentServices.stripe;
  messenger.apps.origin = profile.paymentServices.stripe;

  return {
    port: portOf(MAIN_DC),
    profile,
    control,
    controlPort: controlListener?.port,
    dataCentres: messenger.dataCentres,
    accept: (dcId, wire) => accept(messenger.dataCentres.get(dcId)!, wire),
    post: (dcId, body) => messenger.dataCentres.get(dcId)!.receivePost(body),
    async stop() {
      messenger.stop();
      await Promise.all(
        [...listeners.values(), ...(controlListener ? [controlListener] : [])].map((one) => one.close()),
      );
      world.save();
      if (unlock) unlock();
    },
  };
}

async function arePortsFree(): Promise<boolean> {
  const answers = await Promise.all(DATA_CENTRE_IDS.map((id) => isPortFree(usualPort(id))));
  return answers.every(Boolean);
}
