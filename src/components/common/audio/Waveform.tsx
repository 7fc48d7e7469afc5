/*
 * Draws a voice message as a row of bars on a canvas, with the played bars in a second colour. The
 * samples are decoded and resampled in a memo, since they don't depend on the progress. The
 * progress is reduced to a whole number of bars, so playback redraws the canvas only when another
 * bar is reached.
 */
import Vexel, { memo, useMemo, useMutatePhaseEffect, usePersistentRef } from '../../../framework';
import type { ThemeKey } from '../../../global/types';
import type { AppVoice } from '../../../shared/types';
import { decodeWaveform, resampleWaveform } from './waveformSamples';

type OwnProps = {
  voice: AppVoice;
  spikeCount: number;
  /** The part that has been played, from 0 to 1. */
  progress: number;
  isOwn: boolean;
  theme: ThemeKey;
};

const SPIKE_WIDTH = 2;
/**
 * Bars of 2 pixels in steps of 4 leave gaps of 2, so 40 bars take 160 pixels.
 */
const SPIKE_STEP = 4;
const HEIGHT = 23;
/**
 * The canvas has twice as many pixels per side as its CSS size, which keeps the bars sharp on
 * dense screens.
 */
const SCALE = 2;
const BASE_OPACITY = 0.5;

/**
 * Each pair holds the base colour, then the colour of played bars.
 */
const COLORS = {
  own: { dark: ['#B7ABED', '#FFFFFF'], light: ['#AEDFA4', '#4FAE4E'] },
  other: { dark: ['#494A78', '#8774E1'], light: ['#ADD3F7', '#3390EC'] },
};

const Waveform = ({ voice, spikeCount, progress, isOwn, theme }: OwnProps) => {
  const ref = usePersistentRef<HTMLCanvasElement>();
  const spikes = useMemo(
    () => resampleWaveform(decodeWaveform(voice.waveform, voice.duration), spikeCount),
    [voice, spikeCount],
  );
  // Rounding up colours the first bar as soon as playback begins: 0.01 of 40 bars is 0.4, which
  // gives 1.
  const playedCount = Math.ceil(progress * spikeCount);

  useMutatePhaseEffect(() => {
    drawWaveform(ref.current!, spikes, playedCount, COLORS[isOwn ? 'own' : 'other'][theme]);
  }, [spikes, playedCount, isOwn, theme]);

  const width = spikeCount * SPIKE_STEP;
  return (
    <canvas ref={ref} width={width * SCALE} height={HEIGHT * SCALE} style={`width: ${width}px; height: ${HEIGHT}px`} />
  );
};

function drawWaveform(
  canvas: HTMLCanvasElement,
  spikes: number[],
  playedCount: number,
  [baseColor, playedColor]: string[],
) {
  const context = canvas.getContext('2d')!;
  // Replaces the earlier transform instead of adding to it, so the scale doesn't grow with each
  // redraw.
  context.setTransform(SCALE, 0, 0, SCALE, 0, 0);
  context.clearRect(0, 0, canvas.width, canvas.height);
  // The lower limit of 1 avoids dividing by zero for a flat line.
  const peak = Math.max(1, ...spikes);
  for (const [index, spike] of spikes.entries()) {
    const isPlayed = index < playedCount;
    // The loudest bar gets the full 23 pixels. Silence gets 2, which the rounded corners turn into
    // a dot.
    const height = Math.max(SPIKE_WIDTH, (spike / peak) * HEIGHT);
    context.fillStyle = isPlayed ? playedColor : baseColor;
    context.globalAlpha = isPlayed ? 1 : BASE_OPACITY;
    context.beginPath();
    context.roundRect(index * SPIKE_STEP, (HEIGHT - height) / 2, SPIKE_WIDTH, height, SPIKE_WIDTH / 2);
    context.fill();
  }
}

export default memo(Waveform);
