import { selectEdits } from '../../../shared/edits';
import { clampValue } from '../../../shared/numbers';
import { serverNowSeconds, toLocalTime, toServerSeconds } from '../../../shared/serverTime';
import type { AppInviteLink } from '../../../shared/types';

const LIFETIME_SECONDS = { hour: 3600, day: 86_400, week: 604_800 };
const USAGE_OPTIONS = ['1', '10', '100'] as const;
const DEFAULT_USAGE_LIMIT = 10;
const MAX_USAGE_LIMIT = 99_999;

export type ExpireOption = keyof typeof LIFETIME_SECONDS | 'unlimited' | 'custom';
/** "0" means no limit. */
export type UsageOption = (typeof USAGE_OPTIONS)[number] | '0' | 'custom';

export type LinkDraft = {
  title: string;
  /** People who use the link must be accepted by an admin. */
  isRequestNeeded: boolean;
  expireOption: ExpireOption;
  /** The end of the link for the option "custom", in milliseconds of the local clock. */
  expiresAt: number;
  usageOption: UsageOption;
  /** The limit for the option "custom". */
  usageLimit: number;
};

/**
 * Returns the initial values of the editor. If the link ends
 * within an hour or has already ended, the new end is in an hour.
 */
export function makeLinkDraft(invite?: AppInviteLink): LinkDraft {
  const { title = '', expireDate, usageLimit, isRequestNeeded = false } = invite ?? {};
  const usageOption = USAGE_OPTIONS.find((option) => Number(option) === usageLimit);
  const expiresAt = Math.max(expireDate ?? 0, serverNowSeconds() + LIFETIME_SECONDS.hour);
  return {
    title,
    isRequestNeeded,
    expireOption: expireDate ? 'custom' : 'unlimited',
    expiresAt: toLocalTime(expiresAt),
    usageOption: usageOption ?? (usageLimit ? 'custom' : '0'),
    usageLimit: usageLimit || DEFAULT_USAGE_LIMIT,
  };
}

/** Returns the typed limit within its bounds. If the text isn't a number, the previous limit is returned. */
export function parseUsageLimit(text: string, previous: number) {
  const limit = Math.round(Number(text));
  return text.trim() && !Number.isNaN(limit) ? clampValue(limit, 1, MAX_USAGE_LIMIT) : previous;
}

/** Returns the settings as the server expects them, where 0 means no limit. */
export function getLinkSettings({ title, isRequestNeeded, ...draft }: LinkDraft) {
  return { title: title.trim(), isRequestNeeded, expireDate: getExpireDate(draft), usageLimit: getUsageLimit(draft) };
}

/** Returns the settings that differ from those of the link, since the server keeps those that are left out. */
export function getLinkChanges(invite: AppInviteLink, draft: LinkDraft) {
  const { title = '', isRequestNeeded = false, expireDate = 0, usageLimit = 0 } = invite;
  return selectEdits({ title, isRequestNeeded, expireDate, usageLimit }, getLinkSettings(draft));
}

function getExpireDate({ expireOption, expiresAt }: Pick<LinkDraft, 'expireOption' | 'expiresAt'>) {
  if (expireOption === 'unlimited') return 0;
  if (expireOption === 'custom') return toServerSeconds(expiresAt);
  return serverNowSeconds() + LIFETIME_SECONDS[expireOption];
}

function getUsageLimit({ usageOption, usageLimit }: Pick<LinkDraft, 'usageOption' | 'usageLimit'>) {
  return usageOption === 'custom' ? usageLimit : Number(usageOption);
}
