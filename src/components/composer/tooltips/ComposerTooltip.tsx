import Vexel, { type HtmlProps, type Ref, useOpenCloseTransition, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { preventMessageInputBlurWithBubbling } from '../../ui/helpers/preventMessageInputBlur';
import './ComposerTooltip.scss';

/** The props for moving the focus through the items. */
type GridProps = Pick<HtmlProps<HTMLDivElement>, 'tabIndex' | 'onFocus' | 'onBlur' | 'onKeyDown'>;

type OwnProps = GridProps & {
  ref?: Ref<HTMLDivElement | undefined>;
  isOpen: boolean;
  className: string;
  /** The items are in a single row. */
  isStrip?: boolean;
  ariaLabel: string;
  /** The keys of the message input choose from the items. Otherwise the focus moves through them. */
  hasOptions?: boolean;
  children?: VexelNode;
  onMouseMove?: () => void;
  onScroll?: () => void;
};

const CLOSE_DURATION_MS = 150;

/** The box for suggestions above the message input. The caret stays in the input. */
const ComposerTooltip = ({
  ref,
  isOpen,
  className,
  isStrip,
  ariaLabel,
  hasOptions,
  children,
  onMouseMove,
  ...gridProps
}: OwnProps) => {
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(
    isOpen,
    undefined,
    undefined,
    'fast',
    undefined,
    CLOSE_DURATION_MS,
  );
  if (!shouldRender) return undefined;

  return (
    <div
      ref={ref}
      className={joinClassNames(
        'composer-tooltip',
        className,
        isStrip ? 'strip custom-scroll-x' : 'custom-scroll',
        transitionClassNames,
      )}
      {...{ role: hasOptions ? 'listbox' : 'group', 'aria-label': ariaLabel }}
      // While the box closes, it must not take the focus.
      inert={!isOpen}
      onMouseDown={preventMessageInputBlurWithBubbling}
      onMouseMove={onMouseMove}
      {...gridProps}
    >
      {children}
    </div>
  );
};

export default ComposerTooltip;
