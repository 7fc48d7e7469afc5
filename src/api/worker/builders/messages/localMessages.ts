const LOCAL_IDS_PER_MESSAGE = 1_000_000;

let localMessageCounter = 0;

/** A fraction above the last known message, so that the new one sorts behind it and before what the server sends. */
export function nextLocalMessageId(baseId = 0) {
  localMessageCounter++;
  return baseId + localMessageCounter / LOCAL_IDS_PER_MESSAGE;
}
