import { Api } from '../../schema';
import type { On } from '../registry';

/** Reports are accepted, but nobody reads them here. */
export function addReportMethods(on: On): void {
  on(Api.messages.ReportSpam, () => true);

  on(Api.messages.Report, () => true);

  on(Api.account.ReportPeer, () => true);

  on(Api.account.ReportProfilePhoto, () => true);
}
