/*
 * Shows a button with the number of pinned messages in a thread and unpins all of them once the
 * user has confirmed. The count comes from the global state, so the button goes away by itself
 * when no pinned message is left.
 */
import Vexel, { memo, useBooleanState, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectPinnedIds } from '../../../global/selectors';
import Button from '../../ui/Button';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import Icon from '../../ui/Icon';

type OwnProps = { chatId: string; threadId: number };
type StateProps = { pinnedCount: number };

const UnpinAllButton = ({ chatId, threadId, pinnedCount }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isPromptOpen, openPrompt, closePrompt] = useBooleanState();

  // The steps follow each other without waiting for the unpinning to finish, so the view is left
  // at once.
  const handleConfirm = useStableCallback(() => {
    getActions().unpinAllMessages({ chatId, threadId });
    closePrompt();
    getActions().openPreviousChat();
  });

  // This has to stay below the hooks, which must run in the same order on each render. With a
  // count of 0, the prompt is not rendered either.
  if (!pinnedCount) return undefined;

  return (
    <div className="footer-button">
      <Button className="unpin-all-button" size="smaller" pill fluid color="secondary" onClick={openPrompt}>
        <Icon name="unpin" />
        <span>{translate('Chat.Pinned.UnpinAll', pinnedCount, 'i')}</span>
      </Button>
      <ConfirmPrompt
        isOpen={isPromptOpen}
        title={translate('Chat.PanelUnpinAllMessages')}
        text={translate('Chat.UnpinAllMessagesConfirmation', pinnedCount, 'i')}
        confirmLabel={translate('DialogUnpin')}
        confirmHandler={handleConfirm}
        onClose={closePrompt}
      />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, threadId }): StateProps => ({
      pinnedCount: selectPinnedIds(global, chatId, threadId)?.length ?? 0,
    }),
  )(UnpinAllButton),
);
