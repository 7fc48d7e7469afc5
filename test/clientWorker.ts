import { Api, CallbackSession, ParlevoxClient, type ServerProfile, setMaxBufferSize } from '../src/api/kordex';
import { installWorkerInterface } from '../src/workers/workerInterface';

type Account = { phone?: string; password?: string; isHttpAllowed?: boolean };

let client: ParlevoxClient;

const peer = new Api.InputPeerSelf();

/** Runs the protocol library as in the client: in a worker, with real sockets and files. */
const methods = {
  /** Without a phone number, the sign-in waits until somebody scans its QR code. */
  async signIn(
    { apiId, apiHash, ...rest }: ServerProfile,
    { phone, password, isHttpAllowed }: Account,
    showCode: () => void,
  ) {
    Object.assign(globalThis, { __SERVER_PROFILE__: { apiId, apiHash, ...rest } });
    client = new ParlevoxClient(new CallbackSession(undefined, () => undefined), apiId, apiHash, {
      baseLogger: 'error',
      shouldAllowHttpTransport: isHttpAllowed,
    });
    await client.start({
      initialMethod: phone ? 'phoneNumber' : 'qrCode',
      phoneNumber: async () => phone!,
      phoneCode: async () => phone!.slice(-5),
      password: async () => password!,
      firstAndLastNames: () => Promise.reject(new Error('Nobody shall sign up.')),
      qrCode: async () => showCode(),
      onError(error) {
        throw error;
      },
    });
    const { firstName } = (await client.getMe()) as Api.User;
    return { firstName, dcId: client.mainDcId };
  },

  async write(message: string) {
    const randomId = BigInt(Math.floor(Math.random() * Number.MAX_SAFE_INTEGER));
    await client.invoke(new Api.messages.SendMessage({ peer, message, randomId }));
  },

  async readLast(limit: number) {
    const { messages } = (await client.invoke(new Api.messages.GetHistory({ peer, limit }))) as Api.messages.Messages;
    return messages.map((message) => (message as Api.Message).message);
  },

  /** Returns the text of the next message that the user gets. */
  waitForText() {
    return new Promise<string>((resolve) => {
      client.addEventHandler<Api.UpdateNewMessage>(({ message }) => resolve((message as Api.Message).message), {
        build: (update) =>
          update instanceof Api.Updates ? update.updates.find((one) => one instanceof Api.UpdateNewMessage) : undefined,
      });
    });
  },

  /** Downloads the file of the last message. If it is larger than `maxBufferSize`, it goes through the disk. */
  async downloadLast(maxBufferSize: number) {
    setMaxBufferSize(maxBufferSize);
    const history = await client.invoke(new Api.messages.GetHistory({ peer, limit: 1 }));
    return client.downloadMedia((history as Api.messages.Messages).messages[0]);
  },
};

export type ClientWorkerMethods = typeof methods;

installWorkerInterface(methods);
