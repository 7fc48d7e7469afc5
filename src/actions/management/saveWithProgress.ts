import { getGlobal, setGlobal } from '../../global';
import { updateManagementProgress } from '../../global/reducers';
import { ManagementProgress } from '../../shared/enums';
import { showUnexplainedRefusal } from '../chats/showRefusal';

/** "explained" means that the user has already seen the reason for the failure. */
type Outcome = boolean | 'explained';

/** Reports the progress to the management screens. After a failure, they offer to save again. */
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
