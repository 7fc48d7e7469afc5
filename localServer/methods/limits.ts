import type { UserRow } from '../world/types';

type Limit = { free: number; premium: number };

/** Limits for free and premium accounts. Clients get them with the configuration, and requests beyond them fail. */
export const LIMITS = {
  pinnedDialogs: { free: 5, premium: 10 },
  folders: { free: 10, premium: 20 },
  folderChats: { free: 100, premium: 200 },
  /** The number of links that one folder can have. */
  chatlistInvites: { free: 3, premium: 100 },
  joinedChatlists: { free: 2, premium: 20 },
  publicChannels: { free: 10, premium: 20 },
  recommendedChannels: { free: 10, premium: 100 },
  captionLength: { free: 1024, premium: 2048 },
  aboutLength: { free: 70, premium: 140 },
  fileParts: { free: 4000, premium: 8000 },
} satisfies Record<string, Limit>;

export const MAX_GROUP_SIZE = 200;
export const MAX_PINNED_TOPICS = 5;
export const MIN_SIZE_TO_HIDE_MEMBERS = 100;

export function limitOf({ isPremium }: UserRow, name: keyof typeof LIMITS): number {
  return LIMITS[name][isPremium ? 'premium' : 'free'];
}
