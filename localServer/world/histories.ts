import { userKey } from './peers';
import type { BoxKey, MessageRow, PeerKey } from './types';

/** Which messages stand in which chat of which box, by rising id. */
export class Histories {
  private chats = new Map<string, number[]>();
  private uids = new Map<string, number>();
  private threads = new Map<number, number[]>();

  add(message: MessageRow): void {
    for (const box of message.ids.keys()) this.addCopy(message, box);
    if (message.threadUid) insert(this.listOfThread(message.threadUid), message.uid);
  }

  remove(message: MessageRow, box: BoxKey): void {
    const id = message.ids.get(box);
    if (id === undefined) return;
    const list = this.idsOf(box, peerInBox(message, box));
    const index = list.indexOf(id);
    if (index >= 0) list.splice(index, 1);
    this.uids.delete(`${box}/${id}`);
    if (message.threadUid && message.ids.size === 1) {
      const thread = this.listOfThread(message.threadUid);
      const position = thread.indexOf(message.uid);
      if (position >= 0) thread.splice(position, 1);
    }
  }

  idsOf(box: BoxKey, peer: PeerKey): number[] {
    const name = `${box}/${peer}`;
    const list = this.chats.get(name) ?? [];
    this.chats.set(name, list);
    return list;
  }

  uidOf(box: BoxKey, id: number): number | undefined {
    return this.uids.get(`${box}/${id}`);
  }

  /** The messages that follow the given one in its thread. */
  threadOf(uid: number): readonly number[] {
    return this.threads.get(uid) ?? [];
  }

  private addCopy(message: MessageRow, box: BoxKey): void {
    const id = message.ids.get(box)!;
    insert(this.idsOf(box, peerInBox(message, box)), id);
    this.uids.set(`${box}/${id}`, message.uid);
  }

  private listOfThread(uid: number): number[] {
    const list = this.threads.get(uid) ?? [];
    this.threads.set(uid, list);
    return list;
  }
}

/** In a private chat each side sees the other as the chat. */
export function peerInBox(message: MessageRow, box: BoxKey): PeerKey {
  if (!message.to.startsWith('user:')) return message.to;
  const sender = userKey(message.senderId);
  return box === sender ? message.to : sender;
}

function insert(list: number[], value: number): void {
  let position = list.length;
  while (position && list[position - 1] > value) position--;
  list.splice(position, 0, value);
}
