import Vexel, { memo, type Signal, useGetterState } from '../../../framework';
import { formatDurationWithHundredths } from '../../../shared/formats/durationFormats';
import './RecordingTime.scss';

type OwnProps = {
  /** In milliseconds. */
  getElapsed: Signal<number>;
};

const RecordingTime = ({ getElapsed }: OwnProps) => {
  const time = useGetterState(() => formatDurationWithHundredths(getElapsed()), [getElapsed]);
  return (
    <span className="recording-state" role="timer">
      {time}
    </span>
  );
};

export default memo(RecordingTime);
