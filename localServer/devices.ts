import type { AuthKey } from './protocol/authKey';
import type { DataCentre } from './protocol/dataCentre';
import type { Session } from './protocol/session';
import { Api } from './schema';
import type { ServerSurroundings } from './surroundings';
import type { World } from './world/world';

/** Knows the devices on which each user is signed in, and sends updates to them. */
export class Devices {
  /** By user: how many milliseconds later the next update is sent. Tests set this. */
  readonly updateDelays = new Map<bigint, number>();

  private watched = new WeakSet<AuthKey>();

  constructor(
    private world: World,
    private dataCentres: ReadonlyMap<number, DataCentre>,
    private surroundings: Pick<ServerSurroundings, 'setTimer'>,
  ) {}

  sessionsOf(userId: bigint): Session[] {
    const dc = this.dataCentres.get(this.world.user(userId)?.dcId ?? 0);
    return (dc?.liveSessions() ?? []).filter(({ key }) => {
      const authorization = key.authorizationId && this.world.authorizations.get(key.authorizationId);
      return authorization && authorization.userId === userId;
    });
  }

  /** Notes whether the user is looking at the client on this device. */
  noteWatched(key: AuthKey, isWatched: boolean): void {
    if (isWatched) this.watched.add(key);
    else this.watched.delete(key);
  }

  isAnyWatched(userId: bigint): boolean {
    return this.sessionsOf(userId).some(({ key }) => this.watched.has(key));
  }

  readonly deliver = (userId: bigint, makeUpdates: () => Api.TypeUpdates, except?: Session): void => {
    const others = this.sessionsOf(userId).filter((session) => session !== except);
    if (!others.length) return;
    const updates = makeUpdates();
    const sessions = isCalling(updates) ? others.filter((session) => this.takesCalls(session)) : others;
    const send = () => {
      for (const session of sessions) {
        session.queueObject(updates, true);
        session.flush();
      }
    };
    const delay = this.updateDelays.get(userId);
    this.updateDelays.delete(userId);
    if (delay) this.surroundings.setTimer(send, delay);
    else send();
  };

  takesCalls({ key }: { key: AuthKey }): boolean {
    return !this.world.authorizations.get(key.authorizationId!)?.refusesCalls;
  }
}

function isCalling(updates: Api.TypeUpdates): boolean {
  return (
    updates instanceof Api.Updates &&
    updates.updates.some(
      (update) => update instanceof Api.UpdatePhoneCall && update.phoneCall instanceof Api.PhoneCallRequested,
    )
  );
}
