import { translate } from '../../app/localization';
import { getActions, getGlobal } from '../../global';
import { selectCurrentLimit, selectIsCurrentUserPremium, selectPremiumLimit } from '../../global/selectors';

const TITLES = { savedGifs: 'LimitReachedFavoriteGifs', stickersFaved: 'LimitReachedFavoriteStickers' };

/**
 * If the list is full, the server removes the oldest entry. Tells
 * the user about this, and about the higher limit of premium.
 */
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
