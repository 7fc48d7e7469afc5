/*
 * Lets the user choose a chat for a bot that was requested without one. The request in the tab's
 * state supplies the bot, its start parameter and the filter for the list. A choice combines these
 * with the chosen chat and passes them to `callAttachBot`.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import RecipientPicker from '../../common/picker/RecipientPicker';

type OwnProps = { isOpen: boolean };
type StateProps = { request: TabState['requestedAttachBotInChat'] };

/** Asks for the chat in which the bot shall be used. */
const AttachBotRecipientPicker = ({ isOpen, request }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { callAttachBot, cancelAttachBotInChat } = getActions();

  // Without a request there is no bot to call, so the choice is ignored. After the call, the
  // request is ended by the same action that runs when the user closes the picker.
  const select = useStableCallback((chatId: string, threadId?: number) => {
    if (!request) return;
    const { bot, startParam } = request;
    callAttachBot({ bot, chatId, threadId, startParam });
    cancelAttachBotInChat();
  });

  return (
    <RecipientPicker
      isOpen={isOpen}
      filter={request?.filter}
      searchPlaceholder={translate('Search')}
      onSelectRecipient={select}
      onClose={cancelAttachBotInChat}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ request: selectTabRecord(global).requestedAttachBotInChat }))(
    AttachBotRecipientPicker,
  ),
);
