import type { Messenger } from '../messenger';
import { RecentMap } from '../recentMap';
import { Api } from '../schema';
import { post } from '../world/posting';
import type { PeerKey, UserRow } from '../world/types';

/** What a page may send to the chat for which it was opened. */
type Query = { userId: bigint; botId: bigint; peer: PeerKey };

/** The site on which people can sign in with their account. Browsers find it on this machine. */
export const LOGIN_DOMAIN = 'ferry.localhost';

/** Where the pages of bots stand, and what they may still do. */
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

  /** Behind the "#" the page finds what it has to know. */
  pageOf(bot: UserRow, { startParam = '', queryId }: { startParam?: string; queryId?: bigint } = {}): string {
    const facts = new URLSearchParams({ start: startParam, query: String(queryId ?? '') });
    return `${this.origin}/apps/${bot.usernames[0].name}#${facts}`;
  }

  /** The user sends by the bot what was chosen on its page. */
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
