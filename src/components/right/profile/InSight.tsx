import Vexel, {
  type ObserveFn,
  useIntersectionCallback,
  usePersistentRef,
  useState,
  type VexelNode,
} from '../../../framework';

type OwnProps = {
  className?: string;
  /** In px, before it has been there. */
  estimatedHeight: number;
  isShownAtFirst?: boolean;
  observe: ObserveFn;
  children: () => VexelNode;
};

/** A part of a long page. Far out of sight only its height is left. */
const InSight = ({ className, estimatedHeight, isShownAtFirst = false, observe, children }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const measuredRef = usePersistentRef<{ estimatedHeight: number; height: number }>();
  const [isShown, setIsShown] = useState(isShownAtFirst);

  useIntersectionCallback(ref, observe, ({ isIntersecting, boundingClientRect: { height } }) => {
    if (isShown && height) measuredRef.current = { estimatedHeight, height };
    setIsShown(isIntersecting);
  });

  // Another estimate means that there is more in it by now.
  const measured = measuredRef.current;
  const height = measured?.estimatedHeight === estimatedHeight ? measured.height : estimatedHeight;
  return (
    <div ref={ref} className={isShown ? className : undefined} style={isShown ? undefined : `height: ${height}px`}>
      {isShown && children()}
    </div>
  );
};

export default InSight;
