import { lateComponent } from '../../../app/lateComponent';
import Vexel, { memo } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsChannel, selectTabRecord } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import type { AppNewPoll } from '../../../shared/types';

const PollModal = lateComponent('poll', 'PollModal');

type OwnProps = {
  chatId: string;
  /** Only one of the composers answers when the form is asked for. */
  isActive: boolean;
  onSend: (poll: AppNewPoll) => void;
};

type StateProps = { pollModal: TabState['pollModal']; isChannel: boolean };

const close = () => getActions().closePollModal();

/** The form for a new poll, once it is asked for. */
const NewPoll = ({ isActive, onSend, pollModal, isChannel }: OwnProps & StateProps) => (
  <PollModal
    isOpen={pollModal.isOpen && isActive}
    isQuiz={pollModal.isQuiz}
    shouldBeAnonymous={isChannel}
    onSend={onSend}
    onClear={close}
  />
);

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({
      pollModal: selectTabRecord(global).pollModal,
      isChannel: selectIsChannel(global, chatId),
    }),
  )(NewPoll),
);
