const LOCAL_IDS_PER_MESSAGE = 1_000_000;

let localMessageCounter = 0;

/**
 * Adds a fraction to the id of the last known message, so that the new one is sorted
 * after it and before later messages of the server.
 */
export function nextLocalMessageId(baseId = 0) {
  localMessageCounter++;
  return baseId + localMessageCounter / LOCAL_IDS_PER_MESSAGE;
}
