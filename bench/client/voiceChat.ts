/*
 * Weighs a joined voice chat against the cost of receiving messages, and looks for sound objects
 * that pile up. One page runs through all phases in order: messages and idling before joining, the
 * open call, the minimized call, then many changes of a microphone. The idle cost is subtracted
 * from both call phases, and the message cost is the unit of their ratios. Sound objects are
 * tracked through browser events from before the call is joined.
 */
import type { CDPSession } from 'playwright-core';
import { type Accounts, openAccount, SMALL } from './openSubjects';
import { measureArrivals, openAndSettle, readThreadTime, sleep } from './subject';

const SIZE = { participants: 200, speakers: 10 };
const SECONDS = 15;
const WARM_UP_ROUNDS = 5;
const ROUNDS = 60;
const CHANGE_MS = 200;
const REST_MS = 2000;

/**
 * Measures listening to a voice chat while people begin and stop to speak, and what remains in memory when one often
 * mutes.
 */
export async function measureVoiceChat({ client }: Accounts) {
  const { control } = client.messenger;
  // Filled by the callback below. The function which that returns reads it only when it runs, so
  // it finds the finished name.
  let chat = '';
  const subject = await openAccount(client, '+12025550108', SMALL, (_control, phone) => {
    chat = control.makeVoiceChat({ phone, ...SIZE });
    return (page) => page.locator('.Chat', { hasText: chat }).click();
  });
  const { page, session, close } = await openAndSettle(subject);
  const countLeft = await watchSound(session);
  const message = await measureArrivals(subject, page, session);
  const idle = await measureSecond(session);

  await page.locator('.GroupCallTopPane .join').click();
  await page.locator('.Participant .speaking').first().waitFor();
  // Keeps the work of joining out of the measured seconds.
  await sleep(REST_MS);
  // If idling costs 5 ms a second and the open call 25, this is 20; with 10 ms per message, the
  // printed ratio is 2.00.
  const shown = (await measureSecond(session)) - idle;
  await page.keyboard.press('Escape');
  await page.locator('.ActiveCallHeader.open').waitFor();
  await sleep(REST_MS);
  const minimized = (await measureSecond(session)) - idle;

  const changeMicrophone = async (rounds: number) => {
    // Each round mutes and then unmutes, so both counts are taken with the microphone on. Five
    // rounds make 10 changes, sixty make 120.
    for (const isMuted of Array.from({ length: rounds }, () => [true, false]).flat()) {
      control.muteFirst({ chat, isMuted });
      await sleep(CHANGE_MS);
    }
    return countLeft();
  };
  // Objects that are created once, in the first rounds, are already part of this count. Growth
  // from here to `after` comes from repetition.
  const before = await changeMicrophone(WARM_UP_ROUNDS);
  const after = await changeMicrophone(ROUNDS);
  await close();

  // The numbers in both texts are written out, so they have to change along with SIZE and ROUNDS.
  console.log(
    `A second of a voice chat of 200, in which ten begin or end to speak, costs ${shown.toFixed(1)} ms of the main thread, ` +
      `${(shown / message).toFixed(2)} times as much as a message (goal: 1), ` +
      `minimized ${(minimized / message).toFixed(2)} times (goal: 0.5).`,
  );
  console.log(
    `After 60 rounds of a speaker's microphone a listener has ${after.contexts} audio contexts (${before.contexts} before), ` +
      `${after.nodes} nodes (${before.nodes}) and ${after.heap.toFixed(1)} MB (${before.heap.toFixed(1)}; goal: within 5 %).\n`,
  );
}

/**
 * Averages over SECONDS to even out bursts: 300 ms of thread time in 15 seconds give 20 ms per
 * second.
 */
async function measureSecond(session: CDPSession) {
  const before = await readThreadTime(session);
  await sleep(SECONDS * 1000);
  return ((await readThreadTime(session)) - before) / SECONDS;
}

/** Returns a function that counts the objects for sound and the memory in use. */
async function watchSound(session: CDPSession) {
  // Holds the ids of living objects only, as each reported destruction removes its id. The
  // listeners are attached before the domain is enabled, so that no event is missed.
  const contexts = new Set<string>();
  const nodes = new Set<string>();
  session.on('WebAudio.contextCreated', ({ context }) => contexts.add(context.contextId));
  session.on('WebAudio.contextWillBeDestroyed', ({ contextId }) => contexts.delete(contextId));
  session.on('WebAudio.audioNodeCreated', ({ node }) => nodes.add(node.nodeId));
  session.on('WebAudio.audioNodeWillBeDestroyed', ({ nodeId }) => nodes.delete(nodeId));
  await session.send('WebAudio.enable');
  return async () => {
    // Objects that the first round removes are only reported after it.
    for (let i = 0; i < 2; i++) {
      await sleep(REST_MS);
      await session.send('HeapProfiler.collectGarbage');
    }
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    return { contexts: contexts.size, nodes: nodes.size, heap: usedSize / 1e6 };
  };
}
