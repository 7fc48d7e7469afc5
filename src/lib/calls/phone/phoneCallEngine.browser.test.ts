/*
 * Runs whole phone calls inside one page, with two copies of the engine that pass their messages
 * straight to each other. Devices are replaced by generated sound and pictures, while the peer
 * connections are real. The first tests cover connecting, lost messages and what the other side
 * may report. The later ones hold back a device, to check what happens if the user acts while it
 * is still opening.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { ExposedPromise } from '../../../shared/schedulers';
import type { AppUpdate } from '../../../shared/types';
import { captureMedia } from '../capture';
import * as caller from './phoneCallEngine';
import type { SignalingMessage } from './signalling';

type Engine = typeof caller;

// The module can only have one call at a time, so the other side loads a second copy of it.
const callee: Engine = await import(/* @vite-ignore */ new URL('./phoneCallEngine.ts?callee', import.meta.url).href);

/** One side of a call, with the updates and messages that it has sent. */
type Side = { engine: Engine; updates: AppUpdate[]; sent: SignalingMessage[] };

/**
 * Each test stores its sides here as soon as they run, so that they are stopped even if an
 * expectation fails.
 */
let sides: Side[] = [];

afterEach(() => {
  for (const { engine } of sides) engine.stopPhoneCallConnection();
  vi.restoreAllMocks();
});

/** Replaces the devices by a humming sound and a moving picture, since not every machine has them. */
function provideDevices() {
  const makeHum = () => {
    const context = new AudioContext();
    const destination = context.createMediaStreamDestination();
    const oscillator = context.createOscillator();
    oscillator.connect(destination);
    oscillator.start();
    return destination.stream;
  };
  const makePicture = () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 64, height: 48 });
    const context = canvas.getContext('2d')!;
    const draw = () => {
      // The colour depends on the time, so the picture keeps changing and the canvas stream goes
      // on delivering frames.
      context.fillStyle = `hsl(${performance.now() % 360} 100% 50%)`;
      context.fillRect(0, 0, 64, 48);
      requestAnimationFrame(draw);
    };
    draw();
    return canvas.captureStream();
  };
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async (constraints) =>
    constraints?.video ? makePicture() : makeHum(),
  );
  vi.spyOn(navigator.mediaDevices, 'getDisplayMedia').mockImplementation(async () => makePicture());
}

function startCall(engine: Engine, isOutgoing: boolean, sendTo: Engine): Side {
  const side: Side = { engine, updates: [], sent: [] };
  // Without servers, a connection is possible only directly. So peer-to-peer has to be allowed, as
  // the policy `relay` would leave no candidates.
  engine.startPhoneCallConnection(
    [],
    (message) => {
      side.sent.push(message);
      // Copied through JSON, as on a real way between two devices, so the sides share no objects
      // and fields that can't be serialized would show up as missing.
      sendTo.handleSignalingMessage(JSON.parse(JSON.stringify(message)));
    },
    isOutgoing,
    true,
    (update) => side.updates.push(update),
  );
  return side;
}

/**
 * Searches all updates so far, so a side still counts as connected if the state changes
 * afterwards.
 */
const isConnected = ({ updates }: Side) =>
  updates.some(
    (update) => update['@type'] === 'updatePhoneCallConnectionState' && update.connectionState === 'connected',
  );

test('two people hear each other and see camera or screen, also when one of them is ready late', async () => {
  provideDevices();
  const outgoing = startCall(caller, true, callee);
  sides = [outgoing];
  // Until the callee starts, the caller's messages have to wait.
  await expect.poll(() => outgoing.sent.some((message) => message['@type'] === 'Candidates')).toBe(true);
  const incoming = startCall(callee, false, caller);
  sides = [outgoing, incoming];
  await expect.poll(() => sides.every(isConnected)).toBe(true);

  const context = new AudioContext();
  const analyser = context.createAnalyser();
  // This is the engine's own object, not a copy, so `canSee` finds the streams that are current
  // when it runs.
  const { streams } = callee.getPhoneCallMedia()!;
  context.createMediaStreamSource(streams.audio!).connect(analyser);
  const bytes = new Uint8Array(analyser.frequencyBinCount);
  // Polls because silence is sent until the microphone has replaced the placeholder. The bytes
  // range from 0 to 255.
  await expect
    .poll(() => {
      analyser.getByteFrequencyData(bytes);
      return Math.max(...bytes);
    })
    .toBeGreaterThan(50);
  await context.close();

  const canSee = async (kind: 'video' | 'presentation') => {
    const video = document.createElement('video');
    video.muted = true;
    video.srcObject = streams[kind]!;
    await video.play();
    // 64 is the width of the canvas in `provideDevices`, so this waits for the picture of the
    // device.
    await expect.poll(() => video.videoWidth).toBe(64);
    video.srcObject = null;
  };
  await caller.toggleOwnMedia('video');
  await canSee('video');
  await caller.toggleOwnMedia('presentation');
  await canSee('presentation');
  // The camera was never switched off by hand: turning on the screen does that.
  expect(caller.isPhoneCallStreamEnabled('video')).toBe(false);
  // On a busy machine, the two sides may also send candidates for a better connection here.
  expect(outgoing.sent.findLast((message) => message['@type'] === 'MediaState')).toEqual({
    '@type': 'MediaState',
    videoRotation: 0,
    isMuted: false,
    isBatteryLow: true,
    videoState: 'inactive',
    screencastState: 'active',
  });
  // Each side answers the other's state once. If every state was answered, this would never end.
  expect(incoming.sent.filter((message) => message['@type'] === 'MediaState').length).toBeLessThan(4);
});

test('two people connect even if the first messages between them are lost', async () => {
  provideDevices();
  const handle = vi.fn((message: SignalingMessage) => {
    // The server drops what it gets while the other side has no network.
    if (handle.mock.calls.filter(([{ '@type': type }]) => type === 'InitialSetup').length > 1) {
      // The mock has already recorded the current call, so the count includes it. The first setup
      // and the candidates after it are dropped, and the second setup is the first message to
      // arrive. The caller sends it with its next offer, after four seconds.
      callee.handleSignalingMessage(message);
    }
  });
  // Only the way to the callee loses messages. Its answers reach the caller directly.
  const outgoing = startCall(caller, true, { ...callee, handleSignalingMessage: handle });
  sides = [outgoing, startCall(callee, false, caller)];
  await expect.poll(() => sides.every(isConnected)).toBe(true);
});

test('the other side can report its devices, but not change the emoji of the key', async () => {
  provideDevices();
  const side = startCall(caller, true, callee);
  sides = [side];
  const message = { '@type': 'MediaState', isMuted: true, emojis: '🐱🐶🐭🐹', participantId: '5' };
  caller.handleSignalingMessage(message as unknown as SignalingMessage);
  // Messages are processed asynchronously, hence the polling. The update has to equal this object,
  // so one that also contained `emojis` or `participantId` wouldn't match.
  await expect.poll(() => side.updates).toContainEqual({ '@type': 'updatePhoneCallMediaState', isMuted: true });
});

/** Makes devices wait, as when the browser asks the user or the device is slow. */
function delayDevices() {
  const device = new ExposedPromise<MediaStream>();
  // Replaces the mock of `provideDevices`, which therefore has to run first. From then on, each
  // request gets the same promise, while screen sharing isn't affected.
  vi.mocked(navigator.mediaDevices.getUserMedia).mockReturnValue(device.promise);
  return device;
}

test('a microphone that opens after the call has ended is closed at once', async () => {
  provideDevices();
  // Opened before the devices are delayed, to have a finished stream that can be handed out later.
  const microphone = await captureMedia('audio');
  const device = delayDevices();
  sides = [startCall(caller, true, callee)];
  // The first request was the one above, the second is that of the call. Stopping earlier could
  // end the call before it had asked for the microphone.
  await expect.poll(() => vi.mocked(navigator.mediaDevices.getUserMedia).mock.calls.length).toBe(2);
  caller.stopPhoneCallConnection();
  device.resolve(microphone);
  await expect.poll(() => microphone.getTracks()[0].readyState).toBe('ended');
});

test('the user can mute the microphone while the browser asks about the camera', async () => {
  provideDevices();
  sides = [startCall(caller, true, callee)];
  // The microphone has to be on before the devices are delayed, or its own request could be the
  // one that hangs.
  await expect.poll(() => caller.isPhoneCallStreamEnabled('audio')).toBe(true);
  delayDevices();
  void caller.toggleOwnMedia('video');
  // The camera request never settles here. This line would wait forever if switching the
  // microphone had to queue behind the camera.
  await caller.toggleOwnMedia('audio');
  expect(caller.isPhoneCallStreamEnabled('audio')).toBe(false);
});

test('a camera that is switched off while it turns stays off', async () => {
  provideDevices();
  const otherCamera = await captureMedia('video');
  sides = [startCall(caller, true, callee)];
  // A camera that is off can't be turned, so it has to be on first.
  await caller.toggleOwnMedia('video');
  const device = delayDevices();
  void caller.flipCamera();
  // Waits in the same queue as the turning. Without a value, the new state is chosen only when its
  // turn comes: by then the other camera is on, so it is switched off.
  const isSwitched = caller.toggleOwnMedia('video');
  device.resolve(otherCamera);
  await isSwitched;
  expect(caller.isPhoneCallStreamEnabled('video')).toBe(false);
  // A camera that is only hidden from the other side would still be recording, so the track itself
  // must have ended.
  expect(otherCamera.getTracks()[0].readyState).toBe('ended');
});
