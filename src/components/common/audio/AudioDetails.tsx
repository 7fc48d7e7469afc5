/*
 * Renders the title and details of a sound, with a lower line that switches between two forms.
 * While the sound is midway, both exported components hand the `Playback` value to `PlayedTime`,
 * which shows a time and the seek line. Otherwise, they show the duration and names, separated by
 * bullets. No state is kept here: progress comes in as a snapshot from the caller, and the
 * controller in it is passed on to `SeekArea`, which makes the jumps.
 */
import type { AudioTrackController } from '../../../app/audio';
import Vexel, { type BufferedRange, useTranslateFunction, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { dropFalsy } from '../../../shared/collections';
import { formatHumanDateWithTime, formatPastTimeShort } from '../../../shared/formats/dateFormats';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import type { AppMessage } from '../../../shared/types';
import Link from '../../ui/Link';
import { formatTransferSize } from '../helpers/documentFiles';
import { renderText } from '../helpers/renderText';
import SeekArea from './SeekArea';

export type Playback = {
  track: AudioTrackController;
  isPlaying: boolean;
  /** In seconds. */
  duration: number;
  /** From 0 to 1. */
  playProgress: number;
  /**
   * Start and end are fractions of the whole length, as `PlayedTime` turns them into percentages.
   */
  bufferedRanges: BufferedRange[];
};

type OwnProps = {
  message: AppMessage;
  playback: Playback;
  senderTitle?: string;
  /** In seconds. */
  date?: number;
  /** How much of the file has been uploaded or downloaded, from 0 to 1. */
  transferProgress?: number;
  onDateClick?: () => void;
};

/** The title and details of music, in a chat or in the list of a chat's music. */
export const MusicDetails = ({ message, playback, date, transferProgress, onDateClick }: OwnProps) => {
  const translate = useTranslateFunction();
  // The message must contain music. A voice message has no `audio`, so destructuring would throw
  // here; `SearchDetails` handles both kinds.
  const { title, fileName, performer, size } = message.content.audio!;

  function renderMeta() {
    // This check comes first, so a sound that is played during its transfer shows the seek line
    // instead of the transferred size.
    if (getIsMidway(playback)) return <PlayedTime playback={playback} />;
    // Compared with `undefined` because 0 is a valid progress: a transfer that has just begun
    // already shows its size.
    if (transferProgress !== undefined) {
      return (
        <div className="meta">
          <span dir="auto">{formatTransferSize(size, transferProgress)}</span>
        </div>
      );
    }
    // A missing performer or date leaves a falsy part, which `joinWithBullets` drops together with
    // its bullet. Dates come in seconds, but the formatter gets milliseconds.
    return (
      <div className="meta">
        {joinWithBullets([
          <span className="duration">{formatMediaDuration(playback.duration)}</span>,
          performer && (
            <span className="performer" dir="auto" title={performer}>
              {renderText(performer)}
            </span>
          ),
          date && <Link onClick={onDateClick}>{formatHumanDateWithTime(translate, date * 1000, false)}</Link>,
        ])}
      </div>
    );
  }

  return (
    <div className="content">
      <div className="title" dir="auto" title={title ?? fileName}>
        {renderText(title ?? fileName)}
      </div>
      {renderMeta()}
    </div>
  );
};

/** The details of sounds in search results, and of voice messages in the list of a chat. */
export const SearchDetails = ({ message, playback, senderTitle, date, onDateClick }: OwnProps) => {
  const translate = useTranslateFunction();
  const { audio } = message.content;
  // Music falls back from its title to its file name, and a voice message from its sender to a
  // general label. For music, the sender isn't lost but moves to the lower line, after the
  // performer.
  const title = audio ? (audio.title ?? audio.fileName) : (senderTitle ?? translate('SharedVoiceTab2'));
  const isMidway = getIsMidway(playback);
  const duration = <span className="duration">{formatMediaDuration(playback.duration)}</span>;

  return (
    <div className={joinClassNames('content', isMidway && 'with-seekline')}>
      <div className="content-row">
        <div className="title" dir="auto" title={title}>
          {renderText(title)}
        </div>
        {date && (
          <div className="message-date">
            <Link onClick={onDateClick}>{formatPastTimeShort(translate, date * 1000)}</Link>
          </div>
        )}
      </div>
      {isMidway ? (
        <PlayedTime playback={playback} />
      ) : (
        <div className="meta">
          {audio
            ? joinWithBullets([
                duration,
                audio.performer && <span className="performer">{renderText(audio.performer)}</span>,
                senderTitle && <span className="performer">{renderText(senderTitle)}</span>,
              ])
            : duration}
        </div>
      )}
    </div>
  );
};

/** The time that has been played, and a line for jumping to another position. */
const PlayedTime = ({ playback }: { playback: Playback }) => {
  const { track, duration, playProgress, bufferedRanges } = playback;
  // A percentage in `translateX` refers to the element's own width, so a progress of 0.25 shifts
  // it by a quarter of that width.
  const offset = `transform: translateX(${playProgress * 100}%)`;
  // At 0.25 of a 200-second sound, the text is the formatted time of 50 seconds; at the very end
  // it is left out. A buffered range from 0.2 to 0.6 gets `left: 20%` and `right: 40%`, since
  // `right` is measured from the other edge.
  return (
    <div className="meta duration with-seekline">
      {playProgress < 1 && formatMediaDuration(duration * playProgress, duration)}
      <SeekArea className="seekline" track={track} duration={duration} isActive>
        {bufferedRanges.map(({ start, end }) => (
          <div className="seekline-buffered-progress" style={`left: ${start * 100}%; right: ${100 - end * 100}%`} />
        ))}
        <span className="seekline-play-progress">
          <i style={offset} />
        </span>
        <span className="seekline-thumb">
          <i style={offset} />
        </span>
      </SeekArea>
    </div>
  );
};

/**
 * A playing sound counts at any position, even at 0. A paused one counts strictly between the
 * ends: at 0.4 it keeps its seek line, at 0 or 1 it shows the plain details again.
 */
export function getIsMidway({ isPlaying, playProgress }: Playback) {
  return isPlaying || (playProgress > 0 && playProgress < 1);
}

/**
 * Falsy parts are removed before the indexes are given out, so the first part that remains never
 * has a bullet in front. For example, a duration, no performer and a date become duration, bullet,
 * date.
 */
function joinWithBullets(parts: VexelNode[]) {
  return dropFalsy(parts).flatMap((part, index) => (index ? [<span className="bullet">•</span>, part] : [part]));
}
