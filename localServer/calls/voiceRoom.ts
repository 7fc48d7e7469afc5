import type { PeerConnection, Track } from 'node-datachannel';
import type { ServerSurroundings } from '../surroundings';
import { type ClientParams, describeAnswer, makeOffer } from './description';
import { loadPeerConnections } from './lazyPackages';
import type { Speaker } from './speaker';

/** A client that has sent nothing for this long is gone, for example because its page was closed. */
const SILENCE_MS = 15_000;
/** How long a client may take to connect before its first packet. Busy machines need much of that time. */
const CONNECTING_MS = 60_000;
const CHECK_MS = 5000;
const KEY_FRAME_MS = 1000;

type Member = {
  connection: PeerConnection;
  tracks: Track[];
  /** A shared screen has a connection of its own, by which the client receives nothing. */
  isScreen: boolean;
  joinedAt: number;
  lastPacketAt?: number;
  stop(): void;
};

let openRooms = 0;

/** Passes every packet that a participant of a voice chat sends on to all others. */
export class VoiceRoom {
  private members = new Map<string, Member>();

  constructor(
    private surroundings: ServerSurroundings,
    /** Recordings that speak in the room without a client. */
    private speakers: readonly Speaker[],
    private onSilence: (name: string) => void,
  ) {}

  /** Connects a client, and returns what it has to know about the server's end of the connection. */
  async join(name: string, params: ClientParams): Promise<string> {
    const { PeerConnection } = loadPeerConnections();
    this.leave(name);
    const connection = new PeerConnection(name, {
      iceServers: [],
      bindAddress: '127.0.0.1',
      forceMediaTransport: true,
    });
    const isScreen = params.ssrc === undefined;
    const keyFrameRequest = makeKeyFrameRequest(params['ssrc-groups'][0].sources[0]);
    // Without a new key frame, people who join later would see no picture.
    const timer = setInterval(() => {
      const video = member.tracks.at(-1);
      if (video?.isOpen()) video.sendMessageBinary(keyFrameRequest);
    }, KEY_FRAME_MS);
    const member: Member = {
      connection,
      tracks: [],
      isScreen,
      joinedAt: this.surroundings.now(),
      stop() {
        clearInterval(timer);
        connection.close();
      },
    };
    if (!this.members.size) this.open();
    this.members.set(name, member);
    this.watch(name, member);

    connection.onTrack((track) => {
      member.tracks.push(track);
      track.onMessage((packet) => {
        member.lastPacketAt = this.surroundings.now();
        if (!isControlPacket(packet)) this.send(packet, member);
      });
    });
    await new Promise<void>((resolve) => {
      connection.onGatheringStateChange((state) => state === 'complete' && resolve());
      connection.setRemoteDescription(makeOffer(params), 'offer');
    });
    return JSON.stringify(describeAnswer(connection.localDescription()!.sdp));
  }

  leave(name: string): void {
    const member = this.members.get(name);
    if (!member) return;
    this.members.delete(name);
    member.stop();
    if (!this.members.size) this.close();
  }

  end(): void {
    for (const name of [...this.members.keys()]) this.leave(name);
  }

  private open(): void {
    openRooms++;
    for (const speaker of this.speakers) speaker.start((packet) => this.send(packet));
  }

  private close(): void {
    for (const speaker of this.speakers) speaker.stop();
    openRooms--;
    // `cleanup` lets the process end without a delay of seconds. It closes the connections of all rooms, so none may be
    // open.
    if (!openRooms) loadPeerConnections().cleanup();
  }

  private watch(name: string, member: Member): void {
    this.surroundings.setTimer(() => {
      if (this.members.get(name) !== member) return;
      const { joinedAt, lastPacketAt } = member;
      const patienceEndsAt = lastPacketAt === undefined ? joinedAt + CONNECTING_MS : lastPacketAt + SILENCE_MS;
      if (this.surroundings.now() < patienceEndsAt) this.watch(name, member);
      else this.onSilence(name);
    }, CHECK_MS);
  }

  private send(packet: Buffer, sender?: Member): void {
    for (const member of this.members.values()) {
      const [way] = member.tracks;
      if (member !== sender && !member.isScreen && way?.isOpen()) way.sendMessageBinary(packet);
    }
  }
}

/** Control packets are meant for the server only, not for the other participants. */
function isControlPacket(packet: Buffer): boolean {
  return packet[1] >= 192 && packet[1] < 224;
}

function makeKeyFrameRequest(source: number): Buffer {
  const packet = Buffer.alloc(12);
  packet.writeUInt32BE(0x81ce0002);
  packet.writeUInt32BE(1, 4);
  packet.writeUInt32BE(source >>> 0, 8);
  return packet;
}
