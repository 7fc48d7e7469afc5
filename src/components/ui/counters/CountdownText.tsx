import Vexel, {
  memo,
  useDeferredEffect,
  useRepeatingTimer,
  useRerender,
  useTranslateFunction,
} from '../../../framework';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import { serverNowSeconds } from '../../../shared/serverTime';

type OwnProps = {
  /** Key of a text with a placeholder for the remaining time. */
  langKey: string;
  /** The end of the countdown, as server time in seconds. */
  endsAt: number;
  onEnd?: () => void;
};

const UPDATE_INTERVAL_MS = 500;

const CountdownText = ({ langKey, endsAt, onEnd }: OwnProps) => {
  const translate = useTranslateFunction();
  const rerender = useRerender();
  const secondsLeft = endsAt - serverNowSeconds();
  const isRunning = secondsLeft > 0;

  useRepeatingTimer(rerender, isRunning ? UPDATE_INTERVAL_MS : undefined, true);

  useDeferredEffect(() => {
    if (!isRunning) onEnd?.();
  }, [isRunning, endsAt]);

  return isRunning ? <span>{translate(langKey, formatMediaDuration(secondsLeft))}</span> : undefined;
};

export default memo(CountdownText);
