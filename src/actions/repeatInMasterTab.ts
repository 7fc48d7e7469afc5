import { addGlobalListener } from '../global';
import { selectTabRecord } from '../global/selectors';

/** Calls `run` every `ms` while this tab is the master, so that only one tab does it. */
export function repeatInMasterTab(run: () => void, ms: number) {
  let interval: ReturnType<typeof setInterval> | undefined;

  addGlobalListener((global) => {
    const isMaster = Boolean(selectTabRecord(global)?.isMasterTab);
    if (isMaster === Boolean(interval)) return;

    clearInterval(interval);
    interval = isMaster ? setInterval(run, ms) : undefined;
  });
}
