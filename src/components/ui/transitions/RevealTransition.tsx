import Vexel, { type Ref, useOpenCloseTransition, usePersistentRef, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';

type OwnProps = {
  ref?: Ref<HTMLDivElement | undefined>;
  isOpen: boolean;
  /** Sets `display: none` while the element is closed, in place of removing it. */
  isHidden?: boolean;
  /** Has no default fade. The styles of the caller use the class names of the states. */
  isCustom?: boolean;
  id?: string;
  className?: string;
  style?: string;
  children?: VexelNode;
  noCloseTransition?: boolean;
  shouldAnimateFirstRender?: boolean;
  onClick?: (event: MouseEvent) => void;
};

/** Fades its content in and out. While it fades out, it keeps the content that it had when it was open. */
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
    // biome-ignore lint/a11y: callers that handle clicks provide a button inside
    <div ref={ref} id={id} className={joinClassNames(className, transitionClassNames)} style={style} onClick={onClick}>
      {openChildrenRef.current}
    </div>
  );
};

export default RevealTransition;
