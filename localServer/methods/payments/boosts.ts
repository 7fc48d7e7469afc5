import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, toPeer } from '../../world/peers';
import type { PeerKey } from '../../world/types';
import { badRequest } from '../failure';
import { peerOf } from '../inputs';
import type { Call, On } from '../registry';

const YEAR_SECONDS = 365 * 86400;
const BOOSTS_TO_LEVEL = 4;

/** Boosts of channels. */
export function addBoostMethods(on: On): void {
  on(Api.premium.GetMyBoosts, (_request, call) => myBoosts(call));

  on(Api.premium.ApplyBoost, ({ peer: input, slots }, call) => {
    if (!call.user.isPremium) throw badRequest('PREMIUM_ACCOUNT_REQUIRED');
    const peer = peerOf(call, input);
    for (const slot of slots.length ? slots : [1])
      call.server.boosts.set(`${call.userId}/${slot}`, { peer, date: call.world.now() });
    return myBoosts(call);
  });

  on(Api.premium.GetBoostsStatus, ({ peer: input }, call) => {
    const peer = peerOf(call, input);
    const boosts = boostsOf(call, peer);
    const level = Math.floor(boosts.length / BOOSTS_TO_LEVEL);
    return new Api.premium.BoostsStatus({
      myBoost: boosts.some(([name]) => name.startsWith(`${call.userId}/`)),
      level,
      currentLevelBoosts: level * BOOSTS_TO_LEVEL,
      boosts: boosts.length,
      nextLevelBoosts: (level + 1) * BOOSTS_TO_LEVEL,
      boostUrl: `https://vx.example/boost?c=${idOf(peer)}`,
    });
  });

  on(Api.premium.GetBoostsList, ({ peer }, call) => {
    const rows = boostsOf(call, peerOf(call, peer));
    const boosts = rows.map(
      ([name, { date }]) => new Api.Boost({ userId: BigInt(name.split('/')[0]), expires: date + YEAR_SECONDS }),
    );
    return new Api.premium.BoostsList({
      count: boosts.length,
      boosts,
      users: withPeers(call.world, call.userId, boosts).users,
    });
  });
}

function boostsOf({ server }: Call, peer: PeerKey) {
  return [...server.boosts].filter(([, boost]) => boost.peer === peer);
}

function myBoosts(call: Call): Api.premium.MyBoosts {
  const { world, userId, server } = call;
  const slots = call.user.isPremium ? [1, 2, 3] : [];
  const boosts = slots.map((slot) => {
    const used = server.boosts.get(`${userId}/${slot}`);
    const peer = used && toPeer(used.peer);
    const date = used?.date ?? world.now();
    return new Api.MyBoost({ slot, peer, date, expires: date + YEAR_SECONDS });
  });
  return new Api.premium.MyBoosts({ boosts, ...withPeers(world, userId, boosts) });
}
