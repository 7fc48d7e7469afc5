import { lateComponent } from '../../../app/lateComponent';
import Vexel, { memo } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsChannel, selectTabRecord } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import type { AppNewPoll } from '../../../shared/types';

const PollModal = lateComponent('poll', 'PollModal');

type OwnProps = {
  chatId: string;
  /** Whether the poll form belongs to this composer, since several of them can be on the page. */
  isActive: boolean;
  onSend: (poll: AppNewPoll) => void;
};

type StateProps = { pollModal: TabState['pollModal']; isChannel: boolean };

const close = () => getActions().closePollModal();

/** Renders the form for a new poll when it's requested. */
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
