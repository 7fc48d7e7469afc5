import Vexel, { memo, type ObserveFn, useOpenCloseTransition, useState } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { AppAvailableReaction, AppReaction } from '../../../shared/types';
import ReactionEffect from './ReactionEffect';
import ReactionStaticEmoji from './ReactionStaticEmoji';
import './ReactionWithEffect.scss';

type OwnProps = {
  /** Identifies the message or story that contains the reaction. */
  containerId: string;
  reaction: AppReaction;
  availableReactions?: readonly AppAvailableReaction[];
  /** The user has just chosen the reaction. */
  isActive: boolean;
  /** Only shows the effect, since the reaction itself is shown elsewhere. */
  isOnlyEffect?: boolean;
  /** In px. */
  size: number;
  observeIntersection?: ObserveFn;
};

/** The icon of a reaction, which is animated when the user chooses it. */
const ReactionWithEffect = ({ containerId, isActive, isOnlyEffect, ...icon }: OwnProps) => {
  const { reaction, size } = icon;
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(isActive);
  const [isMoving, setIsMoving] = useState(false);

  return (
    <div className="ReactionWithEffect" style={`width: ${size}px; height: ${size}px`}>
      <ReactionStaticEmoji
        {...icon}
        className={joinClassNames((isOnlyEffect || (isMoving && shouldRender)) && 'is-covered')}
      />
      {shouldRender && (
        <ReactionEffect
          className={transitionClassNames}
          containerId={containerId}
          reaction={reaction}
          size={size}
          onMovingChange={setIsMoving}
        />
      )}
    </div>
  );
};

export default memo(ReactionWithEffect);
