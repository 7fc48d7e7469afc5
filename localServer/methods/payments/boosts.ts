/*
 * Lets premium users lend boosts to a peer and counts what a peer has received. One map holds the
 * boosts under keys of the form `userId/slot`, and the handlers read the owner back from the key.
 * A boost is a peer and a date; its expiry, its cooldown and the level of a channel are worked out
 * from these when somebody asks.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, toPeer } from '../../world/peers';
import type { PeerKey } from '../../world/types';
import type { World } from '../../world/world';
import { badRequest } from '../failure';
import { peerOf } from '../inputs';
import type { Call, On } from '../registry';

const YEAR_SECONDS = 365 * 86400;
const BOOSTS_TO_LEVEL = 4;
const TOP_LEVEL = 100;
/**
 * The numbers of the slots that a premium user has. Other numbers are refused.
 */
const SLOTS = [1, 2, 3, 4];
/** How long a boost has to stay with a channel before the user can move it to another. */
const COOLDOWN_SECONDS = 86400;

export function addBoostMethods(on: On): void {
  on(Api.premium.GetMyBoosts, (_request, call) => myBoosts(call));

  on(Api.premium.ApplyBoost, ({ peer: input, slots }, call) => {
    if (!call.user.isPremium) throw badRequest('PREMIUM_ACCOUNT_REQUIRED');
    const { world, userId } = call;
    const peer = peerOf(call, input);
    for (const slot of slots) {
      const key = `${userId}/${slot}`;
      if (!SLOTS.includes(slot) || cooldownOf(world, key)) throw badRequest('SLOTS_EMPTY');
      // A slot has one key, so this takes the boost away from its former peer. The new date also
      // starts the cooldown again.
      world.boosts.set(key, { peer, date: world.now() });
    }
    return myBoosts(call);
  });

  on(Api.premium.GetBoostsStatus, ({ peer: input }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const boosts = boostsOf(world, peer);
    // With 9 boosts the level is floor(9 / 4) = 2, which began at 8 boosts, and the next one
    // begins at 12. At level 100 there is no next one, however many boosts come in.
    const level = Math.min(Math.floor(boosts.length / BOOSTS_TO_LEVEL), TOP_LEVEL);
    // A peer that isn't a group has no readers, and its audience is 0 of 0.
    const readers = [...(world.group(peer)?.members.keys() ?? [])];
    const part = readers.filter((id) => world.user(id)?.isPremium).length;
    // The slash in the prefix matters: without it, user 1 would also match the boosts of user 12.
    return new Api.premium.BoostsStatus({
      myBoost: boosts.some(([name]) => name.startsWith(`${userId}/`)),
      level,
      currentLevelBoosts: level * BOOSTS_TO_LEVEL,
      boosts: boosts.length,
      nextLevelBoosts: level < TOP_LEVEL ? (level + 1) * BOOSTS_TO_LEVEL : undefined,
      audience: new Api.StatsPercentValue({ part, total: readers.length }),
      boostUrl: `https://vx.example/boost?c=${idOf(peer)}`,
    });
  });

  on(Api.premium.GetBoostsList, ({ peer, offset, limit }, call) => {
    const rows = boostsOf(call.world, peerOf(call, peer));
    // The offset is an index written as text. With 25 rows and a limit of 10, the offset `10`
    // gives rows 10 to 19 and the next offset `20`. The page after that reaches the end and has no
    // next offset.
    const start = Number(offset);
    const end = start + limit;
    const boosts = rows
      .slice(start, end)
      .map(([name, { date }]) => new Api.Boost({ userId: BigInt(name.split('/')[0]), expires: date + YEAR_SECONDS }));
    return new Api.premium.BoostsList({
      count: rows.length,
      boosts,
      nextOffset: end < rows.length ? String(end) : undefined,
      users: withPeers(call.world, call.userId, boosts).users,
    });
  });
}

/**
 * Returns pairs of key and boost, since the callers need the key to learn whose boost it is.
 */
function boostsOf(world: World, peer: PeerKey) {
  return [...world.boosts.entries()].filter(([, boost]) => boost.peer === peer);
}

/**
 * Gives the end of the cooldown, or undefined if the slot is free to use. A slot that was never
 * used counts from date 0, so its cooldown ended long ago.
 */
function cooldownOf(world: World, key: string): number | undefined {
  const until = (world.boosts.get(key)?.date ?? 0) + COOLDOWN_SECONDS;
  return until > world.now() ? until : undefined;
}

function myBoosts(call: Call): Api.premium.MyBoosts {
  const { world, userId } = call;
  // Without premium the list is empty, though boosts made earlier stay in the map and still count
  // for their peers.
  const slots = call.user.isPremium ? SLOTS : [];
  const boosts = slots.map((slot) => {
    const key = `${userId}/${slot}`;
    const used = world.boosts.get(key);
    const peer = used && toPeer(used.peer);
    // An unused slot has no peer and shows the present time as its date.
    const date = used?.date ?? world.now();
    return new Api.MyBoost({
      slot,
      peer,
      date,
      expires: date + YEAR_SECONDS,
      cooldownUntilDate: cooldownOf(world, key),
    });
  });
  return new Api.premium.MyBoosts({ boosts, ...withPeers(world, userId, boosts) });
}
