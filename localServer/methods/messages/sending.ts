import { Api } from '../../schema';
import { messageView } from '../../views/messageViews';
import { type BannedRight, hasAdminRight, mayAsMember } from '../../views/rights';
import { idOf, isUser, toPeer, userKey } from '../../world/peers';
import { createMessage, type Draft, post } from '../../world/posting';
import { isAllowed } from '../../world/privacy';
import type { MessageRow, PeerKey } from '../../world/types';
import { badRequest, forbidden } from '../failure';
import { messageOf, peerOf } from '../inputs';
import { acceptMedia } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { previewOf } from './linkPreviews';

const LONGEST_TEXT = 4096;
const LONGEST_CAPTION = 2048;
type Sending = {
  peer: Api.TypeInputPeer;
  replyTo?: Api.TypeInputReplyTo;
  scheduleDate?: number;
  sendAs?: Api.TypeInputPeer;
  silent?: boolean;
  clearDraft?: boolean;
};

type SentMessage = { message: MessageRow; randomId: bigint };

const FORBIDDEN_TEXTS: Partial<Record<BannedRight, string>> = {
  sendPlain: 'CHAT_SEND_PLAIN_FORBIDDEN',
  sendPhotos: 'CHAT_SEND_PHOTOS_FORBIDDEN',
  sendVideos: 'CHAT_SEND_VIDEOS_FORBIDDEN',
  sendAudios: 'CHAT_SEND_AUDIOS_FORBIDDEN',
  sendVoices: 'CHAT_SEND_VOICES_FORBIDDEN',
  sendDocs: 'CHAT_SEND_DOCS_FORBIDDEN',
  sendStickers: 'CHAT_SEND_STICKERS_FORBIDDEN',
  sendGifs: 'CHAT_SEND_GIFS_FORBIDDEN',
  sendPolls: 'CHAT_SEND_POLL_FORBIDDEN',
  sendMedia: 'CHAT_SEND_MEDIA_FORBIDDEN',
};

/** New messages, also forwarded ones. */
export function addSendingMethods(on: On): void {
  on(Api.messages.SendMessage, (request, call) =>
    once(call, request.randomId, () => {
      const { message, entities, noWebpage, randomId } = request;
      const text = message.trim();
      if (!text) throw badRequest('MESSAGE_EMPTY');
      if (text.length > LONGEST_TEXT) throw badRequest('MESSAGE_TOO_LONG');
      const media = noWebpage ? undefined : previewOf(text);
      const draft: Draft = { ...addressing(call, request, 'sendPlain'), text, entities, media };
      const sent = sendAll(call, request, [{ draft, randomId }]);
      const isPlain = isUser(draft.to) && !request.scheduleDate && !request.replyTo;
      return isPlain ? answerShortly(call, sent[0].message) : answer(call, sent);
    }),
  );

  on(Api.messages.SendMedia, (request, call) =>
    once(call, request.randomId, () => {
      const { message: text, entities, media, randomId } = request;
      if (text.length > LONGEST_CAPTION) throw badRequest('MEDIA_CAPTION_TOO_LONG');
      const draft = { ...addressing(call, request, rightFor(media)), text, entities, ...acceptMedia(call, media) };
      return answer(call, sendAll(call, request, [{ draft, randomId }]));
    }),
  );

  on(Api.messages.SendMultiMedia, (request, call) =>
    once(call, request.multiMedia[0]?.randomId ?? 0n, () => {
      const groupedId = call.world.randomLong();
      const drafts = request.multiMedia.map(({ media, message: text, entities, randomId }) => ({
        draft: {
          ...addressing(call, request, rightFor(media)),
          text,
          entities,
          groupedId,
          ...acceptMedia(call, media),
        },
        randomId,
      }));
      return answer(call, sendAll(call, request, drafts));
    }),
  );

  on(Api.messages.UploadMedia, ({ media }, call) => acceptMedia(call, media).media);

  on(Api.messages.ForwardMessages, (request, call) =>
    once(call, request.randomId[0] ?? 0n, () => {
      const from = peerOf(call, request.fromPeer);
      if (call.world.group(from)?.protectsContent) throw badRequest('CHAT_FORWARDS_RESTRICTED');
      const target = addressing(call, { ...request, peer: request.toPeer }, 'sendMessages');
      const { topMsgId = 0 } = request;
      const threadUid = topMsgId > 0 ? messageOf(call, target.to, topMsgId).uid : undefined;
      const groups = new Map<bigint, bigint>();
      const drafts = request.id.map((id, i) => {
        const source = messageOf(call, from, id);
        const { groupedId } = source;
        if (groupedId && !groups.has(groupedId)) groups.set(groupedId, call.world.randomLong());
        const draft: Draft = {
          ...target,
          ...contentToForward(source, request.dropMediaCaptions),
          threadUid,
          groupedId: groupedId && groups.get(groupedId),
          forward: request.dropAuthor ? undefined : forwardHeader(call, source, from),
        };
        if (source.forwards !== undefined) source.forwards++;
        return { draft, randomId: request.randomId[i] };
      });
      return answer(call, sendAll(call, { ...request, peer: request.toPeer }, drafts));
    }),
  );
}

/** A client that lost the answer sends the request again; it must not run twice. */
function once(call: Call, randomId: bigint, run: () => Api.TypeUpdates): Api.TypeUpdates {
  const name = `${call.userId}/${randomId}`;
  const known = call.server.sentAnswers.get(name);
  if (known) return known;
  const result = run();
  call.server.sentAnswers.set(name, result);
  return result;
}

/** Where the message goes and in whose name, if the caller may write there at all. */
function addressing(call: Call, { peer: input, replyTo, sendAs, silent }: Sending, right: BannedRight): Draft {
  const { world, userId } = call;
  const to = peerOf(call, input);
  checkMayWrite(call, to, right);
  const group = world.group(to);
  const speaker = sendAs ? peerOf(call, sendAs) : world.dialog(userId, to)?.sendAs;
  const draft: Draft = {
    to,
    senderId: userId,
    from: group?.isBroadcast ? to : (speaker ?? userKey(userId)),
    isSilent: silent || undefined,
    postAuthor:
      group?.isBroadcast && group.hasSignatures ? `${call.user.firstName} ${call.user.lastName}`.trim() : undefined,
  };
  if (replyTo instanceof Api.InputReplyToMessage) Object.assign(draft, replyOf(call, to, replyTo));
  if (replyTo instanceof Api.InputReplyToStory && replyTo.userId instanceof Api.InputUser) {
    draft.storyReply = { userId: replyTo.userId.userId, storyId: replyTo.storyId };
  }
  return draft;
}

function replyOf(call: Call, to: PeerKey, replyTo: Api.InputReplyToMessage): Partial<Draft> {
  const { replyToMsgId, topMsgId, replyToPeerId, quoteText, quoteEntities } = replyTo;
  const { world, userId } = call;
  const target = replyToPeerId
    ? messageOf(call, peerOf(call, replyToPeerId), replyToMsgId)
    : world.messageAt(world.boxOf(userId, to), replyToMsgId);
  const quote = quoteText ? { text: quoteText, entities: quoteEntities } : undefined;
  const group = world.group(to);
  if (!group?.isChannel) return { replyToUid: target?.uid, quote };

  const top = topMsgId && topMsgId > 0 ? world.messageAt(to, topMsgId) : undefined;
  const isInThread = target?.to === to;
  const threadUid = top?.uid ?? (isInThread ? (target.threadUid ?? target.uid) : undefined);
  const isGeneral =
    group.isForum &&
    threadUid !== undefined &&
    !world.topics.has(`${group.id}/${world.messages.get(threadUid)?.ids.get(to)}`);
  return {
    replyToUid: target?.uid,
    threadUid: isGeneral || (group.isForum && topMsgId === 1) ? undefined : threadUid,
    quote,
  };
}

function checkMayWrite(call: Call, to: PeerKey, right: BannedRight): void {
  const { world, userId } = call;
  if (isUser(to)) {
    if (world.account(idOf(to)).blocked.has(userKey(userId))) throw badRequest('YOU_BLOCKED_USER');
    return;
  }
  const group = world.group(to)!;
  if (group.migratedTo) throw badRequest('PEER_ID_INVALID');
  if (group.isBroadcast) {
    if (!hasAdminRight(group, userId, 'postMessages')) throw forbidden('CHAT_ADMIN_REQUIRED');
    return;
  }
  // Whoever comments on a channel's post need not have joined its discussion.
  const isGuest = !group.members.has(userId) && group.linkedId && !group.needsJoinToSend;
  if (isGuest) return;
  if (!group.members.has(userId)) throw forbidden('CHAT_WRITE_FORBIDDEN');
  const now = world.now();
  if (!mayAsMember(group, userId, 'sendMessages', now)) throw forbidden('CHAT_WRITE_FORBIDDEN');
  if (!mayAsMember(group, userId, right, now)) throw forbidden(FORBIDDEN_TEXTS[right] ?? 'CHAT_WRITE_FORBIDDEN');
}

function rightFor(media: Api.TypeInputMedia): BannedRight {
  if (media instanceof Api.InputMediaUploadedPhoto || media instanceof Api.InputMediaPhoto) return 'sendPhotos';
  if (media instanceof Api.InputMediaPoll) return 'sendPolls';
  if (!(media instanceof Api.InputMediaUploadedDocument)) return 'sendMedia';
  for (const attribute of media.attributes) {
    if (attribute instanceof Api.DocumentAttributeVideo) return 'sendVideos';
    if (attribute instanceof Api.DocumentAttributeAudio) return attribute.voice ? 'sendVoices' : 'sendAudios';
  }
  return 'sendDocs';
}

function sendAll(
  call: Call,
  { peer: input, scheduleDate, clearDraft }: Sending,
  drafts: { draft: Draft; randomId: bigint }[],
): SentMessage[] {
  const { world, news, userId } = call;
  const peer = peerOf(call, input);
  const dialog = world.openDialog(userId, peer);
  if (clearDraft && dialog.draft) {
    dialog.draft = undefined;
    world.dialogChanged(dialog);
    news.tell(
      userId,
      new Api.UpdateDraftMessage({ peer: toPeer(peer), draft: new Api.DraftMessageEmpty({ date: world.now() }) }),
    );
  }
  const sent = drafts.map(({ draft, randomId }) => ({
    message: scheduleDate ? schedule(call, peer, { ...draft, date: scheduleDate }) : post(world, news, draft),
    randomId,
  }));
  if (!scheduleDate) call.server.noteSent(sent.map(({ message }) => message));
  return sent;
}

function schedule(call: Call, peer: PeerKey, draft: Draft): MessageRow {
  const { world, news, userId } = call;
  const message = createMessage(world, draft);
  const id = world.nextNumber(`scheduled/${userId}`);
  message.ids.set(world.boxOf(userId, peer), id);
  const row = { id, userId, message, sendAt: message.date };
  world.scheduled.set(`${userId}/${id}`, row);
  call.server.armScheduled(row);
  news.tell(userId, new Api.UpdateNewScheduledMessage({ message: messageView(world, userId, message) }));
  return message;
}

/** First which message became which, then the messages themselves. */
export function answer(call: Call, sent: SentMessage[]): Api.Updates {
  const ids = sent.map(({ message, randomId }) => {
    const id = message.ids.get(call.world.boxOf(call.userId, message.to));
    return new Api.UpdateMessageID({ id, randomId });
  });
  return call.news.answer(call.userId, ...ids);
}

/** Of a plain text the client knows all but what the server has made of it. */
function answerShortly({ world, userId }: Call, message: MessageRow): Api.UpdateShortSentMessage {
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

function contentToForward({ text, entities, media, ballot }: MessageRow, dropsCaptions = false): Partial<Draft> {
  return dropsCaptions && media ? { text: '', media, ballot } : { text, entities, media, ballot };
}

function forwardHeader(call: Call, source: MessageRow, from: PeerKey): Api.MessageFwdHeader {
  if (source.forward) return source.forward;
  const { world, userId } = call;
  const isPost = Boolean(world.group(source.to)?.isBroadcast);
  const hidesName = isUser(source.from) && !isAllowed(world, source.senderId, 'Forwards', userId);
  const author = world.user(source.senderId);
  const id = source.ids.get(world.boxOf(userId, from));
  return new Api.MessageFwdHeader({
    fromId: hidesName ? undefined : toPeer(source.from),
    fromName: hidesName ? `${author?.firstName ?? ''} ${author?.lastName ?? ''}`.trim() : undefined,
    date: source.date,
    channelPost: isPost ? id : undefined,
    postAuthor: source.postAuthor,
  });
}
