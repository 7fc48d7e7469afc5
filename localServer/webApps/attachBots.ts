import { Api } from '../schema';
import type { AccountRow, UserRow } from '../world/types';

type AttachBotPlan = {
  shortName: string;
  /** In the menus of everybody from the start. */
  isGiven?: boolean;
  needsDisclaimer?: boolean;
  isForAttachMenu?: boolean;
  isForSideMenu?: boolean;
  asksToWrite?: boolean;
};

const PLANS: Partial<Record<string, AttachBotPlan>> = {
  tablebot: { shortName: 'Tables', isGiven: true, isForAttachMenu: true, isForSideMenu: true },
  marketbot: { shortName: 'Market', isForAttachMenu: true, asksToWrite: true },
  ferrybot: { shortName: 'Ferry', isGiven: true, isForSideMenu: true, needsDisclaimer: true },
};

export function findAttachBot({ usernames }: Pick<UserRow, 'usernames'>): AttachBotPlan | undefined {
  return PLANS[usernames[0]?.name ?? ''];
}

export function isInstalled(bot: UserRow, account: AccountRow): boolean {
  return account.attachBots?.get(bot.id) ?? Boolean(findAttachBot(bot)?.isGiven);
}

export function attachBotView(bot: UserRow, account: AccountRow, icon: Api.Document): Api.AttachMenuBot {
  const { shortName, needsDisclaimer, isForAttachMenu, isForSideMenu, asksToWrite } = findAttachBot(bot)!;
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
