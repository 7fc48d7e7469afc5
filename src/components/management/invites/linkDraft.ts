import { clampValue } from '../../../shared/numbers';
import { serverNowSeconds, toLocalTime, toServerSeconds } from '../../../shared/serverTime';
import type { AppInviteLink } from '../../../shared/types';

const LIFETIME_SECONDS = { hour: 3600, day: 86_400, week: 604_800 };
const USAGE_OPTIONS = ['1', '10', '100'] as const;
const DEFAULT_USAGE_LIMIT = 10;
export const MAX_USAGE_LIMIT = 99_999;

export type ExpireOption = keyof typeof LIFETIME_SECONDS | 'unlimited' | 'custom';
/** "0" is no limit. */
export type UsageOption = (typeof USAGE_OPTIONS)[number] | '0' | 'custom';

export type LinkDraft = {
  title: string;
  /** An admin has to let people in. */
  isRequestNeeded: boolean;
  expireOption: ExpireOption;
  /** Milliseconds on the clock of this machine, for the option "custom". */
  expiresAt: number;
  usageOption: UsageOption;
  /** For the option "custom". */
  usageLimit: number;
};

/** What the editor of a link begins with. A link that ends soon, or has ended, is offered one more hour. */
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

/** What isn't a number leaves the limit as it was. */
export function parseUsageLimit(text: string, previous: number) {
  const limit = Math.round(Number(text));
  return text.trim() && !Number.isNaN(limit) ? clampValue(limit, 1, MAX_USAGE_LIMIT) : previous;
}

/** As the server takes it. 0 is no limit. */
export function getLinkSettings({ title, isRequestNeeded, ...draft }: LinkDraft) {
  return { title: title.trim(), isRequestNeeded, expireDate: getExpireDate(draft), usageLimit: getUsageLimit(draft) };
}

function getExpireDate({ expireOption, expiresAt }: Pick<LinkDraft, 'expireOption' | 'expiresAt'>) {
  if (expireOption === 'unlimited') return 0;
  if (expireOption === 'custom') return toServerSeconds(expiresAt);
  return serverNowSeconds() + LIFETIME_SECONDS[expireOption];
}

function getUsageLimit({ usageOption, usageLimit }: Pick<LinkDraft, 'usageOption' | 'usageLimit'>) {
  return usageOption === 'custom' ? usageLimit : Number(usageOption);
}
