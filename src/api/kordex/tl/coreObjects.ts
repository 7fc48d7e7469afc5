import { InvalidDataError, TypeNotFoundError } from '../errors';
import type { Api } from './api.generated';
import { tlobjects } from './classes';
import { inflateGzip } from './gzip';
import { BinaryReader, ReadingLimits } from './reader';

const RPC_ERROR_ID = 0x2144ca19;
const MESSAGE_HEADER_SIZE = 16;

/** Messages that can't be read need the most memory, since their errors hold a stack trace. */
const MESSAGE_MEMORY = 1000;

/** A message of a container, or the only message of a packet. */
export class TLMessage {
  constructor(
    readonly msgId: bigint,
    readonly seqNo: number,
    readonly obj: unknown,
  ) {}
}

export class GZIPPacked {
  static readonly CONSTRUCTOR_ID = 0x3072cfa1;
  static readonly classType = 'constructor';
  readonly CONSTRUCTOR_ID = GZIPPacked.CONSTRUCTOR_ID;
  readonly classType = 'constructor';

  constructor(
    readonly data: Uint8Array<ArrayBuffer>,
    private readonly limits = new ReadingLimits(),
  ) {}

  static fromReader(reader: BinaryReader): GZIPPacked {
    return new GZIPPacked(inflateGzip(reader.tgReadBytes(), reader.limits), reader.limits);
  }

  /** Does not compress, since outgoing messages are sent as they are. */
  static gzipIfSmaller(_isContentRelated: boolean, data: Uint8Array): Uint8Array {
    return data;
  }

  static ungzip(bytes: Uint8Array): Uint8Array<ArrayBuffer> {
    return inflateGzip(bytes, new ReadingLimits());
  }

  /** Reads the packed object. Its memory counts towards the limits of the packet, even if it was packed twice. */
  readObject(): unknown {
    return new BinaryReader(this.data, this.limits).tgReadObject();
  }
}

export class MessageContainer {
  static readonly CONSTRUCTOR_ID = 0x73f1f8dc;
  static readonly classType = 'constructor';
  static readonly MAXIMUM_SIZE = 1_044_448;
  static readonly MAXIMUM_LENGTH = 100;
  readonly CONSTRUCTOR_ID = MessageContainer.CONSTRUCTOR_ID;
  readonly classType = 'constructor';

  constructor(
    readonly messages: TLMessage[],
    /** Messages that could not be read, with their errors. They don't keep the others from being read. */
    readonly unreadable: { msgId: bigint; error: Error }[] = [],
  ) {}

  static fromReader(reader: BinaryReader): MessageContainer {
    const messages: TLMessage[] = [];
    const unreadable: { msgId: bigint; error: Error }[] = [];
    const count = Math.max(0, reader.readInt());
    if (count * MESSAGE_HEADER_SIZE > reader.stream.length - reader.tellPosition()) {
      throw new InvalidDataError(`A container of ${count} messages does not fit into its packet`);
    }
    reader.limits.claim(count * MESSAGE_MEMORY);
    for (let i = 0; i < count; i++) {
      const msgId = reader.readLong();
      const seqNo = reader.readInt();
      const length = reader.readInt();
      if (length < 0) throw new InvalidDataError(`A message of ${length} bytes`);
      const body = reader.read(length);
      try {
        messages.push(new TLMessage(msgId, seqNo, new BinaryReader(body, reader.limits).tgReadObject()));
      } catch (error) {
        if (!(error instanceof TypeNotFoundError || error instanceof InvalidDataError)) throw error;
        unreadable.push({ msgId, error });
      }
    }
    return new MessageContainer(messages, unreadable);
  }
}

export class RPCResult {
  static readonly CONSTRUCTOR_ID = 0xf35c6d01;
  static readonly classType = 'constructor';
  readonly CONSTRUCTOR_ID = RPCResult.CONSTRUCTOR_ID;
  readonly classType = 'constructor';

  constructor(
    readonly reqMsgId: bigint,
    readonly body?: Uint8Array,
    readonly error?: Api.RpcError,
    private readonly limits?: ReadingLimits,
  ) {}

  /** Leaves the result unread, since only the request knows its type. */
  static fromReader(reader: BinaryReader): RPCResult {
    const reqMsgId = reader.readLong();
    const constructorId = reader.readInt(false);
    if (constructorId === RPC_ERROR_ID) {
      const error = tlobjects.get(RPC_ERROR_ID)!.fromReader(reader) as Api.RpcError;
      return new RPCResult(reqMsgId, undefined, error);
    }
    reader.seek(-4);
    return new RPCResult(reqMsgId, reader.read(), undefined, reader.limits);
  }

  /**
   * Returns a reader for the result, within the limits of the packet. It is unpacked only here, so that an error
   * reaches the request and doesn't stop the packet.
   */
  openBody(): BinaryReader {
    const reader = new BinaryReader(this.body!, this.limits);
    if (reader.readInt(false) === GZIPPacked.CONSTRUCTOR_ID) {
      return new BinaryReader(GZIPPacked.fromReader(reader).data, this.limits);
    }
    reader.seek(-4);
    return reader;
  }
}

/** The objects that contain other objects, by their constructor ids. */
export const coreObjects = new Map<
  number,
  { fromReader(reader: BinaryReader): GZIPPacked | MessageContainer | RPCResult }
>([GZIPPacked, MessageContainer, RPCResult].map((core) => [core.CONSTRUCTOR_ID, core]));
