import type { AppPhoneCallConnection } from '../../../shared/types';

/** One that is neither kind of relay, or an IPv6 address without brackets, would keep the browser from any connection. */
export function makeIceServers(connections: readonly AppPhoneCallConnection[]): RTCIceServer[] {
  return connections.flatMap(({ ip, ipv6, port, isTurn, isStun, username, password }) => {
    const address = ip || ipv6;
    const host = address.includes(':') && !address.startsWith('[') ? `[${address}]` : address;
    const schemes = [isTurn && 'turn', isStun && 'stun'].filter(Boolean);
    if (!host || !schemes.length) return [];
    return { urls: schemes.map((scheme) => `${scheme}:${host}:${port}`), username, credential: password };
  });
}
