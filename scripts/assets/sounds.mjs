// Makes the client's sounds and encodes them with ffmpeg. All use the tone of one soft mallet and notes of the D major
// chord. The ring tone goes down and up again, like the bars of the logo.
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { root } from '../packages.mjs';

const RATE = 44100;
/**
 * Pitches in hertz. An octave doubles the number, as from A4 at 440 to A5 at 880.
 */
const [A3, D4, A4, D5, FIS5, A5, D6] = [220, 293.66, 440, 587.33, 739.99, 880, 1174.66];

/** The overtones of the mallet: pitch, loudness and duration, each compared with the lowest tone. */
const OVERTONES = [
  [1, 1, 1],
  [2, 0.22, 0.55],
  [4, 0.1, 0.18],
  [10, 0.025, 0.05],
];
/** Echoes of a small room, which make the sound softer: delay in seconds, and loudness. */
const REFLECTIONS = [
  [0.031, 0.16],
  [0.047, 0.13],
  [0.083, 0.09],
  [0.127, 0.06],
];
/**
 * Seconds in which a struck note rises to full loudness, about 176 samples. Without them it would
 * start with a click.
 */
const ATTACK = 0.004;
/**
 * Seconds at the end of each sound, 1323 samples, in which it fades to silence even if notes still
 * ring.
 */
const FADE_OUT = 0.03;

/**
 * `ring` is the time in seconds after which the lowest tone has fallen to about 37%. Only a hum
 * has a `length`, and `addNote` tells the two kinds apart by it.
 */
const mallet = (pitch, at, { loud = 1, ring = 0.16 } = {}) => ({ pitch, at, loud, ring });
const hum = (pitch, at, length, loud = 1) => ({ pitch, at, length, loud });

/**
 * The keys are the names of the MP3 files. `length` and the starts of notes are in seconds, and
 * `level` sets the loudest point, where 1 is full scale.
 */
const sounds = {
  notification: { length: 0.75, notes: [mallet(D5, 0, { loud: 0.8 }), mallet(A5, 0.09, { ring: 0.2 })] },
  voicechat_join: { length: 0.75, notes: [mallet(D5, 0), mallet(FIS5, 0.08), mallet(A5, 0.16)] },
  voicechat_leave: { length: 0.75, notes: [mallet(A5, 0), mallet(FIS5, 0.08), mallet(D5, 0.16)] },
  voicechat_connecting: {
    length: 1.6,
    level: 0.28,
    notes: [mallet(A4, 0, { loud: 0.7 }), mallet(D5, 0.2, { loud: 0.9 }), mallet(A4, 0.8, { loud: 0.5 })],
  },
  voicechat_onallowtalk: { length: 0.8, notes: [mallet(A5, 0), mallet(D6, 0.1, { ring: 0.2 })] },
  call_busy: { length: 1.9, notes: [0, 0.45, 0.9, 1.35].map((at) => hum(A4, at, 0.22)) },
  call_connect: {
    length: 0.8,
    notes: [mallet(A4, 0, { loud: 0.7 }), mallet(D5, 0.07), mallet(A5, 0.14, { ring: 0.2 })],
  },
  call_end: { length: 0.9, notes: [mallet(D5, 0), mallet(A4, 0.13), mallet(D4, 0.26, { ring: 0.22 })] },
  call_incoming: {
    length: 3.2,
    level: 0.5,
    notes: [
      ...[A5, FIS5, D5, FIS5, A5].map((pitch, index) => mallet(pitch, index * 0.14, { ring: 0.24 })),
      ...[A5, FIS5, D5, FIS5, D6].map((pitch, index) => mallet(pitch, 1.1 + index * 0.14, { ring: 0.28, loud: 0.9 })),
      mallet(D4, 0.28, { loud: 0.5, ring: 0.4 }),
      mallet(A3, 1.38, { loud: 0.5, ring: 0.4 }),
    ],
  },
  call_ringing: { length: 4, level: 0.22, notes: [hum(A4, 0, 1.1), hum(D5, 0, 1.1, 0.6)] },
};

for (const [name, sound] of Object.entries(sounds)) encode(name, play(sound));

function play({ length, notes, level = 0.35 }) {
  const dry = new Float32Array(Math.ceil(length * RATE));
  for (const note of notes) addNote(dry, note);

  // The echoes are added to a copy but read from the dry sound, so that they don't produce echoes
  // of their own.
  const samples = dry.slice();
  for (const [delay, loud] of REFLECTIONS) {
    // A delay of 0.031 seconds becomes 1367 samples.
    const shift = Math.round(delay * RATE);
    for (let i = shift; i < samples.length; i++) samples[i] += loud * dry[i - shift];
  }
  // Dividing by the peak makes the loudness independent of how many notes overlap. A sound needs
  // at least one audible note, since a peak of 0 would turn the samples into NaN.
  const peak = samples.reduce((highest, sample) => Math.max(highest, Math.abs(sample)), 0);
  const fadeStart = samples.length - FADE_OUT * RATE;
  return samples.map((sample, i) => {
    const fade = i < fadeStart ? 1 : (samples.length - i) / (FADE_OUT * RATE);
    return (sample / peak) * level * fade;
  });
}

function addNote(samples, { pitch, at, loud, ring, length }) {
  const start = Math.round(at * RATE);
  for (let i = start; i < samples.length; i++) {
    const time = (i - start) / RATE;
    // A hum ends here, while a mallet note goes on to the end of the sound.
    if (length && time > length) return;
    samples[i] += loud * (length ? humAt(pitch, time, length) : malletAt(pitch, time, ring));
  }
}

function malletAt(pitch, time, ring) {
  const attack = Math.min(1, time / ATTACK);
  // Higher overtones die away sooner: with a ring of 0.16, the second one has 0.16 × 0.55 = 0.088
  // seconds.
  return OVERTONES.reduce(
    (sum, [multiple, loud, share]) =>
      sum + attack * loud * Math.exp(-time / (ring * share)) * Math.sin(2 * Math.PI * pitch * multiple * time),
    0,
  );
}

/** A hum that begins and ends gently, so that it doesn't click. */
function humAt(pitch, time, length) {
  // Rises within 0.05 seconds and falls during the last 0.08. A hum of 0.22 seconds is at full
  // loudness from 0.05 to 0.14.
  const swell = Math.min(1, time / 0.05, (length - time) / 0.08);
  const tone = Math.sin(2 * Math.PI * pitch * time) + 0.15 * Math.sin(4 * Math.PI * pitch * time);
  return Math.sin((swell * Math.PI) / 2) ** 2 * tone;
}

function encode(name, samples) {
  // The samples go in as raw 32-bit floats with one channel, so rate and format must be given. The
  // metadata options keep varying details out of the file.
  const { status, stderr } = spawnSync(
    'ffmpeg',
    [
      ...['-hide_banner', '-loglevel', 'error', '-y', '-f', 'f32le', '-ar', String(RATE), '-ac', '1', '-i', 'pipe:0'],
      ...['-map_metadata', '-1', '-fflags', '+bitexact', '-codec:a', 'libmp3lame', '-b:a', '80k'],
      join(root, `public/${name}.mp3`),
    ],
    { input: Buffer.from(samples.buffer) },
  );
  // The status is null if ffmpeg couldn't be started, which also ends up here.
  if (status !== 0) throw new Error(`ffmpeg could not encode ${name}: ${stderr}`);
}
