/*
 * Unpacks each local animation from disk and checks that its end frame lies beyond the last frame
 * a screen stops at.
 */
import { readFileSync } from 'node:fs';
import { gunzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { LOCAL_VXS_ANIMATIONS } from './localAnimations';

/** The last frame that a screen stops at, where it plays only a part. */
const LAST_FRAMES: Partial<Record<keyof typeof LOCAL_VXS_ANIMATIONS, number>> = {
  MonkeyTracking: 180,
  MonkeyClose: 50,
  MonkeyPeek: 20,
  HandFilled: 540,
  VoiceMini: 172,
  VoiceOutlined: 84,
  Speaker: 34,
  CameraFlip: 10,
};

const names = Object.keys(LOCAL_VXS_ANIMATIONS) as (keyof typeof LOCAL_VXS_ANIMATIONS)[];

test.each(names)('%s is there with all frames that screens play', (name) => {
  // The path may carry a query, which is no part of the file name. The dot makes it relative to
  // the working directory.
  const [path] = LOCAL_VXS_ANIMATIONS[name].split('?');
  const { op: frameCount } = JSON.parse(gunzipSync(readFileSync(`.${path}`)).toString());
  // Animations without an entry only need to have more than zero frames.
  expect(frameCount).toBeGreaterThan(LAST_FRAMES[name] ?? 0);
});
