import { translate } from '../../app/localization';
import { getActions, getGlobal } from '../../global';
import { selectCurrentLimit, selectIsCurrentUserPremium, selectPremiumLimit } from '../../global/selectors';

const TITLES = { savedGifs: 'LimitReachedFavoriteGifs', stickersFaved: 'LimitReachedFavoriteStickers' };

/** The server makes room for one more by dropping the oldest: the user gets to know it, and what premium would change. */
export function showLimitHint(limitName: keyof typeof TITLES, count: number, tabId?: number) {
  const global = getGlobal();
  const limit = selectCurrentLimit(global, limitName);
  if (!limit || count < limit) return;

  const key = TITLES[limitName];
  const title = translate(key, limit.toString());
  if (selectIsCurrentUserPremium(global)) {
    getActions().showNotification({ title, message: translate(`${key}SubtitlePremium`), tabId });
    return;
  }
  getActions().showNotification({
    title,
    message: translate(`${key}Subtitle`, selectPremiumLimit(global, limitName).toString()),
    action: { action: 'openPremiumModal', payload: { tabId } },
    actionText: translate('PremiumMore'),
    tabId,
  });
}
