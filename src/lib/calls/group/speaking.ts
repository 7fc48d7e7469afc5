/*
 * Compares the present amplitude of each voice with the stored one, so that a report is made only
 * when the threshold is crossed.
 */
import { SPEAKING_AMPLITUDE } from '../amplitude';
import { type GroupCallEngine, reportStreams } from './engine';

/** Reports participants that have started or stopped speaking. */
export function sampleVoices(engine: GroupCallEngine) {
  const { participantFunctions, speaking } = engine;
  for (const [userId, { getCurrentAmplitude }] of participantFunctions) {
    if (!getCurrentAmplitude) continue;
    const amplitude = getCurrentAmplitude();
    // Has to be read before the new amplitude replaces it. A first sample counts as following
    // silence.
    const wasSpeaking = (speaking.get(userId) ?? 0) > SPEAKING_AMPLITUDE;
    speaking.set(userId, amplitude);
    if (amplitude > SPEAKING_AMPLITUDE !== wasSpeaking) reportStreams(engine, userId);
  }
}
