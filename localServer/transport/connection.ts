import type { DataCentre } from '../protocol/dataCentre';
import type { Link } from '../protocol/session';
import { createPacketStream } from './obfuscation';

/** The client's end of an open connection: a WebSocket, or an object of a test. */
export type Wire = {
  send(bytes: Uint8Array): void;
  close(): void;
};

/** Events that the owner of a `Wire` has to report. */
export type WireEvents = {
  receive(bytes: Uint8Array): void;
  closed(): void;
};

export type Connection = WireEvents & {
  readonly dcId: number;
  /** Keeps the connection open, but lets nothing more through in either direction. */
  freeze(): void;
  cut(): void;
};

export function acceptConnection(dc: DataCentre, wire: Wire, onClosed: (connection: Connection) => void): Connection {
  let isFrozen = false;
  const stream = createPacketStream((packet) => dc.receive(packet, link));
  const link: Link = {
    send(packet) {
      if (!isFrozen) wire.send(stream.encode(packet));
    },
  };
  const connection: Connection = {
    dcId: dc.id,
    receive(bytes) {
      if (!isFrozen && !stream.receive(bytes)) wire.close();
    },
    closed() {
      dc.linkClosed(link);
      onClosed(connection);
    },
    freeze() {
      isFrozen = true;
    },
    cut: () => wire.close(),
  };
  return connection;
}
