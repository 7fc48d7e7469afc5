import { Api } from '../../schema';
import type { On } from '../registry';

/** Nobody advertises here. */
export function addSponsoredMessageMethods(on: On): void {
  on(Api.channels.GetSponsoredMessages, () => new Api.messages.SponsoredMessagesEmpty());

  on(Api.channels.ViewSponsoredMessage, () => true);

  on(Api.channels.ClickSponsoredMessage, () => true);
}
