import { useBundleModule } from '../../../app/hooks/useBundleModule';
import Vexel, { type Component, usePersistentRef } from '../../../framework';
import Loading from '../../ui/placeholders/Loading';
import { ROOMS, type Room, type RoomName } from './rooms';

/**
 * Stands for a component of a room. One that opens over the page says by `isOpen` when it does, and is there from then on,
 * so that it can fade out. Any other has a place of its own on the page, which shows that it is loading.
 */
function makeRoomContainer(room: RoomName, name: string): Component<{ isOpen?: boolean }> {
  const RoomContainer = (props: { isOpen?: boolean }) => {
    const isOverPage = 'isOpen' in props;
    const wasOpenedRef = usePersistentRef(false);
    wasOpenedRef.current ||= !isOverPage || Boolean(props.isOpen);

    const Content = useBundleModule(room, name as never, !wasOpenedRef.current) as Component | undefined;
    if (!wasOpenedRef.current) return undefined;
    if (Content) return <Content {...props} />;
    return isOverPage ? undefined : <Loading />;
  };
  RoomContainer.innerDebugName = name;
  return RoomContainer;
}

export const roomContainers = Object.fromEntries(
  Object.entries<Room>(ROOMS).flatMap(([room, { components = [] }]) =>
    components.map((name) => [name, makeRoomContainer(room as RoomName, name)]),
  ),
);
