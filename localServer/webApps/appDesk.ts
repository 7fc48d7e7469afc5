import type { Messenger } from '../messenger';
import { RecentMap } from '../recentMap';
import { Api } from '../schema';
import { post } from '../world/posting';
import type { PeerKey, UserRow } from '../world/types';

/** An open page that may send one message to the chat in which it was opened. */
type Query = { userId: bigint; botId: bigint; peer: PeerKey };

/** A website where users can sign in with their account. Browsers resolve its name to this machine. */
export const LOGIN_DOMAIN = 'ferry.localhost';

/** Knows the addresses of the bots' pages, and which pages may still send a message. */
export class AppDesk {
  origin = '';
  readonly queries = new RecentMap<bigint, Query>(1000);

  constructor(private server: Messenger) {}

  get gameUrl(): string {
    return `${this.origin}/game`;
  }

  get siteUrl(): string {
    return `http://${LOGIN_DOMAIN}:${new URL(this.origin).port}/site`;
  }

  /** The page reads its parameters from the part behind the "#". */
  pageOf(bot: UserRow, { startParam = '', queryId }: { startParam?: string; queryId?: bigint } = {}): string {
    const facts = new URLSearchParams({ start: startParam, query: String(queryId ?? '') });
    return `${this.origin}/apps/${bot.usernames[0].name}#${facts}`;
  }

  /** Sends the result of a page to the chat, as a message of the user by way of the bot. */
  sendResult(queryId: bigint, text: string): boolean {
    const query = this.queries.get(queryId);
    if (!query) return false;
    this.queries.delete(queryId);
    const { userId, botId, peer } = query;
    this.server.act((news) => {
      post(this.server.world, news, { to: peer, senderId: userId, viaBotId: botId, text });
      news.tell(userId, new Api.UpdateWebViewResultSent({ queryId }));
    });
    return true;
  }
}
