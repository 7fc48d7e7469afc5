import { getGlobal, setGlobal } from '../../global';
import { updateManagementProgress } from '../../global/reducers';
import { ManagementProgress } from '../../shared/enums';
import { showUnexplainedRefusal } from '../chats/showRefusal';

/** The management screens show meanwhile that something is being saved, and go on offering it when it was refused. */
export async function saveWithProgress(tabId: number | undefined, save: () => Promise<boolean>) {
  setGlobal(updateManagementProgress(getGlobal(), ManagementProgress.InProgress, tabId));
  let isDone = false;
  try {
    isDone = await save();
  } finally {
    const progress = isDone ? ManagementProgress.Complete : ManagementProgress.Error;
    setGlobal(updateManagementProgress(getGlobal(), progress, tabId));
    if (!isDone) showUnexplainedRefusal(tabId);
  }
}
