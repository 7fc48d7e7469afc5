import { Api } from '../../schema';
import type { On } from '../registry';

/** Nobody reads complaints here, but they are heard. */
export function addReportMethods(on: On): void {
  on(Api.messages.ReportSpam, () => true);

  on(Api.messages.Report, () => true);

  on(Api.account.ReportPeer, () => true);

  on(Api.account.ReportProfilePhoto, () => true);
}
