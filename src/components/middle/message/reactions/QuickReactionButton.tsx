/*
 * Draws a small round button with one reaction and asks the global actions to send the default
 * reaction when it is clicked. The reaction from the props is only used for the picture: the
 * action gets just the ids of the chat and the message, so the caller has to pass the reaction
 * that the action will send.
 */
import Vexel, { REM, type Ref, useStableCallback } from '../../../../framework';
import { getActions } from '../../../../global';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppAvailableReaction, AppMessage, AppReaction } from '../../../../shared/types';
import ReactionStaticEmoji from '../../../common/reactions/ReactionStaticEmoji';
import Button from '../../../ui/Button';
import './QuickReactionButton.scss';

type OwnProps = {
  ref: Ref<HTMLButtonElement | undefined>;
  message: AppMessage;
  reaction: AppReaction;
  availableReactions?: readonly AppAvailableReaction[];
  /**
   * Only switches a class. The button is rendered either way.
   */
  isVisible: boolean;
};

const SIZE = 1.75 * REM;

/** A button that sends the user's default reaction. Keyboard users find this reaction in the menu of the message. */
const QuickReactionButton = ({ ref, message, reaction, availableReactions, isVisible }: OwnProps) => {
  const send = useStableCallback(() =>
    getActions().sendDefaultReaction({ chatId: message.chatId, messageId: message.id }),
  );

  return (
    <Button
      ref={ref}
      className={joinClassNames('quick-reaction', isVisible && 'visible')}
      round
      color="translucent"
      size="tiny"
      tabIndex={-1}
      shouldStopPropagation
      onClick={send}
    >
      <ReactionStaticEmoji reaction={reaction} availableReactions={availableReactions} size={SIZE} />
    </Button>
  );
};

export default QuickReactionButton;
