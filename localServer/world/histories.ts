import { isUser, userKey } from './peers';
import type { BoxKey, MessageRow, PeerKey } from './types';

type Box = { uids: Map<number, number>; chats: Map<PeerKey, number[]> };

/** Indexes of message ids, by box and chat and by thread. */
export class Histories {
  private boxes = new Map<BoxKey, Box>();
  private threads = new Map<number, number[]>();
  private concerning = new Map<string, number[]>();

  add(message: MessageRow): void {
    for (const [key, id] of message.ids) {
      insert(this.idsOf(key, peerInBox(message, key)), id);
      this.box(key).uids.set(id, message.uid);
    }
    if (message.threadUid) insert(listIn(this.threads, message.threadUid), message.uid);
    for (const key of concernedKeys(message)) insert(listIn(this.concerning, key), message.uid);
  }

  remove(message: MessageRow, key: BoxKey): void {
    const id = message.ids.get(key);
    if (id === undefined) return;
    withdraw(this.idsOf(key, peerInBox(message, key)), id);
    this.box(key).uids.delete(id);
    if (message.ids.size > 1) return;
    if (message.threadUid) withdraw(listIn(this.threads, message.threadUid), message.uid);
    for (const key of concernedKeys(message)) withdraw(listIn(this.concerning, key), message.uid);
  }

  idsOf(key: BoxKey, peer: PeerKey): number[] {
    const { chats } = this.box(key);
    const known = chats.get(peer);
    if (known) return known;
    const ids: number[] = [];
    chats.set(peer, ids);
    return ids;
  }

  uidOf(key: BoxKey, id: number): number | undefined {
    return this.boxes.get(key)?.uids.get(id);
  }

  /** The messages of the thread that begins with this one. */
  threadOf(uid: number): readonly number[] {
    return this.threads.get(uid) ?? [];
  }

  /** Messages that may have unread reactions or mentions: the user's own, and those that mention the user. */
  concerningIn(userId: bigint, peer: PeerKey): readonly number[] {
    return this.concerning.get(`${userId}/${peer}`) ?? [];
  }

  private box(key: BoxKey): Box {
    const known = this.boxes.get(key);
    if (known) return known;
    const box: Box = { uids: new Map(), chats: new Map() };
    this.boxes.set(key, box);
    return box;
  }
}

function concernedKeys({ senderId, mentioned, to }: MessageRow): string[] {
  return [senderId, ...mentioned].map((userId) => `${userId}/${to}`);
}

function listIn<Key>(lists: Map<Key, number[]>, key: Key): number[] {
  const list = lists.get(key) ?? [];
  lists.set(key, list);
  return list;
}

/** Finds the chat of a message. In a private chat, that is the other person, so it differs between the two boxes. */
export function peerInBox(message: MessageRow, box: BoxKey): PeerKey {
  if (!isUser(message.to)) return message.to;
  const sender = userKey(message.senderId);
  return box === sender ? message.to : sender;
}

function insert(list: number[], value: number): void {
  let position = list.length;
  while (position && list[position - 1] > value) position--;
  list.splice(position, 0, value);
}

function withdraw(list: number[], value: number): void {
  const position = list.indexOf(value);
  if (position >= 0) list.splice(position, 1);
}
