import Vexel, {
  type ObserveFn,
  useIntersectionCallback,
  usePersistentRef,
  useState,
  type VexelNode,
} from '../../../framework';

type OwnProps = {
  className?: string;
  /** The height in px until the content has been rendered and measured. */
  estimatedHeight: number;
  isShownAtFirst?: boolean;
  observe: ObserveFn;
  children: () => VexelNode;
};

/** A part of a long page. When it is far outside of the visible area, only an empty element with its height remains. */
const InSight = ({ className, estimatedHeight, isShownAtFirst = false, observe, children }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const measuredRef = usePersistentRef<{ estimatedHeight: number; height: number }>();
  const [isShown, setIsShown] = useState(isShownAtFirst);

  useIntersectionCallback(ref, observe, ({ isIntersecting, boundingClientRect: { height } }) => {
    if (isShown && height) measuredRef.current = { estimatedHeight, height };
    setIsShown(isIntersecting);
  });

  // A different estimate means that the content has changed, so the measured height is outdated.
  const measured = measuredRef.current;
  const height = measured?.estimatedHeight === estimatedHeight ? measured.height : estimatedHeight;
  return (
    <div ref={ref} className={isShown ? className : undefined} style={isShown ? undefined : `height: ${height}px`}>
      {isShown && children()}
    </div>
  );
};

export default InSight;
