import { memo, useDeferredEffect, usePersistentRef, useTranslateFunction } from '../../../framework';
import { getGlobal, withGlobal } from '../../../global';
import { getSenderTitle } from '../../../global/helpers';
import { selectActiveGroupCall, selectPeer } from '../../../global/selectors';
import type { AppGroupCall } from '../../../shared/types';
import { announce } from '../../ui/helpers/announce';

type StateProps = { participants?: AppGroupCall['participants'] };

/** Makes screen readers announce people who join the voice chat after the user. */
const JoinAnnouncer = ({ participants = {} }: StateProps) => {
  const translate = useTranslateFunction();
  const knownIdsRef = usePersistentRef<string[]>([]);

  const everybody = Object.values(participants);
  const self = everybody.find(({ isSelf }) => isSelf);
  // The records of earlier participants may load later, so their time of joining is compared.
  const newIds = everybody.filter(({ date }) => self && date > self.date).map(({ id }) => id);

  useDeferredEffect(() => {
    const global = getGlobal();
    for (const id of newIds) {
      const peer = knownIdsRef.current!.includes(id) ? undefined : selectPeer(global, id);
      if (peer) announce(translate('%@ joined the voice chat', getSenderTitle(translate, peer)));
    }
    knownIdsRef.current = newIds;
  }, [newIds.join()]);

  return undefined;
};

export default memo(
  withGlobal((global): StateProps => ({ participants: selectActiveGroupCall(global)?.participants }))(JoinAnnouncer),
);
