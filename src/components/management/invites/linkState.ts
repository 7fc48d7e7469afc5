import { formatRemainingTime } from '../../../shared/formats/durationFormats';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppInviteLink } from '../../../shared/types';

/** Links by which most people have joined come first, then the newest ones. The main links are at the end. */
export function compareLinks(a: AppInviteLink, b: AppInviteLink) {
  if (a.isPermanent || b.isPermanent) return Number(a.isPermanent ?? false) - Number(b.isPermanent ?? false);
  return (b.usage ?? 0) - (a.usage ?? 0) || b.date - a.date;
}

export function getLinkColor({ isRevoked, usage = 0, usageLimit, expireDate }: AppInviteLink, now: number) {
  if (isRevoked) return 'gray';
  if (usageLimit && usage < usageLimit) return 'green';
  return expireDate && expireDate <= now ? 'red' : 'blue';
}

/** Describes how many people have joined by the link, and whether it can still be used. */
export function getLinkState(translate: TranslateFunction, link: AppInviteLink, now: number) {
  const { isRevoked, usage = 0, usageLimit, requested } = link;
  const parts: (string | false | undefined)[] = [getUsageText()];
  if (isRevoked) {
    parts.push(translate('Revoked'));
  } else {
    if (requested) parts.push(translate('JoinRequests', requested));
    parts.push(getEnd());
  }
  return parts.filter(Boolean).join(' • ');

  function getUsageText() {
    if (!isRevoked && usageLimit && usage < usageLimit) return translate('CanJoin', usageLimit - usage);
    return usage ? translate('PeopleJoined', usage) : translate('NoOneJoined');
  }

  function getEnd() {
    if (usageLimit && usage === usageLimit) return translate('LinkLimitReached');
    if (!link.expireDate) return link.isPermanent && translate('Permanent');
    const seconds = link.expireDate - now;
    return seconds > 0
      ? translate('InviteLink.ExpiresIn', formatRemainingTime(translate, seconds * 1000))
      : translate('InviteLink.Expired');
  }
}
