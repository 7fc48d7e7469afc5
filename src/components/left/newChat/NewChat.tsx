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
  /** Called once the new chat is open. */
  onCreated: () => void;
};

const CONTENT_COUNT = LeftColumnContent.NewGroupStep2 + 1;

/** Creates a group or channel in two steps: first the members, then the name. */
const NewChat = ({ isActive, isChannel = false, content, onContentChange, onBack, onCreated }: OwnProps) => {
  const [memberIds, setMemberIds] = useState<string[]>([]);
  const goOn = useStableCallback(() =>
    onContentChange(isChannel ? LeftColumnContent.NewChannelStep2 : LeftColumnContent.NewGroupStep2),
  );

  return (
    // Both steps stay mounted, so that nothing is lost when the user goes back to add another member.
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
