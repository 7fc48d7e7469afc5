/*
 * Keeps a fixed table of bots that can appear in the client's menus, and combines it with the
 * account's own choices. The table gives the defaults, and an entry in the account overrides them.
 */
import { Api } from '../schema';
import type { AccountRow, UserRow } from '../world/types';

type AttachBotPlan = {
  shortName: string;
  /** `path` is drawn on a grid of 24 by 24. */
  icon: { id: bigint; path: string };
  /** Whether all users have the bot in their menus from the start. */
  isGiven?: boolean;
  /**
   * Holds only until the account has an entry for the bot.
   */
  needsDisclaimer?: boolean;
  isForAttachMenu?: boolean;
  isForSideMenu?: boolean;
  asksToWrite?: boolean;
};

/**
 * The keys have to equal the bot's first username. A name further down its list is not looked at.
 */
const PLANS: Partial<Record<string, AttachBotPlan>> = {
  tablebot: {
    shortName: 'Tables',
    icon: { id: 9002n, path: 'M5 5h14v1H5zM2 12h20v1H2zM8 6h1.2L4.7 19H3.5zM14.8 6H16l4.5 13h-1.2z' },
    isGiven: true,
    isForAttachMenu: true,
    isForSideMenu: true,
  },
  marketbot: {
    shortName: 'Market',
    icon: { id: 9003n, path: 'M4.5 4h15L22 10H2zM5.2 5l-1.7 4h17l-1.7-4zM4 10h1v9h14v-9h1v10H4z' },
    isForAttachMenu: true,
    asksToWrite: true,
  },
  ferrybot: {
    shortName: 'Ferry',
    icon: { id: 9004n, path: 'M2 13h20l-3 6H5zM3.6 14l2 4h12.8l2-4zM6 8h11v5h-1V9H7v4H6zM12 4h3v4h-1V5h-1v3h-1z' },
    isGiven: true,
    isForSideMenu: true,
    needsDisclaimer: true,
  },
};

export function findAttachBot({ usernames }: Pick<UserRow, 'usernames'>): AttachBotPlan | undefined {
  return PLANS[usernames[0]?.name ?? ''];
}

export function isInstalled(bot: UserRow, account: AccountRow): boolean {
  // With `??`, a stored false wins over `isGiven`, so a given bot that was switched off stays off.
  return account.attachBots?.get(bot.id) ?? Boolean(findAttachBot(bot)?.isGiven);
}

export function attachBotView(bot: UserRow, account: AccountRow, icon: Api.Document): Api.AttachMenuBot {
  // Callers must pass a bot that has a plan, or taking the plan apart throws.
  const { shortName, needsDisclaimer, isForAttachMenu, isForSideMenu, asksToWrite } = findAttachBot(bot)!;
  // The disclaimer asks whether an entry exists, not what it says, so a stored false ends it too.
  return new Api.AttachMenuBot({
    inactive: !isInstalled(bot, account),
    requestWriteAccess: asksToWrite,
    showInAttachMenu: isForAttachMenu,
    showInSideMenu: isForSideMenu,
    sideMenuDisclaimerNeeded: needsDisclaimer && !account.attachBots?.has(bot.id),
    botId: bot.id,
    shortName,
    peerTypes: isForAttachMenu
      ? [
          new Api.AttachMenuPeerTypeSameBotPM(),
          new Api.AttachMenuPeerTypePM(),
          new Api.AttachMenuPeerTypeBotPM(),
          new Api.AttachMenuPeerTypeChat(),
          new Api.AttachMenuPeerTypeBroadcast(),
        ]
      : [],
    icons: [new Api.AttachMenuBotIcon({ name: 'default_static', icon })],
  });
}
