/*
 * Turns the media of a request into media that a message can hold, from fresh uploads as well as
 * from references to stored photos and documents. acceptMedia picks the branch by the class of the
 * input. Uploads pass through uploadedBytes, are measured with pictureSize and then stored, while
 * references are looked up in the maps of the world. Input that can't be resolved ends in a bad
 * request. A poll also yields a ballot, which carries votes and correct answers apart from the
 * media.
 */
import { pictureSize, storeDocument, storePhoto } from '../../files/media';
import { Api } from '../../schema';
import { toPeer } from '../../world/peers';
import type { BallotRow } from '../../world/types';
import { badRequest } from '../failure';
import { peerOf } from '../inputs';
import type { Call } from '../registry';
import { checkReference } from './files';

const PREVIEW_WIDTH = 320;
const MOST_ANSWERS = 10;
/**
 * Compared with the string length, so it counts UTF-16 units: most emoji take two of the hundred.
 */
const LONGEST_ANSWER = 100;

export type IncomingMedia = { media: Api.TypeMessageMedia; ballot?: BallotRow };

/** Turns the media of a request into the media of a message. */
export function acceptMedia(call: Call, input: Api.TypeInputMedia): IncomingMedia {
  if (input instanceof Api.InputMediaUploadedPhoto) {
    const photo = storeUploadedPhoto(call, input.file, ['m', 'x']);
    return { media: new Api.MessageMediaPhoto({ photo, spoiler: input.spoiler }) };
  }
  if (input instanceof Api.InputMediaPhoto) {
    const photo = input.id instanceof Api.InputPhoto ? call.world.photos.get(input.id.id) : undefined;
    if (!photo) throw badRequest('PHOTO_INVALID');
    return { media: new Api.MessageMediaPhoto({ photo, spoiler: input.spoiler }) };
  }
  if (input instanceof Api.InputMediaUploadedDocument) {
    return {
      media: new Api.MessageMediaDocument({ document: storeUploadedDocument(call, input), spoiler: input.spoiler }),
    };
  }
  if (input instanceof Api.InputMediaDocument) {
    return { media: new Api.MessageMediaDocument({ document: documentOf(call, input.id), spoiler: input.spoiler }) };
  }
  if (input instanceof Api.InputMediaPoll) return acceptPoll(call, input);
  if (input instanceof Api.InputMediaContact) {
    const { phoneNumber, firstName, lastName, vcard } = input;
    // A number that belongs to nobody here is still accepted, and the contact then carries the
    // user id 0.
    const userId = call.world.findByPhone(phoneNumber)?.id ?? 0n;
    return { media: new Api.MessageMediaContact({ phoneNumber, firstName, lastName, vcard, userId }) };
  }
  // Whatever no branch above has taken is read as a story, so a further kind of input needs its
  // own branch before this line.
  return { media: new Api.MessageMediaStory({ peer: toPeer(peerOf(call, input.peer)), id: input.id }) };
}

export function documentOf(call: Call, input: Api.TypeInputDocument): Api.Document {
  // Input of another class gives false and an unknown id gives undefined, so the one test below
  // covers both.
  const document = input instanceof Api.InputDocument && call.world.documents.get(input.id);
  if (!document) throw badRequest('DOCUMENT_INVALID');
  checkReference(input, document);
  return document;
}

export function uploadedBytes(call: Call, file: Api.TypeInputFile): Uint8Array {
  // The parts are looked up under the caller's id together with the file id.
  const bytes = call.server.files.finishUpload(String(call.userId), file.id, file.parts);
  if (!bytes) throw badRequest('FILE_PARTS_INVALID');
  return bytes;
}

/** The server can't scale pictures, so all sizes of a photo have the same bytes. */
export function storeUploadedPhoto(call: Call, file: Api.TypeInputFile, types: string[]): Api.Photo {
  const bytes = uploadedBytes(call, file);
  const size = pictureSize(bytes);
  if (!size) throw badRequest('PHOTO_INVALID_DIMENSIONS');
  const variants = types.map((type, i) => {
    // The last type keeps the full size, and the ones before it shrink only if the picture is
    // wider than the preview. With types m and x, 1280×960 gives m 320×240 and x 1280×960, while a
    // picture 200 wide keeps its size in both.
    const isPreview = i < types.length - 1 && size.width > PREVIEW_WIDTH;
    const scale = isPreview ? PREVIEW_WIDTH / size.width : 1;
    return { type, width: Math.round(size.width * scale), height: Math.round(size.height * scale), bytes };
  });
  return storePhoto(call.server, variants);
}

function storeUploadedDocument(call: Call, input: Api.InputMediaUploadedDocument): Api.Document {
  const bytes = uploadedBytes(call, input.file);
  // Copied, because a size may be pushed below and the request's own array should stay as it came.
  const attributes = [...input.attributes];
  const picture = input.mimeType.startsWith('image/') ? pictureSize(bytes) : undefined;
  // A size that the client has sent wins over the measured one.
  if (picture && !attributes.some((attribute) => attribute instanceof Api.DocumentAttributeImageSize)) {
    attributes.push(new Api.DocumentAttributeImageSize({ w: picture.width, h: picture.height }));
  }
  // A picture that was sent as a file serves as its own thumbnail.
  const thumbBytes = input.thumb ? uploadedBytes(call, input.thumb) : picture && bytes;
  // If the thumbnail's size can't be read, the document is stored without a thumbnail instead of
  // failing.
  const thumbSize = thumbBytes && pictureSize(thumbBytes);
  return storeDocument(call.server, {
    bytes,
    mimeType: input.mimeType,
    attributes,
    thumb: thumbBytes && thumbSize && { type: 'm', ...thumbSize, bytes: thumbBytes },
  });
}

function acceptPoll(
  call: Call,
  { poll, correctAnswers, solution, solutionEntities }: Api.InputMediaPoll,
): IncomingMedia {
  const { answers, question, quiz, closePeriod } = poll;
  if (!question.trim()) throw badRequest('POLL_QUESTION_INVALID');
  if (answers.length < 2 || answers.length > MOST_ANSWERS) throw badRequest('POLL_ANSWERS_INVALID');
  if (answers.some(({ text }) => !text.trim() || text.length > LONGEST_ANSWER)) throw badRequest('POLL_ANSWER_INVALID');
  // Exactly one correct answer is accepted: none and two both fail with this error.
  if (quiz && correctAnswers?.length !== 1) throw badRequest('QUIZ_CORRECT_ANSWERS_EMPTY');
  // The id comes from the server, not from the client. A close period wins over a close date: 600
  // seconds sent at time 1000 closes the poll at 1600.
  const stored = new Api.Poll({
    closed: poll.closed,
    publicVoters: poll.publicVoters,
    multipleChoice: poll.multipleChoice,
    quiz,
    id: call.world.randomLong(),
    question,
    answers,
    closePeriod,
    closeDate: closePeriod ? call.world.now() + closePeriod : poll.closeDate,
  });
  // The correct answers and the solution go into the ballot and not into the media, so the message
  // itself doesn't give them away.
  return {
    media: new Api.MessageMediaPoll({ poll: stored, results: new Api.PollResults() }),
    ballot: { votes: new Map(), correct: correctAnswers ?? [], solution, solutionEntities },
  };
}
