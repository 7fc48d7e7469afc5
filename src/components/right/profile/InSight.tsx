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
  const heightRef = usePersistentRef(estimatedHeight);
  const [isShown, setIsShown] = useState(isShownAtFirst);

  useIntersectionCallback(ref, observe, ({ isIntersecting, boundingClientRect: { height } }) => {
    if (isShown && height) heightRef.current = height;
    setIsShown(isIntersecting);
  });

  return (
    <div
      ref={ref}
      className={isShown ? className : undefined}
      style={isShown ? undefined : `height: ${heightRef.current}px`}
    >
      {isShown && children()}
    </div>
  );
};

export default InSight;
