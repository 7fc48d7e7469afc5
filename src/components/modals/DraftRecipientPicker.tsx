import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import type { TabState } from '../../global/types';
import RecipientPicker from '../common/picker/RecipientPicker';

type OwnProps = { requestedDraft: TabState['requestedDraft'] };

/** Asks for whom a text or files are that came from elsewhere, as from a link. */
const DraftRecipientPicker = ({ requestedDraft }: OwnProps) => {
  const { openChatWithDraft, resetOpenChatWithDraft } = getActions();
  const translate = useTranslateFunction();

  const select = useStableCallback((chatId: string, threadId?: number) => {
    openChatWithDraft({ chatId, threadId, text: requestedDraft?.text, files: requestedDraft?.files });
  });

  return (
    <RecipientPicker
      isOpen={Boolean(requestedDraft && !requestedDraft.chatId)}
      filter={requestedDraft?.filter}
      searchPlaceholder={translate('ForwardTo')}
      onSelectRecipient={select}
      onClose={resetOpenChatWithDraft}
    />
  );
};

export default memo(DraftRecipientPicker);
