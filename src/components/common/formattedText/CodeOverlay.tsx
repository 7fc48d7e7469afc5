/*
 * Offers buttons to toggle word wrap and to copy the code. After rendering, an effect measures
 * whether any line of the code wraps inside the parent element, and the result decides whether the
 * wrap button appears. The wrap state is held here and also reported to the owner, which applies
 * it to the block.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  useViewportSize,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { areLinesWrapped } from '../../../text/code/areLinesWrapped';
import IconButton from '../../ui/IconButton';
import { copyText } from '../helpers/copyText';

type OwnProps = {
  text: string;
  className?: string;
  noCopy?: boolean;
  onWordWrapToggle: (isWordWrapped: boolean) => void;
};

/** The buttons for a block of code. */
const CodeOverlay = ({ text, className, noCopy, onWordWrapToggle }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  // The size isn't used for rendering. It is a dependency of the effect below, since a resized
  // window can make lines wrap or fit again.
  const { width, height } = useViewportSize();
  const [isWordWrapped, setIsWordWrapped] = useState(true);
  const [hasWrappedLines, setHasWrappedLines] = useState(false);

  // Only wrapped code has to be checked. Without wrapping, the button must stay, so that the user can turn it on again.
  useDeferredEffect(() => {
    // The overlay has to be a direct child of the code block, because its parent is what gets
    // measured.
    const block = ref.current?.parentElement;
    if (block && isWordWrapped) setHasWrappedLines(areLinesWrapped(text, block));
  }, [text, isWordWrapped, width, height]);

  // Both calls get the same negated value, which keeps the owner's copy of the state in step with
  // this one.
  const toggleWordWrap = useStableCallback(() => {
    setIsWordWrapped(!isWordWrapped);
    onWordWrapToggle(!isWordWrapped);
  });

  const copy = useStableCallback(() => copyText(text, translate('TextCopied')));

  // Without a copy button and without wrapped lines there is nothing to press, so the container is
  // hidden. It stays in the document because the effect needs its ref.
  return (
    <div ref={ref} className={joinClassNames(className, noCopy && !hasWrappedLines && 'hidden')}>
      {hasWrappedLines && (
        <IconButton
          icon="word-wrap"
          className={isWordWrapped ? 'active' : undefined}
          size="tiny"
          ariaLabel={translate('Word Wrap')}
          onClick={toggleWordWrap}
        />
      )}
      {!noCopy && <IconButton icon="copy" size="tiny" ariaLabel={translate('Copy')} onClick={copy} />}
    </div>
  );
};

export default memo(CodeOverlay);
