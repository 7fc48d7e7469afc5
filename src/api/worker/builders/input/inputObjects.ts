/*
 * Builds the objects that requests to the server need from the page's plain records. The page
 * holds ids and access hashes as strings, which become bigint here. For documents and photos the
 * page's id is only a key into localDb, where the access hash and file reference are, so these
 * functions return undefined when nothing is stored under it.
 */
import { DEFAULT_STATUS_ICON_ID } from '../../../../shared/constants';
import type {
  AppChat,
  AppChatAdminRights,
  AppChatBannedRights,
  AppPaymentRequestedInfo,
  AppReaction,
} from '../../../../shared/types';
import { Api } from '../../../kordex';
import { localDb } from '../../localDb';
import { toInputPeer } from './inputPeers';

/** The page's name for an object of the server. */
type Reference = { id: string; accessHash: string };

/**
 * The slug?: undefined in the second form lets toInputInvoice tell the two apart by slug; without
 * it TypeScript would reject the access.
 */
export type InputInvoiceReference =
  { slug: string } | { slug?: undefined; chat: Pick<AppChat, 'id' | 'accessHash'>; messageId: number };

export function toInputStickerSet(id: string, accessHash: string) {
  return new Api.InputStickerSetID(toProtocolReference({ id, accessHash }));
}

export function toInputGroupCall(call: Reference) {
  return new Api.InputGroupCall(toProtocolReference(call));
}

export function toInputPhoneCall(call: Reference) {
  return new Api.InputPhoneCall(toProtocolReference(call));
}

export function toInputBotApp(app: Reference) {
  return new Api.InputBotAppID(toProtocolReference(app));
}

function toProtocolReference({ id, accessHash }: Reference) {
  // BigInt throws on a text that isn't a whole number, so both strings have to be the protocol's
  // digits unchanged.
  return { id: BigInt(id), accessHash: BigInt(accessHash) };
}

export function toInputDocument({ id }: { id?: string }): Api.InputDocument | undefined {
  // A missing id and an unknown one both end in undefined, and toInputMediaDocument passes that
  // on. Callers have to handle it.
  const document = id === undefined ? undefined : localDb.documents[id];
  return document && new Api.InputDocument(toFileReference(document));
}

export function toInputMediaDocument(document: { id?: string }): Api.InputMediaDocument | undefined {
  const id = toInputDocument(document);
  return id && new Api.InputMediaDocument({ id });
}

export function toInputPhoto({ id }: { id: string }): Api.InputPhoto | undefined {
  const photo = localDb.photos[id];
  return photo && new Api.InputPhoto(toFileReference(photo));
}

/** The fields by which a request names a file on the server. */
export function toFileReference({ id, accessHash, fileReference }: Api.Document | Api.Photo) {
  // Picks just these three, so thumbnails and other stored data stay out of the request.
  return { id, accessHash, fileReference };
}

export function toInputPhoneContact(contact: { phone: string; firstName: string; lastName: string }) {
  return new Api.InputPhoneContact({ ...contact, clientId: 1n });
}

export function toBannedRights(rights: AppChatBannedRights, untilDate = rights.untilDate ?? 0) {
  // untilDate comes after the spread and so wins: with rights until 5, a call with 9 gives 9, and
  // one without a date gives 5. If neither has a date, it is 0.
  return new Api.ChatBannedRights({ ...rights, untilDate });
}

export function toAdminRights(rights: AppChatAdminRights) {
  return new Api.ChatAdminRights({ ...rights });
}

export function toPaymentRequestedInfo({ name, phone, email, shippingAddress }: AppPaymentRequestedInfo) {
  return new Api.PaymentRequestedInfo({
    name,
    phone,
    email,
    shippingAddress: shippingAddress && new Api.PostAddress({ ...shippingAddress }),
  });
}

export function toDataJson(value: unknown) {
  return new Api.DataJSON({ data: JSON.stringify(value) });
}

export function toInputInvoice(invoice: InputInvoiceReference): Api.TypeInputInvoice {
  if (invoice.slug !== undefined) return new Api.InputInvoiceSlug({ slug: invoice.slug });

  const { chat, messageId } = invoice;
  return new Api.InputInvoiceMessage({ peer: toInputPeer(chat), msgId: messageId });
}

export function toProtocolReaction(reaction: AppReaction | undefined): Api.TypeReaction {
  if (!reaction) return new Api.ReactionEmpty();
  return reaction.documentId === undefined
    ? new Api.ReactionEmoji({ emoticon: reaction.emoticon })
    : new Api.ReactionCustomEmoji({ documentId: BigInt(reaction.documentId) });
}

export function toProtocolEmojiStatus({ id }: { id: string }, until?: number): Api.TypeEmojiStatus {
  // The default icon means having no status. It is sorted out before BigInt reads the id.
  if (id === DEFAULT_STATUS_ICON_ID) return new Api.EmojiStatusEmpty();

  const documentId = BigInt(id);
  // An until of 0 counts as no end, just like a missing one.
  return until ? new Api.EmojiStatusUntil({ documentId, until }) : new Api.EmojiStatus({ documentId });
}
