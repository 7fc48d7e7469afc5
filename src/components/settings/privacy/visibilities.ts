import type { AppPrivacyVisibility } from '../../../shared/types';

/** The keys of their texts. The other visibilities belong to stories. */
export const VISIBILITY_LABELS: Partial<Record<AppPrivacyVisibility, string>> = {
  everybody: 'P2PEverybody',
  contacts: 'P2PContacts',
  nobody: 'P2PNobody',
};
