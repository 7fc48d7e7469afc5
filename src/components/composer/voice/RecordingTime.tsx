/*
 * Shows the running time of a recording with hundredths of a second, and marks it with a class
 * while paused.
 */
import Vexel, { memo, type Signal, useGetterState } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatDurationWithHundredths } from '../../../shared/formats/durationFormats';
import './RecordingTime.scss';

type OwnProps = {
  /** In milliseconds. */
  getElapsed: Signal<number>;
  isPaused: boolean;
};

const RecordingTime = ({ getElapsed, isPaused }: OwnProps) => {
  // Reads the signal here, so a new time needs no new props from the parent.
  const time = useGetterState(() => formatDurationWithHundredths(getElapsed()), [getElapsed]);
  return (
    <span className={joinClassNames('recording-state', isPaused && 'paused')} role="timer">
      {time}
    </span>
  );
};

export default memo(RecordingTime);
