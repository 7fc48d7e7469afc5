/**
 * Declares types for the part of the `node-turn` package that the phone call relay uses.
 */
declare module 'node-turn' {
  type Options = {
    listeningIps: string[];
    listeningPort: number;
    relayIps: string[];
    authMech: 'long-term';
    realm: string;
    credentials: Record<string, string>;
  };

  export default class TurnServer {
    constructor(options: Options);
    start(): void;
    stop(): void;
  }
}
