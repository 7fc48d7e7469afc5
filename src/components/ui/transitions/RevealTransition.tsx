import Vexel, { type Ref, useOpenCloseTransition, usePersistentRef, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';

type OwnProps = {
  ref?: Ref<HTMLDivElement | undefined>;
  isOpen: boolean;
  /** Keeps the element in the page, but not displayed. */
  isHidden?: boolean;
  /** The styles of the caller fade it, by the classes for each state. */
  isCustom?: boolean;
  id?: string;
  className?: string;
  style?: string;
  children?: VexelNode;
  noCloseTransition?: boolean;
  shouldAnimateFirstRender?: boolean;
  onClick?: (event: MouseEvent) => void;
};

/** Fades its content in and out. On the way out it shows what it had when it was open. */
const RevealTransition = ({
  ref,
  isOpen,
  isHidden,
  isCustom,
  id,
  className,
  style,
  children,
  noCloseTransition,
  shouldAnimateFirstRender,
  onClick,
}: OwnProps) => {
  const openChildrenRef = usePersistentRef<VexelNode>();
  if (isOpen) openChildrenRef.current = children;

  const { shouldRender, transitionClassNames } = useOpenCloseTransition(
    isOpen && !isHidden,
    undefined,
    !shouldAnimateFirstRender,
    !isCustom && 'fast',
    noCloseTransition,
  );
  if (!shouldRender && !isHidden) return undefined;

  return (
    // biome-ignore lint/a11y: whoever makes it a button gives it one inside
    <div ref={ref} id={id} className={joinClassNames(className, transitionClassNames)} style={style} onClick={onClick}>
      {openChildrenRef.current}
    </div>
  );
};

export default RevealTransition;
