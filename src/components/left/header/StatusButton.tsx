import { Bundles } from '../../../app/bundles';
import { useBundleModule } from '../../../app/hooks/useBundleModule';
import Vexel, { memo, useBooleanState, useDelayedCall, usePersistentRef, useStableCallback } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectUser } from '../../../global/selectors';
import { EMOJI_STATUS_LOOP_LIMIT, MAX_INT_32 } from '../../../shared/constants';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppEmojiStatus } from '../../../shared/types';
import CustomEmojiView from '../../common/customEmoji/CustomEmojiView';
import PremiumIcon from '../../common/peers/PremiumIcon';
import Button from '../../ui/Button';

type StateProps = { emojiStatus?: AppEmojiStatus };

const EMOJI_STATUS_SIZE = 24;

/** Shows the emoji beside the user's name, and lets premium users choose another. */
const StatusButton = ({ emojiStatus }: StateProps) => {
  const ref = usePersistentRef<HTMLButtonElement>();
  const [isOpen, open, close] = useBooleanState();
  const StatusPickerMenu = useBundleModule(Bundles.Extra, 'StatusPickerMenu', !isOpen);

  // The server tells nobody that a status has ended.
  const until = emojiStatus?.until;
  useDelayedCall(
    () => getActions().loadCurrentUser(),
    until && Math.min(Math.max(0, until - serverNowSeconds()) * 1000, MAX_INT_32),
    [until],
  );

  const handleSelect = useStableCallback((status: { id: string }) => {
    getActions().setEmojiStatus({ emojiStatus: status });
  });

  return (
    <>
      <Button
        ref={ref}
        className="StatusButton"
        round
        size="smaller"
        color="translucent"
        ariaLabel="Emoji status"
        hasPopup
        isExpanded={isOpen}
        onClick={open}
      >
        {emojiStatus ? (
          <CustomEmojiView
            key={emojiStatus.documentId}
            documentId={emojiStatus.documentId}
            size={EMOJI_STATUS_SIZE}
            loopLimit={EMOJI_STATUS_LOOP_LIMIT}
          />
        ) : (
          <PremiumIcon big withGradient />
        )}
      </Button>
      {StatusPickerMenu && (
        <StatusPickerMenu isOpen={isOpen} statusButtonRef={ref} onEmojiStatusSelect={handleSelect} onClose={close} />
      )}
    </>
  );
};

export default memo(
  withGlobal(
    (global): StateProps => ({
      emojiStatus: global.currentUserId ? selectUser(global, global.currentUserId)?.emojiStatus : undefined,
    }),
  )(StatusButton),
);
