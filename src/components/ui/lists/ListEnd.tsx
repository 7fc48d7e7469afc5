import Vexel, { type ObserveFn, useDeferredEffect, useIntersectionFlag, usePersistentRef } from '../../../framework';

type OwnProps = {
  /** Missing until they are known. */
  items?: readonly unknown[];
  observe: ObserveFn;
  /** The end is near, or nothing is known yet. */
  onLoadMore?: () => void;
};

/** Stands below a list that comes in pages, and asks for the next one. */
const ListEnd = ({ items, observe, onLoadMore }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const isNear = useIntersectionFlag(ref, observe);
  useDeferredEffect(() => {
    if (isNear || !items) onLoadMore?.();
  }, [isNear, items]);

  return <div ref={ref} />;
};

export default ListEnd;
