import Vexel, { memo, useDeferredEffect, useState, type VexelNode } from '../../../framework';
import { makeBemClassBuilder } from '../../../shared/classNames';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import type { NoneToVoid } from '../../../shared/schedulers';
import { makePressable } from '../helpers/makePressable';
import './Spoiler.scss';

type OwnProps = {
  children: VexelNode;
  /** Spoilers of one container open together. Without one they stay closed. */
  containerId?: string;
};

const buildClassName = makeBemClassBuilder('Spoiler');
const spoilerRevealersByContainer = new Map<string, Set<NoneToVoid>>();

const Spoiler = ({ children, containerId }: OwnProps) => {
  const [isRevealed, setIsRevealed] = useState(false);

  useDeferredEffect(
    () => (containerId ? addRevealer(containerId, () => setIsRevealed(true)) : undefined),
    [containerId],
  );

  function revealAll(event: Event) {
    event.preventDefault();
    event.stopPropagation();
    for (const reveal of spoilerRevealersByContainer.get(containerId!) ?? []) reveal();
  }

  const isConcealed = !isRevealed;
  return (
    <span
      className={buildClassName('&', isConcealed && 'concealed', isConcealed && containerId && 'animated')}
      data-entity-type={ApiMessageEntityTypes.Spoiler}
      {...(isConcealed && containerId ? { ...makePressable(revealAll), 'aria-label': 'Spoiler' } : undefined)}
    >
      <span className={buildClassName('content')} aria-hidden={isConcealed || undefined}>
        {children}
      </span>
    </span>
  );
};

function addRevealer(containerId: string, reveal: NoneToVoid) {
  const revealers = spoilerRevealersByContainer.get(containerId) ?? new Set();
  spoilerRevealersByContainer.set(containerId, revealers.add(reveal));

  return () => {
    revealers.delete(reveal);
    if (!revealers.size) spoilerRevealersByContainer.delete(containerId);
  };
}

export default memo(Spoiler);
