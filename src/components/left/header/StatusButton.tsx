/*
 * Draws a button with the current user's emoji status, or a premium icon without one, and opens a
 * picker from it. A choice goes to the global state through an action and is also remembered here.
 * Once the status in the state matches that remembered choice, particles play over the button
 * until they end or a timer runs out. A second timer reloads the user when a status expires.
 */
import { lateComponent } from '../../../app/lateComponent';
import Vexel, {
  memo,
  useBooleanState,
  useDelayedCall,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectUser } from '../../../global/selectors';
import { EMOJI_STATUS_LOOP_LIMIT, MAX_INT_32 } from '../../../shared/constants';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppEmojiStatus } from '../../../shared/types';
import CustomEmojiView from '../../common/customEmoji/CustomEmojiView';
import CustomReactionParticles from '../../common/customEmoji/CustomReactionParticles';
import { useCustomEmoji } from '../../common/customEmoji/useCustomEmoji';
import PremiumIcon from '../../common/peers/PremiumIcon';
import Button from '../../ui/Button';
import './StatusButton.scss';

const StatusPickerMenu = lateComponent('symbols', 'StatusPickerMenu');

type StateProps = { emojiStatus?: AppEmojiStatus };

const EMOJI_STATUS_SIZE = 24;
const EFFECT_MS = 1500;

/** Shows the user's emoji status, and lets premium users choose another one. */
const StatusButton = ({ emojiStatus }: StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLButtonElement>();
  const [isOpen, open, close] = useBooleanState();

  // The server sends no update when a status ends, so the user's record is loaded again at that time.
  const until = emojiStatus?.until;
  // The end is in seconds and the delay in milliseconds: 60 seconds ahead gives 60,000, and a time
  // already past gives 0. The cap is needed because browsers keep timer delays as 32-bit integers,
  // and a larger one would fire at once.
  useDelayedCall(
    () => getActions().loadCurrentUser(),
    until && Math.min(Math.max(0, until - serverNowSeconds()) * 1000, MAX_INT_32),
    [until],
  );

  // Only a status that was chosen with this button gets an animation, after the server has accepted it.
  const [chosenId, setChosenId] = useState<string | undefined>(undefined);
  // Without the first check, a user with neither a choice nor a status would count as celebrated,
  // since undefined equals undefined.
  const isCelebrated = chosenId !== undefined && chosenId === emojiStatus?.documentId;
  const { customEmoji } = useCustomEmoji(isCelebrated ? chosenId : undefined);
  const endEffect = useStableCallback(() => setChosenId(undefined));
  // This ends the celebration even if the custom emoji hasn't loaded and no particles could report
  // their end.
  useDelayedCall(endEffect, isCelebrated ? EFFECT_MS : undefined);

  const handleSelect = useStableCallback((status: { id: string }) => {
    // Choosing the present status again would match immediately and animate without any change.
    if (status.id !== emojiStatus?.documentId) setChosenId(status.id);
    getActions().setEmojiStatus({ emojiStatus: status });
  });

  return (
    <div className="StatusButton-place">
      <Button
        ref={ref}
        className="StatusButton"
        round
        size="smaller"
        color="translucent"
        ariaLabel={translate('Emoji status')}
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
      {isCelebrated && customEmoji && (
        <CustomReactionParticles customEmoji={customEmoji} size={EMOJI_STATUS_SIZE} onEnded={endEffect} />
      )}
      <StatusPickerMenu isOpen={isOpen} statusButtonRef={ref} onEmojiStatusSelect={handleSelect} onClose={close} />
    </div>
  );
};

export default memo(
  withGlobal(
    (global): StateProps => ({
      emojiStatus: global.currentUserId ? selectUser(global, global.currentUserId)?.emojiStatus : undefined,
    }),
  )(StatusButton),
);
