/*
 * Sends a request in the plain message format and reads the next packet as its answer.
 * EncryptionState serves here just to make message ids; nothing is encrypted with its new AuthKey.
 */
import type { Connection } from '../connection/connection';
import { InvalidBufferError } from '../errors';
import type { Logger } from '../logger';
import { EncryptionState } from '../messages/messageState';
import { realSurroundings, type Surroundings } from '../surroundings';
import { BinaryReader, BinaryWriter, type TlObject } from '../tl';
import { AuthKey } from './authKey';

/** Sends the unencrypted messages by which a key is made. */
export class PlainSender {
  readonly #connection: Pick<Connection, 'send' | 'recv'>;

  readonly #state: EncryptionState;

  constructor(
    connection: Pick<Connection, 'send' | 'recv'>,
    logger: Logger,
    surroundings: Surroundings = realSurroundings,
  ) {
    this.#connection = connection;
    this.#state = new EncryptionState(new AuthKey(), logger, surroundings);
  }

  /**
   * Calls must not overlap, because whatever the connection delivers next is taken as the answer
   * to this request.
   */
  async send(request: TlObject): Promise<unknown> {
    const body = request.getBytes();
    const writer = new BinaryWriter();
    // A key id of zero marks a message without encryption. Key id, message id and length make 20
    // bytes before the body.
    writer.writeLong(0n);
    writer.writeLong(this.#state._getNewMsgId());
    writer.writeInt(body.length);
    writer.write(body);
    await this.#connection.send(writer.getValue());

    const answer = await this.#connection.recv();
    if (answer.length < 8) throw new InvalidBufferError(answer);
    const reader = new BinaryReader(answer);
    if (reader.readLong() !== 0n) throw new Error('Bad authKeyId');
    if (reader.readLong() === 0n) throw new Error('Bad msgId');
    if (reader.readInt() <= 0) throw new Error('Bad length');
    return reader.tgReadObject();
  }
}
