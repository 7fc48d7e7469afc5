import Vexel, { LAYER_TRANSITION, memo, useStableCallback, useState } from '../../../framework';
import { LeftColumnContent } from '../../../shared/enums';
import Transition from '../../ui/transitions/Transition';
import NewChatStep1 from './NewChatStep1';
import NewChatStep2 from './NewChatStep2';
import './NewChat.scss';

type OwnProps = {
  isActive: boolean;
  isChannel?: boolean;
  content: LeftColumnContent;
  onContentChange: (content: LeftColumnContent) => void;
  onBack: () => void;
  /** The new chat is open. */
  onCreated: () => void;
};

const CONTENT_COUNT = LeftColumnContent.NewGroupStep2 + 1;

/** Asks first for the members of a new group or channel, then for its name. */
const NewChat = ({ isActive, isChannel = false, content, onContentChange, onBack, onCreated }: OwnProps) => {
  const [memberIds, setMemberIds] = useState<string[]>([]);
  const goOn = useStableCallback(() =>
    onContentChange(isChannel ? LeftColumnContent.NewChannelStep2 : LeftColumnContent.NewGroupStep2),
  );

  return (
    // Both steps stay: whoever goes back for another member finds everything as they left it.
    <Transition id="NewChat" name={LAYER_TRANSITION} renderCount={CONTENT_COUNT} activeKey={content}>
      {(isShown, _isFrom, key) =>
        key === LeftColumnContent.NewGroupStep1 || key === LeftColumnContent.NewChannelStep1 ? (
          <NewChatStep1
            isActive={isActive && isShown}
            isChannel={isChannel}
            memberIds={memberIds}
            onMemberIdsChange={setMemberIds}
            onNextStep={goOn}
            onBack={onBack}
          />
        ) : (
          <NewChatStep2
            isActive={isActive && isShown}
            isChannel={isChannel}
            memberIds={memberIds}
            onBack={onBack}
            onCreated={onCreated}
          />
        )
      }
    </Transition>
  );
};

export default memo(NewChat);
