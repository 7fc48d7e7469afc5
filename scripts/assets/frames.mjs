// Draws single frames of an animation with the client's own renderer, for still pictures and for checking an animation.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { DotLottie } from '@lottiefiles/dotlottie-web';
import { root } from '../packages.mjs';

const wasm = readFileSync(join(root, 'node_modules/@lottiefiles/dotlottie-web/dist/dotlottie-player.wasm'));
// This has to happen before the first player is made. The data URL spares the player from fetching
// its WebAssembly over the network.
DotLottie.setWasmUrl(`data:application/wasm;base64,${wasm.toString('base64')}`);

/** Returns the frames as PNG images. */
export async function drawFrames(data, frames, size) {
  // A bare size is enough as the canvas, since the pixels are read from the player's buffer.
  const player = new DotLottie({
    canvas: { width: size, height: size },
    data: JSON.stringify(data),
    autoplay: false,
    useFrameInterpolation: false,
  });
  await new Promise((resolve, reject) => {
    player.addEventListener('load', resolve);
    player.addEventListener('loadError', ({ error }) => reject(error));
  });
  const images = frames.map((frame) => {
    player.setFrame(frame);
    // The buffer shows only the latest frame, so each one is converted before the next setFrame.
    return toPng(player.buffer, size);
  });
  player.destroy();
  return images;
}

function toPng(pixels, size) {
  // Raw pixels carry no header, so ffmpeg is told their format and size: at 512, it reads 512 ×
  // 512 × 4 = 1048576 bytes per frame.
  const { stdout, stderr, status } = spawnSync(
    'ffmpeg',
    [
      ...['-loglevel', 'error', '-f', 'rawvideo', '-pix_fmt', 'rgba', '-s', `${size}x${size}`, '-i', 'pipe:0'],
      ...['-fflags', '+bitexact', '-compression_level', '9', '-pred', 'mixed'],
      ...['-f', 'image2pipe', '-c:v', 'png', 'pipe:1'],
    ],
    { input: Buffer.from(pixels), maxBuffer: 1e8 },
  );
  // The status is null if ffmpeg cannot be started, which counts as a failure too.
  if (status !== 0) throw new Error(`ffmpeg could not write the frame: ${stderr}`);
  return stdout;
}
