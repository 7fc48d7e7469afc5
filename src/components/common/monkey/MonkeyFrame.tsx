import { Bundles } from '../../../app/bundles';
import { useBundleModule } from '../../../app/hooks/useBundleModule';
import Vexel, { useDelayedCall, useState, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './MonkeyFrame.scss';

type OwnProps = { size: number; isBig?: boolean; hasPreview: boolean; children: VexelNode };

const MAX_CHATS_WAIT_MS = 1000;

/** Contains the animations of the monkey, one above the other. A picture is shown until they have loaded. */
const MonkeyFrame = ({ size, isBig, hasPreview, children }: OwnProps) => {
  // While the user is typing a code or password, the chats load, which come next. If that takes long, the picture
  // stays, because the player of the animations is larger still and would delay the chats.
  const isChatListLoaded = Boolean(useBundleModule(Bundles.Main, 'Main'));
  const areChatsLoaded = Boolean(useBundleModule('chat', 'OpenChat', !isChatListLoaded));
  const [isSlow, setIsSlow] = useState(false);
  useDelayedCall(() => setIsSlow(true), areChatsLoaded ? undefined : MAX_CHATS_WAIT_MS);

  return (
    <div
      id="monkey"
      className={joinClassNames('MonkeyFrame', isBig && 'big')}
      style={`width: ${size}px; height: ${size}px`}
      aria-hidden
    >
      {hasPreview && <div className="monkey-preview" />}
      {areChatsLoaded && !isSlow && children}
    </div>
  );
};

export default MonkeyFrame;
