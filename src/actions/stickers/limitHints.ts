import { translate } from '../../app/localization';
import { getActions, getGlobal } from '../../global';
import { selectCurrentLimit, selectIsCurrentUserPremium, selectPremiumLimit } from '../../global/selectors';

const TITLES = { savedGifs: 'LimitReachedFavoriteGifs', stickersFaved: 'LimitReachedFavoriteStickers' };

/** The server makes room for one more by dropping the oldest: the user gets to know it, and what premium would change. */
export function showLimitHint(limitName: keyof typeof TITLES, count: number, tabId?: number) {
  const global = getGlobal();
  const limit = selectCurrentLimit(global, limitName);
  if (!limit || count < limit) return;

  const title = TITLES[limitName];
  getActions().showNotification({
    title: translate(title, limit.toString()),
    message: selectIsCurrentUserPremium(global)
      ? translate(`${title}SubtitlePremium`)
      : translate(`${title}Subtitle`, selectPremiumLimit(global, limitName).toString()),
    tabId,
  });
}
