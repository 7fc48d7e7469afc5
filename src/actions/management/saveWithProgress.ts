import { getGlobal, setGlobal } from '../../global';
import { updateManagementProgress } from '../../global/reducers';
import { ManagementProgress } from '../../shared/enums';

/** Reports the progress to the management screens. After a failure, they offer to save again. */
export async function saveWithProgress(
  tabId: number | undefined,
  save: () => Promise<boolean | undefined>,
  onSaved?: () => void,
) {
  setGlobal(updateManagementProgress(getGlobal(), ManagementProgress.InProgress, tabId));
  let isDone: boolean | undefined;
  try {
    isDone = await save();
  } finally {
    const progress = isDone ? ManagementProgress.Complete : ManagementProgress.Error;
    setGlobal(updateManagementProgress(getGlobal(), progress, tabId));
  }
  if (isDone) onSaved?.();
}
