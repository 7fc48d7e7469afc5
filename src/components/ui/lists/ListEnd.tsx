import Vexel, { type ObserveFn, useDeferredEffect, useIntersectionFlag, usePersistentRef } from '../../../framework';

type OwnProps = {
  /** Undefined until the first page is loaded. */
  items?: readonly unknown[];
  observe: ObserveFn;
  /** Called when the user is near the end, or when nothing is loaded yet. */
  onLoadMore?: () => void;
};

/** An element at the end of a list that is loaded in pages. It asks for the next page. */
const ListEnd = ({ items, observe, onLoadMore }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const isNear = useIntersectionFlag(ref, observe);
  useDeferredEffect(() => {
    if (isNear || !items) onLoadMore?.();
  }, [isNear, items]);

  return <div ref={ref} />;
};

export default ListEnd;
