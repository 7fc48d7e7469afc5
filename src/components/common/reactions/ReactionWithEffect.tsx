import Vexel, { memo, type ObserveFn, useOpenCloseTransition, useState } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { AppAvailableReaction, AppReaction } from '../../../shared/types';
import ReactionEffect from './ReactionEffect';
import ReactionStaticEmoji from './ReactionStaticEmoji';
import './ReactionWithEffect.scss';

type OwnProps = {
  /** Names the message that shows it. */
  containerId: string;
  reaction: AppReaction;
  availableReactions?: readonly AppAvailableReaction[];
  /** It has just been chosen. */
  isActive: boolean;
  /** The reaction itself is shown in another way. */
  isOnlyEffect?: boolean;
  /** In px. */
  size: number;
  observeIntersection?: ObserveFn;
};

/** A reaction that comes to life when it is chosen. */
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
