/*
 * Sends texts, media, albums and forwarded messages. The sending requests run inside `once` with
 * their first random id and take the same path: check the content, join it with the result of
 * `addressing` into drafts, hand these to `sendAll` and build the answer from what was sent. All
 * drafts of a request are ready before `sendAll` is called, so an error in one of them stops the
 * whole album or forward. Uploading only accepts the media and sends nothing.
 */
import { Api } from '../../schema';
import { isUser, toPeer, userKey } from '../../world/peers';
import type { Draft } from '../../world/posting';
import { isAllowed } from '../../world/privacy';
import type { MessageRow, PeerKey } from '../../world/types';
import { badRequest } from '../failure';
import { messageOf, peerOf } from '../inputs';
import { acceptMedia } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { addressing, answer, once, sendAll } from './delivery';
import { previewOf } from './linkPreviews';
import { checkLength, rightFor } from './writingRights';

/** Sending and forwarding messages. */
export function addSendingMethods(on: On): void {
  on(Api.messages.SendMessage, (request, call) =>
    once(call, request.randomId, () => {
      const { message, entities, noWebpage, randomId } = request;
      // Trimming comes before the check, so a message of spaces alone is refused as empty.
      const text = message.trim();
      if (!text) throw badRequest('MESSAGE_EMPTY');
      checkLength(call, text);
      const media = noWebpage ? undefined : previewOf(call.world, text);
      const draft: Draft = { ...addressing(call, request, 'sendPlain'), text, entities, media };
      const sent = sendAll(call, request, [{ draft, randomId }]);
      // The short answer has no field for the chat, a reply or a schedule, so it serves only an
      // immediate message to a user that replies to nothing.
      const isPlain = isUser(draft.to) && !request.scheduleDate && !request.replyTo;
      return isPlain ? answerShortly(call, sent[0].message) : answer(call, sent);
    }),
  );

  on(Api.messages.SendMedia, (request, call) =>
    once(call, request.randomId, () => {
      const { message: text, entities, media, randomId } = request;
      const content = acceptMedia(call, media);
      // The media must be accepted first, because both the length check and the required right
      // depend on what it turned out to be.
      checkLength(call, text, content.media);
      const draft = { ...addressing(call, request, rightFor(content.media)), text, entities, ...content };
      return answer(call, sendAll(call, request, [{ draft, randomId }]));
    }),
  );

  on(Api.messages.SendMultiMedia, (request, call) =>
    once(call, request.multiMedia[0]?.randomId ?? 0n, () => {
      // One id for all drafts is what holds the album together.
      const groupedId = call.world.randomLong();
      const drafts = request.multiMedia.map(({ media, message: text, entities, randomId }) => {
        const content = acceptMedia(call, media);
        checkLength(call, text, content.media);
        // The right is worked out for each item, since an album can mix kinds of media.
        const place = addressing(call, request, rightFor(content.media));
        return { draft: { ...place, text, entities, groupedId, ...content }, randomId };
      });
      return answer(call, sendAll(call, request, drafts));
    }),
  );

  on(Api.messages.UploadMedia, ({ media }, call) => acceptMedia(call, media).media);

  on(Api.messages.ForwardMessages, (request, call) =>
    once(call, request.randomId[0] ?? 0n, () => {
      const from = peerOf(call, request.fromPeer);
      if (call.world.group(from)?.protectsContent) throw badRequest('CHAT_FORWARDS_RESTRICTED');
      // The rights for all sources are collected before any draft exists. The set below removes
      // repeats, so three messages that need the same right ask for it once.
      const rights = request.id.map((id) => rightFor(messageOf(call, from, id).media));
      const { toPeer: peer, topMsgId = 0 } = request;
      // A topic is addressed as a reply to its first message, so forwarding into one needs no path
      // of its own.
      const replyTo = topMsgId > 0 ? new Api.InputReplyToMessage({ replyToMsgId: topMsgId, topMsgId }) : undefined;
      const target = addressing(call, { ...request, peer, replyTo }, ...new Set(rights));
      // Maps each album id of the sources to a new one. Sources from albums A, A and B get X, X
      // and Y, so albums stay whole but aren't mixed with the old ones.
      const groups = new Map<bigint, bigint>();
      const drafts = request.id.map((id, i) => {
        const source = messageOf(call, from, id);
        const { groupedId } = source;
        if (groupedId && !groups.has(groupedId)) groups.set(groupedId, call.world.randomLong());
        const draft: Draft = {
          ...target,
          ...contentToForward(source, request.dropMediaCaptions),
          groupedId: groupedId && groups.get(groupedId),
          forward: request.dropAuthor ? undefined : forwardHeader(call, source, from, target.to),
        };
        if (source.forwards !== undefined) source.forwards++;
        return { draft, randomId: request.randomId[i] };
      });
      return answer(call, sendAll(call, { ...request, peer }, drafts));
    }),
  );
}

/** A short answer to a plain text message, with only what the client can't know by itself. */
function answerShortly({ world, userId }: Call, message: MessageRow): Api.UpdateShortSentMessage {
  // Ids and `pts` differ from box to box, and the client needs those of the sender's own. The
  // message must already be there, as the `!` below relies on it.
  const box = userKey(userId);
  const { date, media, entities } = message;
  return new Api.UpdateShortSentMessage({
    out: true,
    id: message.ids.get(box)!,
    pts: world.box(box).pts,
    ptsCount: 1,
    date,
    media,
    entities: entities?.length ? entities : undefined,
  });
}

function contentToForward(
  { text, entities, media, ballot, markup, viaBotId, senderId }: MessageRow,
  dropsCaptions = false,
): Partial<Draft> {
  // A forwarded game keeps its button, and the bot that knows the scores.
  const game = media instanceof Api.MessageMediaGame ? { markup, viaBotId: viaBotId ?? senderId } : undefined;
  // Captions are dropped only next to media. A plain text message keeps its words, since nothing
  // would be left of it otherwise.
  const caption = dropsCaptions && media ? { text: '' } : { text, entities };
  // The draft gets the very `media` and `ballot` objects of the source, not copies made here.
  return { ...caption, ...game, media, ballot };
}

function forwardHeader(call: Call, source: MessageRow, from: PeerKey, to: PeerKey): Api.MessageFwdHeader {
  const isSaved = to === userKey(call.userId);
  // A message that was itself forwarded keeps its first header, so the original author is still
  // named after several forwards. The two fields below come after the spread and replace any older
  // values in it.
  return new Api.MessageFwdHeader({
    ...(source.forward ?? originHeader(call, source, from)),
    // Only in the user's own chat, messages lead back to where they were found.
    savedFromPeer: isSaved ? toPeer(from) : undefined,
    savedFromMsgId: isSaved ? source.ids.get(call.world.boxOf(call.userId, from)) : undefined,
  });
}

function originHeader(call: Call, source: MessageRow, from: PeerKey) {
  const { world, userId } = call;
  const isPost = Boolean(world.group(source.to)?.isBroadcast);
  // Only a message written in a user's own name can hide its author. One sent in the name of a
  // channel or group shows that peer whatever the sender's privacy settings say.
  const hidesName = isUser(source.from) && !isAllowed(world, source.senderId, 'Forwards', userId);
  const author = world.user(source.senderId);
  // This is the id in the box where the caller sees the source chat. It is used only for channel
  // posts, to lead back to the post.
  const id = source.ids.get(world.boxOf(userId, from));
  return {
    fromId: hidesName ? undefined : toPeer(source.from),
    fromName: hidesName ? `${author?.firstName ?? ''} ${author?.lastName ?? ''}`.trim() : undefined,
    date: source.date,
    channelPost: isPost ? id : undefined,
    postAuthor: source.postAuthor,
  };
}
