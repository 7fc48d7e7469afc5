import type { AppPhoneCallConnection } from '../../../shared/types';

/**
 * Leaves out servers that are neither TURN nor STUN, and puts IPv6 addresses in brackets.
 * Otherwise the browser would refuse the whole list.
 */
export function makeIceServers(connections: readonly AppPhoneCallConnection[]): RTCIceServer[] {
  return connections.flatMap(({ ip, ipv6, port, isTurn, isStun, username, password }) => {
    const address = ip || ipv6;
    const host = address.includes(':') && !address.startsWith('[') ? `[${address}]` : address;
    const schemes = [isTurn && 'turn', isStun && 'stun'].filter(Boolean);
    if (!host || !schemes.length) return [];
    return { urls: schemes.map((scheme) => `${scheme}:${host}:${port}`), username, credential: password };
  });
}
