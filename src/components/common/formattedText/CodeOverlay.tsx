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

/** What can be done with the code block around it. */
const CodeOverlay = ({ text, className, noCopy, onWordWrapToggle }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const { width, height } = useViewportSize();
  const [isWordWrapped, setIsWordWrapped] = useState(true);
  const [hasWrappedLines, setHasWrappedLines] = useState(false);

  // Without wrapping there is nothing to find out, and the way back has to stay.
  useDeferredEffect(() => {
    const block = ref.current?.parentElement;
    if (block && isWordWrapped) setHasWrappedLines(areLinesWrapped(text, block));
  }, [text, isWordWrapped, width, height]);

  const toggleWordWrap = useStableCallback(() => {
    setIsWordWrapped(!isWordWrapped);
    onWordWrapToggle(!isWordWrapped);
  });

  const copy = useStableCallback(() => copyText(text, translate('TextCopied')));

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
