import type { AppPrivacyVisibility } from '../../../shared/types';

/** The language keys of the options. The other visibilities are only used for stories. */
export const VISIBILITY_LABELS: Partial<Record<AppPrivacyVisibility, string>> = {
  everybody: 'P2PEverybody',
  contacts: 'P2PContacts',
  nobody: 'P2PNobody',
};
