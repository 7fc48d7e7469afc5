/*
 * Renders the scrollable list of participants, with the videos above it in the same scroll
 * container. Only the ids in the current slice become rows, and more participants are requested as
 * the user scrolls.
 */
import Vexel, { memo, useListSliceLoader, useStableCallback, type VexelNode } from '../../../framework';
import { getActions } from '../../../global';
import LazyScrollList from '../../ui/lists/LazyScrollList';
import Participant from './Participant';

type OwnProps = {
  participantIds: string[];
  /**
   * The total of the call, which can be higher than the number of loaded ids.
   */
  participantsCount: number;
  /** The height of the videos above the list, in px. */
  panelOffset: number;
  children: VexelNode;
  onScroll: (event: Event) => void;
  onRemove: (userId: string) => void;
};

const ParticipantList = ({
  participantIds,
  participantsCount,
  panelOffset,
  children,
  onScroll,
  onRemove,
}: OwnProps) => {
  const loadMore = useStableCallback(() => getActions().loadMoreGroupCallParticipants());
  // With 50 ids of 120, the loader can ask for more. Once all 120 are there, it gets undefined and
  // sends no further requests.
  const [viewportIds, getMore] = useListSliceLoader(
    participantIds.length < participantsCount ? loadMore : undefined,
    participantIds,
  );

  return (
    <LazyScrollList
      className="participants custom-scroll"
      items={viewportIds}
      itemSelector=".Participant"
      noScrollRestoreOnTop
      beforeChildren={
        <div key="videos" className="panel-videos" style={`height: ${panelOffset}px`}>
          {children}
        </div>
      }
      onLoadMore={getMore}
      onScroll={onScroll}
    >
      {viewportIds?.map((id) => (
        <Participant key={id} participantId={id} onRemove={onRemove} />
      ))}
    </LazyScrollList>
  );
};

export default memo(ParticipantList);
