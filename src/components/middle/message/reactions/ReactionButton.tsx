/*
 * Draws one reaction of a message with either the pictures of its people or their number, and
 * toggles the reaction on a click. It keeps no state of its own: the click only calls a global
 * action, and the chosen look follows from the props.
 */
import Vexel, { type ObserveFn, REM, useStableCallback, useTranslateFunction } from '../../../../framework';
import { getActions } from '../../../../global';
import { getSenderTitle } from '../../../../global/helpers';
import { joinClassNames } from '../../../../shared/classNames';
import { getComma } from '../../../../shared/formats/comma';
import { formatIntegerCompact } from '../../../../shared/formats/numberFormats';
import type { AppAvailableReaction, AppPeer, AppReaction } from '../../../../shared/types';
import AvatarList from '../../../common/avatar/AvatarList';
import ReactionWithEffect from '../../../common/reactions/ReactionWithEffect';
import Button from '../../../ui/Button';
import RollingCounter from '../../../ui/counters/RollingCounter';

type OwnProps = {
  chatId: string;
  messageId: number;
  containerId: string;
  reaction: AppReaction;
  /**
   * Decides between pictures and number: two known people with a count of 2 are shown as pictures,
   * but with a count of 3 the number is shown. Without a list of people the comparison fails too,
   * which also gives the number.
   */
  count: number;
  isChosen: boolean;
  isActive: boolean;
  /** The known people with this reaction. They are only shown if all of them are known, or else their number is. */
  peers?: readonly AppPeer[];
  availableReactions?: readonly AppAvailableReaction[];
  observeIntersection: ObserveFn;
};

const ICON_SIZE = 1.25 * REM;

const ReactionButton = (props: OwnProps) => {
  // What is not picked out here goes on to the icon, so a new prop that the icon should not get
  // has to be named in this line.
  const { chatId, messageId, reaction, count, isChosen, peers, ...icon } = props;
  const translate = useTranslateFunction();
  const toggle = useStableCallback(() => getActions().toggleReaction({ chatId, messageId, reaction }));

  return (
    <Button
      className={joinClassNames('message-reaction', isChosen && 'chosen')}
      size="tiny"
      isPressed={isChosen}
      shouldStopPropagation
      onClick={toggle}
    >
      <ReactionWithEffect {...icon} reaction={reaction} size={ICON_SIZE} />
      {peers?.length === count ? (
        <div role="img" aria-label={peers.map((peer) => getSenderTitle(translate, peer)).join(getComma(translate))}>
          <AvatarList peers={peers} size="mini" />
        </div>
      ) : (
        <RollingCounter className="counter" text={formatIntegerCompact(count)} />
      )}
    </Button>
  );
};

export default ReactionButton;
