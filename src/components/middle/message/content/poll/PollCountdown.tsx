/*
 * Measures and shows the time that is left to answer. The hook derives the seconds from the
 * server's time on each render and keeps no count of its own, and its timer only causes the next
 * render. The component draws the number it is given as text and as a shrinking ring.
 */
import Vexel, { useRepeatingTimer, useRerender } from '../../../../../framework';
import { joinClassNames } from '../../../../../shared/classNames';
import { formatMediaDuration } from '../../../../../shared/formats/durationFormats';
import { clampValue } from '../../../../../shared/numbers';
import { serverNowSeconds } from '../../../../../shared/serverTime';
import type { AppPollSummary } from '../../../../../shared/types';

/**
 * The length of a circle with the radius 6 that is used below, 2 * 6 * π.
 */
const POLL_COUNTDOWN_CIRCUMFERENCE = 12 * Math.PI;
const HURRY_SECONDS = 5;

/**
 * Returns the seconds that are left to answer a quiz. They are based on the clock, since browsers slow down the timers
 * of windows in the background.
 */
export function usePollCountdown({ closed, closeDate = 0, closePeriod = 0 }: AppPollSummary) {
  const rerender = useRerender();
  // The limits keep a clock that is off from showing more than the whole period or less than 0. A
  // result of 0 also stops the timer.
  const secondsLeft = closed || !closeDate ? 0 : clampValue(closeDate - serverNowSeconds(), 0, closePeriod);
  useRepeatingTimer(rerender, secondsLeft ? 1000 : undefined, true);
  return secondsLeft;
}

/**
 * The offset of the ring goes from 0 to minus one circumference. With 15 of 60 seconds left, it is
 * (0.25 - 1), so -0.75 circumferences. The period is a divisor and must not be 0.
 */
const PollCountdown = ({ secondsLeft, closePeriod }: { secondsLeft: number; closePeriod: number }) => (
  <div className={joinClassNames('poll-countdown', secondsLeft <= HURRY_SECONDS && 'hurry-up')} role="timer">
    {formatMediaDuration(secondsLeft)}
    <svg width="16" height="16" viewBox="0 0 16 16" aria-hidden>
      <circle
        className="poll-countdown-progress"
        cx="8"
        cy="8"
        r="6"
        transform="rotate(-90 8 8)"
        stroke-dasharray={POLL_COUNTDOWN_CIRCUMFERENCE}
        stroke-dashoffset={(secondsLeft / closePeriod - 1) * POLL_COUNTDOWN_CIRCUMFERENCE}
      />
    </svg>
  </div>
);

export default PollCountdown;
