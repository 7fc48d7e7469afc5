import { getGlobal, setGlobal } from '../../global';
import { updateManagementProgress } from '../../global/reducers';
import { ManagementProgress } from '../../shared/enums';
import { showUnexplainedRefusal } from '../chats/showRefusal';

/** "explained": the user has read by then why it was refused. */
type Outcome = boolean | 'explained';

/** The management screens show meanwhile that something is being saved, and go on offering it when it was refused. */
export async function saveWithProgress(tabId: number | undefined, save: () => Promise<Outcome>, onSaved?: () => void) {
  setGlobal(updateManagementProgress(getGlobal(), ManagementProgress.InProgress, tabId));
  let outcome: Outcome = false;
  try {
    outcome = await save();
  } finally {
    const progress = outcome === true ? ManagementProgress.Complete : ManagementProgress.Error;
    setGlobal(updateManagementProgress(getGlobal(), progress, tabId));
    if (!outcome) showUnexplainedRefusal(tabId);
  }
  if (outcome === true) onSaved?.();
}
