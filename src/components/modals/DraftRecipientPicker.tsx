/*
 * Lets the user pick a chat for the draft that waits in the tab's state. The choice completes this
 * draft with a chat and opens it there, while closing the picker resets the request.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { TabState } from '../../global/types';
import RecipientPicker from '../common/picker/RecipientPicker';

type OwnProps = { isOpen: boolean };
/**
 * Undefined while no draft is requested. The picker then gets no filter.
 */
type StateProps = { requestedDraft: TabState['requestedDraft'] };

/** Asks for the chat in which a text or files shall be sent that come from a link or another app. */
const DraftRecipientPicker = ({ isOpen, requestedDraft }: OwnProps & StateProps) => {
  const { openChatWithDraft, resetOpenChatWithDraft } = getActions();
  const translate = useTranslateFunction();

  const select = useStableCallback((chatId: string, threadId?: number) => {
    // The picked chat and thread come after the spread, so they win over fields of the same name
    // in the draft. Spreading an undefined draft adds nothing.
    openChatWithDraft({ ...requestedDraft, chatId, threadId });
  });

  return (
    <RecipientPicker
      isOpen={isOpen}
      filter={requestedDraft?.filter}
      searchPlaceholder={translate('ForwardTo')}
      onSelectRecipient={select}
      onClose={resetOpenChatWithDraft}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ requestedDraft: selectTabRecord(global).requestedDraft }))(
    DraftRecipientPicker,
  ),
);
