/*
 * Derives names and status texts from a user and the separately stored status. Special accounts
 * are handled before the general case, so the service account, support and bots get a fixed label
 * whatever their status. For an offline user, the time since the last visit selects an ever
 * coarser text, from "just now" to a date. The name helpers fetch the translate function
 * themselves, while the status helpers receive it.
 */
import { getTranslateFunction } from '../../framework';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { formatNumericDate, formatTime, getDayStartAt } from '../../shared/formats/dateFormats';
import { formatPhoneNumber } from '../../shared/formats/phoneNumbers';
import { readServerTimeOffset, serverNowSeconds } from '../../shared/serverTime';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppUser, AppUserStatus } from '../../shared/types';

/**
 * `userStatusOffline` is missing because its text depends on `wasOnline`. It must be handled
 * before the lookup.
 */
const STATUS_KEYS = {
  userStatusEmpty: 'ALongTimeAgo',
  userStatusLastMonth: 'WithinAMonth',
  userStatusLastWeek: 'WithinAWeek',
  userStatusOnline: 'Online',
  userStatusRecently: 'Lately',
} as const;

const MINUTE = 60;
const HOUR = 3600;

export function isUserBot({ type }: Pick<AppUser, 'type'>) {
  return type === 'userTypeBot';
}

export function isDeletedUser({ id, type }: Pick<AppUser, 'id' | 'type'>) {
  // The service account never counts as deleted, even if its type says so.
  return type === 'userTypeDeleted' && id !== SERVICE_NOTIFICATIONS_USER_ID;
}

export function getCanAddContact(user: AppUser) {
  return !user.isSelf && !user.isContact && !isUserBot(user);
}

export function isUserOnline(user: AppUser, status: AppUserStatus | undefined) {
  // The user's own account, bots and the service account are never shown as online.
  return (
    status?.type === 'userStatusOnline' && user.id !== SERVICE_NOTIFICATIONS_USER_ID && !user.isSelf && !isUserBot(user)
  );
}

export function getUserFirstOrLastName(user: AppUser | undefined) {
  if (!user) return undefined;
  if (user.type !== 'userTypeDeleted') return user.firstName || user.lastName;
  const translate = getTranslateFunction();
  return translate('Deleted');
}

export function getUserFullName(user: AppUser | undefined) {
  if (!user) return undefined;
  if (isDeletedUser(user)) {
    const translate = getTranslateFunction();
    return translate('Deleted Account');
  }

  // Empty names are dropped first, so that no stray space remains.
  const name = [user.firstName, user.lastName].filter(Boolean).join(' ');
  return name || (user.phoneNumber ? `+${formatPhoneNumber(user.phoneNumber)}` : undefined);
}

export function getUserStatus(translate: TranslateFunction, user: AppUser, status: AppUserStatus | undefined) {
  if (user.id === SERVICE_NOTIFICATIONS_USER_ID) return translate('ServiceNotifications').toLowerCase();
  if (user.isSupport) return translate('SupportStatus');
  if (isUserBot(user)) return translate('Bot');
  if (!status) return '';
  if (status.type !== 'userStatusOffline') return translate(STATUS_KEYS[status.type]);
  return status.wasOnline ? describeLastSeen(translate, status.wasOnline) : translate('LastSeen.Offline');
}

function describeLastSeen(translate: TranslateFunction, wasOnline: number) {
  const now = serverNowSeconds();
  const secondsAgo = now - wasOnline;
  if (secondsAgo < MINUTE) return translate('LastSeen.JustNow');
  if (secondsAgo < HOUR) return translate('LastSeen.MinutesAgo', Math.floor(secondsAgo / MINUTE));

  // `wasOnline` is in seconds, dates in milliseconds.
  const date = wasOnline * 1000;
  // `wasOnline` is in server time, so the start of the local day is shifted by the same offset.
  const todayStart = getDayStartAt(Date.now()) + readServerTimeOffset() * 1000;
  if (date > todayStart) {
    // At noon, a visit 61 minutes ago gives "1 hour ago", and one 7 hours ago gives 05:00.
    return secondsAgo < 6 * HOUR
      ? translate('LastSeen.HoursAgo', Math.floor(secondsAgo / HOUR))
      : translate('LastSeen.TodayAt', formatTime(translate, date));
  }

  // Going back by a calendar day instead of 24 hours stays right when the clocks change.
  const yesterday = new Date(now * 1000);
  yesterday.setDate(yesterday.getDate() - 1);
  return date > getDayStartAt(yesterday)
    ? translate('LastSeen.YesterdayAt', formatTime(translate, date))
    : translate('LastSeen.AtDate', formatNumericDate(translate, date));
}
