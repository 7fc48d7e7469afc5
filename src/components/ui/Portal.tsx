import Vexel, {
  render,
  useMutatePhaseEffect,
  usePersistentRef,
  useUnmountCleanup,
  type VexelNode,
} from '../../framework';

type OwnProps = {
  containerId?: string;
  className?: string;
  children?: VexelNode;
};

/** Renders its content at the end of the page, where no scroll container or `z-index` of a screen limits it. */
const Portal = ({ containerId = '#portals', className, children }: OwnProps) => {
  const blockRef = usePersistentRef<HTMLDivElement>();
  blockRef.current ??= document.createElement('div');
  const block = blockRef.current;

  useMutatePhaseEffect(() => {
    const container = document.querySelector(containerId);
    if (!container) return undefined;

    block.className = className ?? '';
    container.appendChild(block);
    return () => block.remove();
  }, [className, containerId]);

  useUnmountCleanup(() => render(undefined, block));

  // Must come after all hooks, because rendering other components resets
  // the positions from which this component's hooks read their state.
  // biome-ignore lint/complexity/noUselessFragments: the content may be a text or a list
  render(<>{children}</>, block);
  return undefined;
};

export default Portal;
