// Made from the schema texts by `node scripts/schema.mjs`; change those instead.
import { apiClasses } from './classes';
import type { NoFields, TlClass, TlObject, TlRequest } from './types';

type ApiClasses = {
  ResPQ: TlClass<Api.ResPQ, [fields: { nonce?: bigint; serverNonce?: bigint; pq: Uint8Array; serverPublicKeyFingerprints: bigint[] }]>;
  PQInnerData: TlClass<Api.PQInnerData, [fields: { pq: Uint8Array; p: Uint8Array; q: Uint8Array; nonce?: bigint; serverNonce?: bigint; newNonce?: bigint }]>;
  PQInnerDataDc: TlClass<Api.PQInnerDataDc, [fields: { pq: Uint8Array; p: Uint8Array; q: Uint8Array; nonce?: bigint; serverNonce?: bigint; newNonce?: bigint; dc?: number }]>;
  PQInnerDataTemp: TlClass<Api.PQInnerDataTemp, [fields: { pq: Uint8Array; p: Uint8Array; q: Uint8Array; nonce?: bigint; serverNonce?: bigint; newNonce?: bigint; expiresIn?: number }]>;
  PQInnerDataTempDc: TlClass<Api.PQInnerDataTempDc, [fields: { pq: Uint8Array; p: Uint8Array; q: Uint8Array; nonce?: bigint; serverNonce?: bigint; newNonce?: bigint; dc?: number; expiresIn?: number }]>;
  ServerDHParamsFail: TlClass<Api.ServerDHParamsFail, [fields?: { nonce?: bigint; serverNonce?: bigint; newNonceHash?: bigint }]>;
  ServerDHParamsOk: TlClass<Api.ServerDHParamsOk, [fields: { nonce?: bigint; serverNonce?: bigint; encryptedAnswer: Uint8Array }]>;
  ServerDHInnerData: TlClass<Api.ServerDHInnerData, [fields: { nonce?: bigint; serverNonce?: bigint; g?: number; dhPrime: Uint8Array; gA: Uint8Array; serverTime?: number }]>;
  ClientDHInnerData: TlClass<Api.ClientDHInnerData, [fields: { nonce?: bigint; serverNonce?: bigint; retryId?: bigint; gB: Uint8Array }]>;
  DhGenOk: TlClass<Api.DhGenOk, [fields?: { nonce?: bigint; serverNonce?: bigint; newNonceHash1?: bigint }]>;
  DhGenRetry: TlClass<Api.DhGenRetry, [fields?: { nonce?: bigint; serverNonce?: bigint; newNonceHash2?: bigint }]>;
  DhGenFail: TlClass<Api.DhGenFail, [fields?: { nonce?: bigint; serverNonce?: bigint; newNonceHash3?: bigint }]>;
  DestroyAuthKeyOk: TlClass<Api.DestroyAuthKeyOk, NoFields>;
  DestroyAuthKeyNone: TlClass<Api.DestroyAuthKeyNone, NoFields>;
  DestroyAuthKeyFail: TlClass<Api.DestroyAuthKeyFail, NoFields>;
  ReqPq: TlClass<Api.ReqPq, [fields?: { nonce?: bigint }]>;
  ReqPqMulti: TlClass<Api.ReqPqMulti, [fields?: { nonce?: bigint }]>;
  ReqPqMultiNew: TlClass<Api.ReqPqMultiNew, [fields?: { nonce?: bigint }]>;
  ReqDHParams: TlClass<Api.ReqDHParams, [fields: { nonce?: bigint; serverNonce?: bigint; p: Uint8Array; q: Uint8Array; publicKeyFingerprint?: bigint; encryptedData: Uint8Array }]>;
  SetClientDHParams: TlClass<Api.SetClientDHParams, [fields: { nonce?: bigint; serverNonce?: bigint; encryptedData: Uint8Array }]>;
  DestroyAuthKey: TlClass<Api.DestroyAuthKey, NoFields>;
  MsgsAck: TlClass<Api.MsgsAck, [fields: { msgIds: bigint[] }]>;
  BadMsgNotification: TlClass<Api.BadMsgNotification, [fields?: { badMsgId?: bigint; badMsgSeqno?: number; errorCode?: number }]>;
  BadServerSalt: TlClass<Api.BadServerSalt, [fields?: { badMsgId?: bigint; badMsgSeqno?: number; errorCode?: number; newServerSalt?: bigint }]>;
  MsgsStateReq: TlClass<Api.MsgsStateReq, [fields: { msgIds: bigint[] }]>;
  MsgsStateInfo: TlClass<Api.MsgsStateInfo, [fields: { reqMsgId?: bigint; info: Uint8Array }]>;
  MsgsAllInfo: TlClass<Api.MsgsAllInfo, [fields: { msgIds: bigint[]; info: Uint8Array }]>;
  MsgDetailedInfo: TlClass<Api.MsgDetailedInfo, [fields?: { msgId?: bigint; answerMsgId?: bigint; bytes?: number; status?: number }]>;
  MsgNewDetailedInfo: TlClass<Api.MsgNewDetailedInfo, [fields?: { answerMsgId?: bigint; bytes?: number; status?: number }]>;
  MsgResendReq: TlClass<Api.MsgResendReq, [fields: { msgIds: bigint[] }]>;
  RpcError: TlClass<Api.RpcError, [fields: { errorCode?: number; errorMessage: string }]>;
  RpcAnswerUnknown: TlClass<Api.RpcAnswerUnknown, NoFields>;
  RpcAnswerDroppedRunning: TlClass<Api.RpcAnswerDroppedRunning, NoFields>;
  RpcAnswerDropped: TlClass<Api.RpcAnswerDropped, [fields?: { msgId?: bigint; seqNo?: number; bytes?: number }]>;
  FutureSalt: TlClass<Api.FutureSalt, [fields?: { validSince?: number; validUntil?: number; salt?: bigint }]>;
  FutureSalts: TlClass<Api.FutureSalts, [fields: { reqMsgId?: bigint; now?: number; salts: Api.TypeFutureSalt[] }]>;
  Pong: TlClass<Api.Pong, [fields?: { msgId?: bigint; pingId?: bigint }]>;
  DestroySessionOk: TlClass<Api.DestroySessionOk, [fields?: { sessionId?: bigint }]>;
  DestroySessionNone: TlClass<Api.DestroySessionNone, [fields?: { sessionId?: bigint }]>;
  NewSessionCreated: TlClass<Api.NewSessionCreated, [fields?: { firstMsgId?: bigint; uniqueId?: bigint; serverSalt?: bigint }]>;
  HttpWait: TlClass<Api.HttpWait, [fields?: { maxDelay?: number; waitAfter?: number; maxWait?: number }]>;
  IpPort: TlClass<Api.IpPort, [fields?: { ipv4?: number; port?: number }]>;
  IpPortSecret: TlClass<Api.IpPortSecret, [fields: { ipv4?: number; port?: number; secret: Uint8Array }]>;
  AccessPointRule: TlClass<Api.AccessPointRule, [fields: { phonePrefixRules: string; dcId?: number; ips: Api.TypeIpPort[] }]>;
  TlsClientHello: TlClass<Api.TlsClientHello, [fields: { blocks: Api.TypeTlsBlock[] }]>;
  TlsBlockString: TlClass<Api.TlsBlockString, [fields: { data: string }]>;
  TlsBlockRandom: TlClass<Api.TlsBlockRandom, [fields?: { length?: number }]>;
  TlsBlockZero: TlClass<Api.TlsBlockZero, [fields?: { length?: number }]>;
  TlsBlockDomain: TlClass<Api.TlsBlockDomain, NoFields>;
  TlsBlockGrease: TlClass<Api.TlsBlockGrease, [fields?: { seed?: number }]>;
  TlsBlockScope: TlClass<Api.TlsBlockScope, [fields: { entries: Api.TypeTlsBlock[] }]>;
  Ping: TlClass<Api.Ping, [fields?: { pingId?: bigint }]>;
  PingDelayDisconnect: TlClass<Api.PingDelayDisconnect, [fields?: { pingId?: bigint; disconnectDelay?: number }]>;
  InputPeerEmpty: TlClass<Api.InputPeerEmpty, NoFields>;
  InputPeerSelf: TlClass<Api.InputPeerSelf, NoFields>;
  InputPeerChat: TlClass<Api.InputPeerChat, [fields?: { chatId?: bigint }]>;
  InputPeerUser: TlClass<Api.InputPeerUser, [fields?: { userId?: bigint; accessHash?: bigint }]>;
  InputPeerChannel: TlClass<Api.InputPeerChannel, [fields?: { channelId?: bigint; accessHash?: bigint }]>;
  InputUserEmpty: TlClass<Api.InputUserEmpty, NoFields>;
  InputUserSelf: TlClass<Api.InputUserSelf, NoFields>;
  InputUser: TlClass<Api.InputUser, [fields?: { userId?: bigint; accessHash?: bigint }]>;
  InputChannelEmpty: TlClass<Api.InputChannelEmpty, NoFields>;
  InputChannel: TlClass<Api.InputChannel, [fields?: { channelId?: bigint; accessHash?: bigint }]>;
  InputPhotoEmpty: TlClass<Api.InputPhotoEmpty, NoFields>;
  InputPhoto: TlClass<Api.InputPhoto, [fields: { id?: bigint; accessHash?: bigint; fileReference: Uint8Array }]>;
  InputDocumentEmpty: TlClass<Api.InputDocumentEmpty, NoFields>;
  InputDocument: TlClass<Api.InputDocument, [fields: { id?: bigint; accessHash?: bigint; fileReference: Uint8Array }]>;
  InputGeoPointEmpty: TlClass<Api.InputGeoPointEmpty, NoFields>;
  InputGeoPoint: TlClass<Api.InputGeoPoint, [fields?: { lat?: number; long?: number; accuracyRadius?: number }]>;
  InputFile: TlClass<Api.InputFile, [fields: { id?: bigint; parts?: number; name: string; md5Checksum: string }]>;
  InputFileBig: TlClass<Api.InputFileBig, [fields: { id?: bigint; parts?: number; name: string }]>;
  InputPhotoFileLocation: TlClass<Api.InputPhotoFileLocation, [fields: { id?: bigint; accessHash?: bigint; fileReference: Uint8Array; thumbSize: string }]>;
  InputDocumentFileLocation: TlClass<Api.InputDocumentFileLocation, [fields: { id?: bigint; accessHash?: bigint; fileReference: Uint8Array; thumbSize: string }]>;
  InputPeerPhotoFileLocation: TlClass<Api.InputPeerPhotoFileLocation, [fields: { big?: boolean; peer: Api.TypeInputPeer; photoId?: bigint }]>;
  InputStickerSetThumb: TlClass<Api.InputStickerSetThumb, [fields: { stickerset: Api.TypeInputStickerSet; thumbVersion?: number }]>;
  InputWebFileLocation: TlClass<Api.InputWebFileLocation, [fields: { url: string; accessHash?: bigint }]>;
  InputWebFileGeoPointLocation: TlClass<Api.InputWebFileGeoPointLocation, [fields: { geoPoint: Api.TypeInputGeoPoint; accessHash?: bigint; w?: number; h?: number; zoom?: number; scale?: number }]>;
  InputMessageID: TlClass<Api.InputMessageID, [fields?: { id?: number }]>;
  InputDialogPeer: TlClass<Api.InputDialogPeer, [fields: { peer: Api.TypeInputPeer }]>;
  InputFolderPeer: TlClass<Api.InputFolderPeer, [fields: { peer: Api.TypeInputPeer; folderId?: number }]>;
  InputPhoneContact: TlClass<Api.InputPhoneContact, [fields: { clientId?: bigint; phone: string; firstName: string; lastName: string }]>;
  InputChatUploadedPhoto: TlClass<Api.InputChatUploadedPhoto, [fields: { file: Api.TypeInputFile }]>;
  InputChatPhoto: TlClass<Api.InputChatPhoto, [fields: { id: Api.TypeInputPhoto }]>;
  InputChatPhotoEmpty: TlClass<Api.InputChatPhotoEmpty, NoFields>;
  InputStickerSetEmpty: TlClass<Api.InputStickerSetEmpty, NoFields>;
  InputStickerSetID: TlClass<Api.InputStickerSetID, [fields?: { id?: bigint; accessHash?: bigint }]>;
  InputStickerSetShortName: TlClass<Api.InputStickerSetShortName, [fields: { shortName: string }]>;
  InputStickerSetAnimatedEmoji: TlClass<Api.InputStickerSetAnimatedEmoji, NoFields>;
  InputStickerSetAnimatedEmojiAnimations: TlClass<Api.InputStickerSetAnimatedEmojiAnimations, NoFields>;
  InputStickerSetEmojiGenericAnimations: TlClass<Api.InputStickerSetEmojiGenericAnimations, NoFields>;
  InputStickerSetPremiumGifts: TlClass<Api.InputStickerSetPremiumGifts, NoFields>;
  InputStickerSetEmojiDefaultTopicIcons: TlClass<Api.InputStickerSetEmojiDefaultTopicIcons, NoFields>;
  InputStickerSetEmojiDefaultStatuses: TlClass<Api.InputStickerSetEmojiDefaultStatuses, NoFields>;
  InputGroupCall: TlClass<Api.InputGroupCall, [fields?: { id?: bigint; accessHash?: bigint }]>;
  InputPhoneCall: TlClass<Api.InputPhoneCall, [fields?: { id?: bigint; accessHash?: bigint }]>;
  InputBotAppID: TlClass<Api.InputBotAppID, [fields?: { id?: bigint; accessHash?: bigint }]>;
  InputBotAppShortName: TlClass<Api.InputBotAppShortName, [fields: { botId: Api.TypeInputUser; shortName: string }]>;
  InputInvoiceMessage: TlClass<Api.InputInvoiceMessage, [fields: { peer: Api.TypeInputPeer; msgId?: number }]>;
  InputInvoiceSlug: TlClass<Api.InputInvoiceSlug, [fields: { slug: string }]>;
  InputPaymentCredentials: TlClass<Api.InputPaymentCredentials, [fields: { save?: boolean; data: Api.TypeDataJSON }]>;
  InputPaymentCredentialsSaved: TlClass<Api.InputPaymentCredentialsSaved, [fields: { id: string; tmpPassword: Uint8Array }]>;
  InputChatlistDialogFilter: TlClass<Api.InputChatlistDialogFilter, [fields?: { filterId?: number }]>;
  InputMediaUploadedPhoto: TlClass<Api.InputMediaUploadedPhoto, [fields: { spoiler?: boolean; file: Api.TypeInputFile }]>;
  InputMediaPhoto: TlClass<Api.InputMediaPhoto, [fields: { spoiler?: boolean; id: Api.TypeInputPhoto }]>;
  InputMediaUploadedDocument: TlClass<Api.InputMediaUploadedDocument, [fields: { forceFile?: boolean; spoiler?: boolean; file: Api.TypeInputFile; thumb?: Api.TypeInputFile; mimeType: string; attributes: Api.TypeDocumentAttribute[] }]>;
  InputMediaDocument: TlClass<Api.InputMediaDocument, [fields: { spoiler?: boolean; id: Api.TypeInputDocument }]>;
  InputMediaContact: TlClass<Api.InputMediaContact, [fields: { phoneNumber: string; firstName: string; lastName: string; vcard: string }]>;
  InputMediaPoll: TlClass<Api.InputMediaPoll, [fields: { poll: Api.TypePoll; correctAnswers?: Uint8Array[]; solution?: string; solutionEntities?: Api.TypeMessageEntity[] }]>;
  InputMediaStory: TlClass<Api.InputMediaStory, [fields: { peer: Api.TypeInputPeer; id?: number }]>;
  InputSingleMedia: TlClass<Api.InputSingleMedia, [fields: { media: Api.TypeInputMedia; randomId?: bigint; message: string; entities?: Api.TypeMessageEntity[] }]>;
  InputReplyToMessage: TlClass<Api.InputReplyToMessage, [fields?: { replyToMsgId?: number; topMsgId?: number; replyToPeerId?: Api.TypeInputPeer; quoteText?: string; quoteEntities?: Api.TypeMessageEntity[] }]>;
  InputReplyToStory: TlClass<Api.InputReplyToStory, [fields: { userId: Api.TypeInputUser; storyId?: number }]>;
  PeerUser: TlClass<Api.PeerUser, [fields?: { userId?: bigint }]>;
  PeerChat: TlClass<Api.PeerChat, [fields?: { chatId?: bigint }]>;
  PeerChannel: TlClass<Api.PeerChannel, [fields?: { channelId?: bigint }]>;
  UserEmpty: TlClass<Api.UserEmpty, [fields?: { id?: bigint }]>;
  User: TlClass<Api.User, [fields?: { self?: boolean; contact?: boolean; mutualContact?: boolean; deleted?: boolean; bot?: boolean; botNochats?: boolean; botAttachMenu?: boolean; support?: boolean; min?: boolean; premium?: boolean; verified?: boolean; scam?: boolean; fake?: boolean; restricted?: boolean; closeFriend?: boolean; storiesHidden?: boolean; storiesUnavailable?: boolean; id?: bigint; accessHash?: bigint; firstName?: string; lastName?: string; username?: string; phone?: string; photo?: Api.TypeUserProfilePhoto; status?: Api.TypeUserStatus; botInlinePlaceholder?: string; restrictionReason?: Api.TypeRestrictionReason[]; emojiStatus?: Api.TypeEmojiStatus; usernames?: Api.TypeUsername[]; maxStoryId?: number; color?: Api.TypePeerColor }]>;
  UserProfilePhotoEmpty: TlClass<Api.UserProfilePhotoEmpty, NoFields>;
  UserProfilePhoto: TlClass<Api.UserProfilePhoto, [fields?: { hasVideo?: boolean; photoId?: bigint; dcId?: number }]>;
  UserStatusEmpty: TlClass<Api.UserStatusEmpty, NoFields>;
  UserStatusOnline: TlClass<Api.UserStatusOnline, [fields?: { expires?: number }]>;
  UserStatusOffline: TlClass<Api.UserStatusOffline, [fields?: { wasOnline?: number }]>;
  UserStatusRecently: TlClass<Api.UserStatusRecently, NoFields>;
  UserStatusLastWeek: TlClass<Api.UserStatusLastWeek, NoFields>;
  UserStatusLastMonth: TlClass<Api.UserStatusLastMonth, NoFields>;
  Username: TlClass<Api.Username, [fields: { editable?: boolean; active?: boolean; username: string }]>;
  RestrictionReason: TlClass<Api.RestrictionReason, [fields: { platform: string; reason: string; text: string }]>;
  EmojiStatusEmpty: TlClass<Api.EmojiStatusEmpty, NoFields>;
  EmojiStatus: TlClass<Api.EmojiStatus, [fields?: { documentId?: bigint }]>;
  EmojiStatusUntil: TlClass<Api.EmojiStatusUntil, [fields?: { documentId?: bigint; until?: number }]>;
  PeerColor: TlClass<Api.PeerColor, [fields?: { color?: number; backgroundEmojiId?: bigint }]>;
  ChatEmpty: TlClass<Api.ChatEmpty, [fields?: { id?: bigint }]>;
  Chat: TlClass<Api.Chat, [fields: { creator?: boolean; left?: boolean; callActive?: boolean; callNotEmpty?: boolean; noForwards?: boolean; id?: bigint; title: string; photo: Api.TypeChatPhoto; participantsCount?: number; date?: number; migratedTo?: Api.TypeInputChannel; adminRights?: Api.TypeChatAdminRights; defaultBannedRights?: Api.TypeChatBannedRights }]>;
  ChatForbidden: TlClass<Api.ChatForbidden, [fields: { id?: bigint; title: string }]>;
  Channel: TlClass<Api.Channel, [fields: { creator?: boolean; left?: boolean; min?: boolean; broadcast?: boolean; megagroup?: boolean; hasLink?: boolean; signatures?: boolean; verified?: boolean; scam?: boolean; fake?: boolean; restricted?: boolean; callActive?: boolean; callNotEmpty?: boolean; noForwards?: boolean; joinToSend?: boolean; joinRequest?: boolean; forum?: boolean; storiesHidden?: boolean; storiesUnavailable?: boolean; id?: bigint; accessHash?: bigint; title: string; username?: string; photo: Api.TypeChatPhoto; date?: number; restrictionReason?: Api.TypeRestrictionReason[]; adminRights?: Api.TypeChatAdminRights; bannedRights?: Api.TypeChatBannedRights; defaultBannedRights?: Api.TypeChatBannedRights; participantsCount?: number; usernames?: Api.TypeUsername[]; maxStoryId?: number; color?: Api.TypePeerColor; emojiStatus?: Api.TypeEmojiStatus }]>;
  ChannelForbidden: TlClass<Api.ChannelForbidden, [fields: { broadcast?: boolean; megagroup?: boolean; id?: bigint; accessHash?: bigint; title: string }]>;
  ChatPhotoEmpty: TlClass<Api.ChatPhotoEmpty, NoFields>;
  ChatPhoto: TlClass<Api.ChatPhoto, [fields?: { hasVideo?: boolean; photoId?: bigint; dcId?: number }]>;
  ChatAdminRights: TlClass<Api.ChatAdminRights, [fields?: { changeInfo?: boolean; postMessages?: boolean; editMessages?: boolean; deleteMessages?: boolean; banUsers?: boolean; inviteUsers?: boolean; pinMessages?: boolean; addAdmins?: boolean; anonymous?: boolean; manageCall?: boolean; other?: boolean; manageTopics?: boolean; postStories?: boolean; editStories?: boolean; deleteStories?: boolean }]>;
  ChatBannedRights: TlClass<Api.ChatBannedRights, [fields?: { viewMessages?: boolean; sendMessages?: boolean; sendMedia?: boolean; sendStickers?: boolean; sendGifs?: boolean; sendGames?: boolean; sendInline?: boolean; embedLinks?: boolean; sendPolls?: boolean; changeInfo?: boolean; inviteUsers?: boolean; pinMessages?: boolean; manageTopics?: boolean; sendPhotos?: boolean; sendVideos?: boolean; sendRoundvideos?: boolean; sendAudios?: boolean; sendVoices?: boolean; sendDocs?: boolean; sendPlain?: boolean; untilDate?: number }]>;
  ChatParticipantsForbidden: TlClass<Api.ChatParticipantsForbidden, [fields?: { chatId?: bigint }]>;
  ChatParticipants: TlClass<Api.ChatParticipants, [fields: { chatId?: bigint; participants: Api.TypeChatParticipant[] }]>;
  ChatParticipant: TlClass<Api.ChatParticipant, [fields?: { userId?: bigint; inviterId?: bigint; date?: number }]>;
  ChatParticipantCreator: TlClass<Api.ChatParticipantCreator, [fields?: { userId?: bigint }]>;
  ChatParticipantAdmin: TlClass<Api.ChatParticipantAdmin, [fields?: { userId?: bigint; inviterId?: bigint; date?: number }]>;
  ChannelParticipant: TlClass<Api.ChannelParticipant, [fields?: { userId?: bigint; date?: number }]>;
  ChannelParticipantSelf: TlClass<Api.ChannelParticipantSelf, [fields?: { userId?: bigint; inviterId?: bigint; date?: number }]>;
  ChannelParticipantCreator: TlClass<Api.ChannelParticipantCreator, [fields: { userId?: bigint; adminRights: Api.TypeChatAdminRights; rank?: string }]>;
  ChannelParticipantAdmin: TlClass<Api.ChannelParticipantAdmin, [fields: { userId?: bigint; inviterId?: bigint; promotedBy?: bigint; date?: number; adminRights: Api.TypeChatAdminRights; rank?: string }]>;
  ChannelParticipantBanned: TlClass<Api.ChannelParticipantBanned, [fields: { left?: boolean; peer: Api.TypePeer; kickedBy?: bigint; date?: number; bannedRights: Api.TypeChatBannedRights }]>;
  ChannelParticipantLeft: TlClass<Api.ChannelParticipantLeft, [fields: { peer: Api.TypePeer }]>;
  ChannelParticipantsRecent: TlClass<Api.ChannelParticipantsRecent, NoFields>;
  ChannelParticipantsAdmins: TlClass<Api.ChannelParticipantsAdmins, NoFields>;
  ChannelParticipantsKicked: TlClass<Api.ChannelParticipantsKicked, [fields: { q: string }]>;
  SendAsPeer: TlClass<Api.SendAsPeer, [fields: { premiumRequired?: boolean; peer: Api.TypePeer }]>;
  ChatFull: TlClass<Api.ChatFull, [fields: { translationsDisabled?: boolean; id?: bigint; about: string; participants: Api.TypeChatParticipants; chatPhoto?: Api.TypePhoto; exportedInvite?: Api.TypeExportedChatInvite; botInfo?: Api.TypeBotInfo[]; call?: Api.TypeInputGroupCall; availableReactions?: Api.TypeChatReactions; requestsPending?: number; recentRequesters?: bigint[] }]>;
  ChannelFull: TlClass<Api.ChannelFull, [fields: { canViewParticipants?: boolean; canViewStats?: boolean; hiddenPrehistory?: boolean; participantsHidden?: boolean; translationsDisabled?: boolean; storiesPinnedAvailable?: boolean; viewForumAsMessages?: boolean; id?: bigint; about: string; pts?: number; participantsCount?: number; onlineCount?: number; chatPhoto: Api.TypePhoto; exportedInvite?: Api.TypeExportedChatInvite; botInfo: Api.TypeBotInfo[]; migratedFromChatId?: bigint; migratedFromMaxId?: number; stickerset?: Api.TypeStickerSet; linkedChatId?: bigint; slowmodeSeconds?: number; slowmodeNextSendDate?: number; statsDc?: number; call?: Api.TypeInputGroupCall; requestsPending?: number; recentRequesters?: bigint[]; defaultSendAs?: Api.TypePeer; availableReactions?: Api.TypeChatReactions }]>;
  UserFull: TlClass<Api.UserFull, [fields: { blocked?: boolean; blockedMyStoriesFrom?: boolean; voiceMessagesForbidden?: boolean; translationsDisabled?: boolean; storiesPinnedAvailable?: boolean; id?: bigint; about?: string; settings: Api.TypePeerSettings; personalPhoto?: Api.TypePhoto; profilePhoto?: Api.TypePhoto; fallbackPhoto?: Api.TypePhoto; botInfo?: Api.TypeBotInfo; pinnedMsgId?: number; commonChatsCount?: number; premiumGifts?: Api.TypePremiumGiftOption[] }]>;
  PremiumGiftOption: TlClass<Api.PremiumGiftOption, [fields: { months?: number; currency: string; amount?: bigint; botUrl: string }]>;
  PeerSettings: TlClass<Api.PeerSettings, [fields?: { autoArchived?: boolean; reportSpam?: boolean; addContact?: boolean; blockContact?: boolean }]>;
  MessageEmpty: TlClass<Api.MessageEmpty, [fields?: { id?: number; peerId?: Api.TypePeer }]>;
  Message: TlClass<Api.Message, [fields: { out?: boolean; mentioned?: boolean; mediaUnread?: boolean; silent?: boolean; post?: boolean; fromScheduled?: boolean; editHide?: boolean; pinned?: boolean; noForwards?: boolean; id?: number; fromId?: Api.TypePeer; peerId: Api.TypePeer; fwdFrom?: Api.TypeMessageFwdHeader; viaBotId?: bigint; replyTo?: Api.TypeMessageReplyHeader; date?: number; message: string; media?: Api.TypeMessageMedia; replyMarkup?: Api.TypeReplyMarkup; entities?: Api.TypeMessageEntity[]; views?: number; forwards?: number; replies?: Api.TypeMessageReplies; editDate?: number; postAuthor?: string; groupedId?: bigint; reactions?: Api.TypeMessageReactions }]>;
  MessageService: TlClass<Api.MessageService, [fields: { out?: boolean; mentioned?: boolean; mediaUnread?: boolean; silent?: boolean; post?: boolean; id?: number; fromId?: Api.TypePeer; peerId: Api.TypePeer; replyTo?: Api.TypeMessageReplyHeader; date?: number; action: Api.TypeMessageAction }]>;
  MessageFwdHeader: TlClass<Api.MessageFwdHeader, [fields?: { imported?: boolean; fromId?: Api.TypePeer; fromName?: string; date?: number; channelPost?: number; postAuthor?: string; savedFromPeer?: Api.TypePeer; savedFromMsgId?: number }]>;
  MessageReplyHeader: TlClass<Api.MessageReplyHeader, [fields?: { forumTopic?: boolean; quote?: boolean; replyToMsgId?: number; replyToPeerId?: Api.TypePeer; replyFrom?: Api.TypeMessageFwdHeader; replyMedia?: Api.TypeMessageMedia; replyToTopId?: number; quoteText?: string; quoteEntities?: Api.TypeMessageEntity[] }]>;
  MessageReplyStoryHeader: TlClass<Api.MessageReplyStoryHeader, [fields?: { userId?: bigint; storyId?: number }]>;
  MessageReplies: TlClass<Api.MessageReplies, [fields?: { comments?: boolean; replies?: number; recentRepliers?: Api.TypePeer[]; channelId?: bigint; maxId?: number; readMaxId?: number }]>;
  MessageViews: TlClass<Api.MessageViews, [fields?: { views?: number; forwards?: number; replies?: Api.TypeMessageReplies }]>;
  DraftMessageEmpty: TlClass<Api.DraftMessageEmpty, [fields?: { date?: number }]>;
  DraftMessage: TlClass<Api.DraftMessage, [fields: { noWebpage?: boolean; replyTo?: Api.TypeInputReplyTo; message: string; entities?: Api.TypeMessageEntity[]; date?: number }]>;
  TextWithEntities: TlClass<Api.TextWithEntities, [fields: { text: string; entities: Api.TypeMessageEntity[] }]>;
  DataJSON: TlClass<Api.DataJSON, [fields: { data: string }]>;
  MessageEntityUnknown: TlClass<Api.MessageEntityUnknown, [fields?: { offset?: number; length?: number }]>;
  MessageEntityMention: TlClass<Api.MessageEntityMention, [fields?: { offset?: number; length?: number }]>;
  MessageEntityHashtag: TlClass<Api.MessageEntityHashtag, [fields?: { offset?: number; length?: number }]>;
  MessageEntityBotCommand: TlClass<Api.MessageEntityBotCommand, [fields?: { offset?: number; length?: number }]>;
  MessageEntityUrl: TlClass<Api.MessageEntityUrl, [fields?: { offset?: number; length?: number }]>;
  MessageEntityEmail: TlClass<Api.MessageEntityEmail, [fields?: { offset?: number; length?: number }]>;
  MessageEntityBold: TlClass<Api.MessageEntityBold, [fields?: { offset?: number; length?: number }]>;
  MessageEntityItalic: TlClass<Api.MessageEntityItalic, [fields?: { offset?: number; length?: number }]>;
  MessageEntityCode: TlClass<Api.MessageEntityCode, [fields?: { offset?: number; length?: number }]>;
  MessageEntityPre: TlClass<Api.MessageEntityPre, [fields: { offset?: number; length?: number; language: string }]>;
  MessageEntityTextUrl: TlClass<Api.MessageEntityTextUrl, [fields: { offset?: number; length?: number; url: string }]>;
  MessageEntityMentionName: TlClass<Api.MessageEntityMentionName, [fields?: { offset?: number; length?: number; userId?: bigint }]>;
  InputMessageEntityMentionName: TlClass<Api.InputMessageEntityMentionName, [fields: { offset?: number; length?: number; userId: Api.TypeInputUser }]>;
  MessageEntityPhone: TlClass<Api.MessageEntityPhone, [fields?: { offset?: number; length?: number }]>;
  MessageEntityCashtag: TlClass<Api.MessageEntityCashtag, [fields?: { offset?: number; length?: number }]>;
  MessageEntityUnderline: TlClass<Api.MessageEntityUnderline, [fields?: { offset?: number; length?: number }]>;
  MessageEntityStrike: TlClass<Api.MessageEntityStrike, [fields?: { offset?: number; length?: number }]>;
  MessageEntityBlockquote: TlClass<Api.MessageEntityBlockquote, [fields?: { offset?: number; length?: number }]>;
  MessageEntitySpoiler: TlClass<Api.MessageEntitySpoiler, [fields?: { offset?: number; length?: number }]>;
  MessageEntityCustomEmoji: TlClass<Api.MessageEntityCustomEmoji, [fields?: { offset?: number; length?: number; documentId?: bigint }]>;
  MessageActionEmpty: TlClass<Api.MessageActionEmpty, NoFields>;
  MessageActionChatCreate: TlClass<Api.MessageActionChatCreate, [fields: { title: string; users: bigint[] }]>;
  MessageActionChatEditTitle: TlClass<Api.MessageActionChatEditTitle, [fields: { title: string }]>;
  MessageActionChatEditPhoto: TlClass<Api.MessageActionChatEditPhoto, [fields: { photo: Api.TypePhoto }]>;
  MessageActionChatDeletePhoto: TlClass<Api.MessageActionChatDeletePhoto, NoFields>;
  MessageActionChatAddUser: TlClass<Api.MessageActionChatAddUser, [fields: { users: bigint[] }]>;
  MessageActionChatDeleteUser: TlClass<Api.MessageActionChatDeleteUser, [fields?: { userId?: bigint }]>;
  MessageActionChatJoinedByLink: TlClass<Api.MessageActionChatJoinedByLink, [fields?: { inviterId?: bigint }]>;
  MessageActionChatJoinedByRequest: TlClass<Api.MessageActionChatJoinedByRequest, NoFields>;
  MessageActionChannelCreate: TlClass<Api.MessageActionChannelCreate, [fields: { title: string }]>;
  MessageActionChatMigrateTo: TlClass<Api.MessageActionChatMigrateTo, [fields?: { channelId?: bigint }]>;
  MessageActionChannelMigrateFrom: TlClass<Api.MessageActionChannelMigrateFrom, [fields: { title: string; chatId?: bigint }]>;
  MessageActionPinMessage: TlClass<Api.MessageActionPinMessage, NoFields>;
  MessageActionHistoryClear: TlClass<Api.MessageActionHistoryClear, NoFields>;
  MessageActionGameScore: TlClass<Api.MessageActionGameScore, [fields?: { score?: number }]>;
  MessageActionPaymentSent: TlClass<Api.MessageActionPaymentSent, [fields: { currency: string; totalAmount?: bigint; invoiceSlug?: string }]>;
  MessageActionPhoneCall: TlClass<Api.MessageActionPhoneCall, [fields?: { video?: boolean; reason?: Api.TypePhoneCallDiscardReason; duration?: number }]>;
  MessageActionScreenshotTaken: TlClass<Api.MessageActionScreenshotTaken, NoFields>;
  MessageActionCustomAction: TlClass<Api.MessageActionCustomAction, [fields: { message: string }]>;
  MessageActionBotAllowed: TlClass<Api.MessageActionBotAllowed, [fields?: { fromRequest?: boolean; domain?: string }]>;
  MessageActionContactSignUp: TlClass<Api.MessageActionContactSignUp, NoFields>;
  MessageActionGroupCall: TlClass<Api.MessageActionGroupCall, [fields: { call: Api.TypeInputGroupCall; duration?: number }]>;
  MessageActionInviteToGroupCall: TlClass<Api.MessageActionInviteToGroupCall, [fields: { call: Api.TypeInputGroupCall; users: bigint[] }]>;
  MessageActionWebViewDataSent: TlClass<Api.MessageActionWebViewDataSent, [fields: { text: string }]>;
  MessageActionGiftPremium: TlClass<Api.MessageActionGiftPremium, [fields: { currency: string; amount?: bigint; months?: number; cryptoCurrency?: string; cryptoAmount?: bigint }]>;
  MessageActionTopicCreate: TlClass<Api.MessageActionTopicCreate, [fields: { title: string; iconColor?: number; iconEmojiId?: bigint }]>;
  MessageActionTopicEdit: TlClass<Api.MessageActionTopicEdit, [fields?: { title?: string; iconEmojiId?: bigint; closed?: boolean; hidden?: boolean }]>;
  MessageActionSuggestProfilePhoto: TlClass<Api.MessageActionSuggestProfilePhoto, [fields: { photo: Api.TypePhoto }]>;
  MessageActionGiveawayLaunch: TlClass<Api.MessageActionGiveawayLaunch, NoFields>;
  MessageActionGiftCode: TlClass<Api.MessageActionGiftCode, [fields: { viaGiveaway?: boolean; unclaimed?: boolean; boostPeer?: Api.TypePeer; months?: number; slug: string }]>;
  MessageActionGiveawayResults: TlClass<Api.MessageActionGiveawayResults, [fields?: { winnersCount?: number; unclaimedCount?: number }]>;
  MessageMediaEmpty: TlClass<Api.MessageMediaEmpty, NoFields>;
  MessageMediaPhoto: TlClass<Api.MessageMediaPhoto, [fields?: { spoiler?: boolean; photo?: Api.TypePhoto; ttlSeconds?: number }]>;
  MessageMediaDocument: TlClass<Api.MessageMediaDocument, [fields?: { noPremium?: boolean; spoiler?: boolean; document?: Api.TypeDocument; altDocument?: Api.TypeDocument; ttlSeconds?: number }]>;
  MessageMediaWebPage: TlClass<Api.MessageMediaWebPage, [fields: { webpage: Api.TypeWebPage }]>;
  MessageMediaGeo: TlClass<Api.MessageMediaGeo, [fields: { geo: Api.TypeGeoPoint }]>;
  MessageMediaGeoLive: TlClass<Api.MessageMediaGeoLive, [fields: { geo: Api.TypeGeoPoint; heading?: number; period?: number }]>;
  MessageMediaVenue: TlClass<Api.MessageMediaVenue, [fields: { geo: Api.TypeGeoPoint; title: string; address: string; provider: string; venueId: string; venueType: string }]>;
  MessageMediaContact: TlClass<Api.MessageMediaContact, [fields: { phoneNumber: string; firstName: string; lastName: string; vcard: string; userId?: bigint }]>;
  MessageMediaPoll: TlClass<Api.MessageMediaPoll, [fields: { poll: Api.TypePoll; results: Api.TypePollResults }]>;
  MessageMediaGame: TlClass<Api.MessageMediaGame, [fields: { game: Api.TypeGame }]>;
  MessageMediaInvoice: TlClass<Api.MessageMediaInvoice, [fields: { test?: boolean; title: string; description: string; photo?: Api.TypeWebDocument; receiptMsgId?: number; currency: string; totalAmount?: bigint; extendedMedia?: Api.TypeMessageExtendedMedia }]>;
  MessageMediaStory: TlClass<Api.MessageMediaStory, [fields: { viaMention?: boolean; peer: Api.TypePeer; id?: number }]>;
  MessageMediaGiveaway: TlClass<Api.MessageMediaGiveaway, [fields: { onlyNewSubscribers?: boolean; channels: bigint[]; countries?: string[]; prizeDescription?: string; quantity?: number; months?: number; untilDate?: number }]>;
  MessageMediaGiveawayResults: TlClass<Api.MessageMediaGiveawayResults, [fields: { onlyNewSubscribers?: boolean; refunded?: boolean; channelId?: bigint; additionalPeersCount?: number; launchMsgId?: number; winnersCount?: number; unclaimedCount?: number; winners: bigint[]; months?: number; prizeDescription?: string; untilDate?: number }]>;
  MessageMediaUnsupported: TlClass<Api.MessageMediaUnsupported, NoFields>;
  MessageExtendedMediaPreview: TlClass<Api.MessageExtendedMediaPreview, [fields?: { w?: number; h?: number; thumb?: Api.TypePhotoSize; videoDuration?: number }]>;
  MessageExtendedMedia: TlClass<Api.MessageExtendedMedia, [fields: { media: Api.TypeMessageMedia }]>;
  WebPageEmpty: TlClass<Api.WebPageEmpty, [fields?: { id?: bigint }]>;
  WebPagePending: TlClass<Api.WebPagePending, [fields?: { id?: bigint; date?: number }]>;
  WebPage: TlClass<Api.WebPage, [fields: { id?: bigint; url: string; displayUrl: string; type?: string; siteName?: string; title?: string; description?: string; photo?: Api.TypePhoto; duration?: number; document?: Api.TypeDocument; attributes?: Api.TypeWebPageAttribute[] }]>;
  WebPageAttributeStory: TlClass<Api.WebPageAttributeStory, [fields: { peer: Api.TypePeer; id?: number; story?: Api.TypeStoryItem }]>;
  GeoPointEmpty: TlClass<Api.GeoPointEmpty, NoFields>;
  GeoPoint: TlClass<Api.GeoPoint, [fields?: { long?: number; lat?: number; accessHash?: bigint; accuracyRadius?: number }]>;
  Game: TlClass<Api.Game, [fields: { id?: bigint; accessHash?: bigint; shortName: string; title: string; description: string; photo: Api.TypePhoto; document?: Api.TypeDocument }]>;
  Poll: TlClass<Api.Poll, [fields: { closed?: boolean; publicVoters?: boolean; multipleChoice?: boolean; quiz?: boolean; id?: bigint; question: string; answers: Api.TypePollAnswer[]; closePeriod?: number; closeDate?: number }]>;
  PollAnswer: TlClass<Api.PollAnswer, [fields: { text: string; option: Uint8Array }]>;
  PollResults: TlClass<Api.PollResults, [fields?: { min?: boolean; results?: Api.TypePollAnswerVoters[]; totalVoters?: number; recentVoters?: Api.TypePeer[]; solution?: string; solutionEntities?: Api.TypeMessageEntity[] }]>;
  PollAnswerVoters: TlClass<Api.PollAnswerVoters, [fields: { chosen?: boolean; correct?: boolean; option: Uint8Array; voters?: number }]>;
  ReplyKeyboardHide: TlClass<Api.ReplyKeyboardHide, [fields?: { selective?: boolean }]>;
  ReplyKeyboardForceReply: TlClass<Api.ReplyKeyboardForceReply, [fields?: { singleUse?: boolean; selective?: boolean; placeholder?: string }]>;
  ReplyKeyboardMarkup: TlClass<Api.ReplyKeyboardMarkup, [fields: { singleUse?: boolean; selective?: boolean; rows: Api.TypeKeyboardButtonRow[]; placeholder?: string }]>;
  ReplyInlineMarkup: TlClass<Api.ReplyInlineMarkup, [fields: { rows: Api.TypeKeyboardButtonRow[] }]>;
  KeyboardButtonRow: TlClass<Api.KeyboardButtonRow, [fields: { buttons: Api.TypeKeyboardButton[] }]>;
  KeyboardButton: TlClass<Api.KeyboardButton, [fields: { text: string }]>;
  KeyboardButtonUrl: TlClass<Api.KeyboardButtonUrl, [fields: { text: string; url: string }]>;
  KeyboardButtonCallback: TlClass<Api.KeyboardButtonCallback, [fields: { requiresPassword?: boolean; text: string; data: Uint8Array }]>;
  KeyboardButtonRequestPhone: TlClass<Api.KeyboardButtonRequestPhone, [fields: { text: string }]>;
  KeyboardButtonRequestGeoLocation: TlClass<Api.KeyboardButtonRequestGeoLocation, [fields: { text: string }]>;
  KeyboardButtonRequestPoll: TlClass<Api.KeyboardButtonRequestPoll, [fields: { quiz?: boolean; text: string }]>;
  KeyboardButtonSwitchInline: TlClass<Api.KeyboardButtonSwitchInline, [fields: { samePeer?: boolean; text: string; query: string }]>;
  KeyboardButtonGame: TlClass<Api.KeyboardButtonGame, [fields: { text: string }]>;
  KeyboardButtonBuy: TlClass<Api.KeyboardButtonBuy, [fields: { text: string }]>;
  KeyboardButtonUrlAuth: TlClass<Api.KeyboardButtonUrlAuth, [fields: { text: string; url: string; buttonId?: number }]>;
  KeyboardButtonUserProfile: TlClass<Api.KeyboardButtonUserProfile, [fields: { text: string; userId?: bigint }]>;
  KeyboardButtonWebView: TlClass<Api.KeyboardButtonWebView, [fields: { text: string; url: string }]>;
  KeyboardButtonSimpleWebView: TlClass<Api.KeyboardButtonSimpleWebView, [fields: { text: string; url: string }]>;
  MessagePeerVote: TlClass<Api.MessagePeerVote, [fields: { peer: Api.TypePeer; date?: number }]>;
  ReadParticipantDate: TlClass<Api.ReadParticipantDate, [fields?: { userId?: bigint; date?: number }]>;
  SponsoredMessage: TlClass<Api.SponsoredMessage, [fields: { recommended?: boolean; showPeerPhoto?: boolean; randomId: Uint8Array; fromId?: Api.TypePeer; chatInvite?: Api.TypeChatInvite; chatInviteHash?: string; channelPost?: number; startParam?: string; webpage?: Api.TypeSponsoredWebPage; app?: Api.TypeBotApp; message: string; entities?: Api.TypeMessageEntity[]; buttonText?: string; sponsorInfo?: string; additionalInfo?: string }]>;
  SponsoredWebPage: TlClass<Api.SponsoredWebPage, [fields: { url: string; siteName: string; photo?: Api.TypePhoto }]>;
  InputMessagesFilterEmpty: TlClass<Api.InputMessagesFilterEmpty, NoFields>;
  InputMessagesFilterPhotoVideo: TlClass<Api.InputMessagesFilterPhotoVideo, NoFields>;
  InputMessagesFilterDocument: TlClass<Api.InputMessagesFilterDocument, NoFields>;
  InputMessagesFilterUrl: TlClass<Api.InputMessagesFilterUrl, NoFields>;
  InputMessagesFilterMusic: TlClass<Api.InputMessagesFilterMusic, NoFields>;
  InputMessagesFilterRoundVoice: TlClass<Api.InputMessagesFilterRoundVoice, NoFields>;
  InputMessagesFilterChatPhotos: TlClass<Api.InputMessagesFilterChatPhotos, NoFields>;
  InputMessagesFilterPinned: TlClass<Api.InputMessagesFilterPinned, NoFields>;
  SendMessageTypingAction: TlClass<Api.SendMessageTypingAction, NoFields>;
  SendMessageCancelAction: TlClass<Api.SendMessageCancelAction, NoFields>;
  SendMessageRecordVideoAction: TlClass<Api.SendMessageRecordVideoAction, NoFields>;
  SendMessageUploadVideoAction: TlClass<Api.SendMessageUploadVideoAction, NoFields>;
  SendMessageRecordAudioAction: TlClass<Api.SendMessageRecordAudioAction, NoFields>;
  SendMessageUploadAudioAction: TlClass<Api.SendMessageUploadAudioAction, NoFields>;
  SendMessageUploadPhotoAction: TlClass<Api.SendMessageUploadPhotoAction, NoFields>;
  SendMessageUploadDocumentAction: TlClass<Api.SendMessageUploadDocumentAction, NoFields>;
  SendMessageGeoLocationAction: TlClass<Api.SendMessageGeoLocationAction, NoFields>;
  SendMessageChooseContactAction: TlClass<Api.SendMessageChooseContactAction, NoFields>;
  SendMessageGamePlayAction: TlClass<Api.SendMessageGamePlayAction, NoFields>;
  SendMessageRecordRoundAction: TlClass<Api.SendMessageRecordRoundAction, NoFields>;
  SendMessageUploadRoundAction: TlClass<Api.SendMessageUploadRoundAction, NoFields>;
  SpeakingInGroupCallAction: TlClass<Api.SpeakingInGroupCallAction, NoFields>;
  SendMessageChooseStickerAction: TlClass<Api.SendMessageChooseStickerAction, NoFields>;
  SendMessageEmojiInteraction: TlClass<Api.SendMessageEmojiInteraction, [fields: { emoticon: string; msgId?: number; interaction: Api.TypeDataJSON }]>;
  SendMessageEmojiInteractionSeen: TlClass<Api.SendMessageEmojiInteractionSeen, [fields: { emoticon: string }]>;
  InputReportReasonSpam: TlClass<Api.InputReportReasonSpam, NoFields>;
  InputReportReasonViolence: TlClass<Api.InputReportReasonViolence, NoFields>;
  InputReportReasonPornography: TlClass<Api.InputReportReasonPornography, NoFields>;
  InputReportReasonChildAbuse: TlClass<Api.InputReportReasonChildAbuse, NoFields>;
  InputReportReasonOther: TlClass<Api.InputReportReasonOther, NoFields>;
  InputReportReasonCopyright: TlClass<Api.InputReportReasonCopyright, NoFields>;
  InputReportReasonGeoIrrelevant: TlClass<Api.InputReportReasonGeoIrrelevant, NoFields>;
  InputReportReasonFake: TlClass<Api.InputReportReasonFake, NoFields>;
  InputReportReasonIllegalDrugs: TlClass<Api.InputReportReasonIllegalDrugs, NoFields>;
  InputReportReasonPersonalDetails: TlClass<Api.InputReportReasonPersonalDetails, NoFields>;
  PhotoEmpty: TlClass<Api.PhotoEmpty, [fields?: { id?: bigint }]>;
  Photo: TlClass<Api.Photo, [fields: { id?: bigint; accessHash?: bigint; fileReference: Uint8Array; sizes: Api.TypePhotoSize[]; videoSizes?: Api.TypeVideoSize[]; dcId?: number }]>;
  PhotoSizeEmpty: TlClass<Api.PhotoSizeEmpty, [fields: { type: string }]>;
  PhotoSize: TlClass<Api.PhotoSize, [fields: { type: string; w?: number; h?: number; size?: number }]>;
  PhotoCachedSize: TlClass<Api.PhotoCachedSize, [fields: { type: string; w?: number; h?: number; bytes: Uint8Array }]>;
  PhotoStrippedSize: TlClass<Api.PhotoStrippedSize, [fields: { type: string; bytes: Uint8Array }]>;
  PhotoSizeProgressive: TlClass<Api.PhotoSizeProgressive, [fields: { type: string; w?: number; h?: number; sizes: number[] }]>;
  PhotoPathSize: TlClass<Api.PhotoPathSize, [fields: { type: string; bytes: Uint8Array }]>;
  VideoSize: TlClass<Api.VideoSize, [fields: { type: string; w?: number; h?: number; size?: number; videoStartTs?: number }]>;
  VideoSizeEmojiMarkup: TlClass<Api.VideoSizeEmojiMarkup, [fields: { emojiId?: bigint; backgroundColors: number[] }]>;
  DocumentEmpty: TlClass<Api.DocumentEmpty, [fields?: { id?: bigint }]>;
  Document: TlClass<Api.Document, [fields: { id?: bigint; accessHash?: bigint; fileReference: Uint8Array; date?: number; mimeType: string; size?: bigint; thumbs?: Api.TypePhotoSize[]; videoThumbs?: Api.TypeVideoSize[]; dcId?: number; attributes: Api.TypeDocumentAttribute[] }]>;
  DocumentAttributeImageSize: TlClass<Api.DocumentAttributeImageSize, [fields?: { w?: number; h?: number }]>;
  DocumentAttributeAnimated: TlClass<Api.DocumentAttributeAnimated, NoFields>;
  DocumentAttributeSticker: TlClass<Api.DocumentAttributeSticker, [fields: { alt: string; stickerset: Api.TypeInputStickerSet }]>;
  DocumentAttributeVideo: TlClass<Api.DocumentAttributeVideo, [fields?: { roundMessage?: boolean; supportsStreaming?: boolean; noSound?: boolean; duration?: number; w?: number; h?: number }]>;
  DocumentAttributeAudio: TlClass<Api.DocumentAttributeAudio, [fields?: { voice?: boolean; duration?: number; title?: string; performer?: string; waveform?: Uint8Array }]>;
  DocumentAttributeFilename: TlClass<Api.DocumentAttributeFilename, [fields: { fileName: string }]>;
  DocumentAttributeCustomEmoji: TlClass<Api.DocumentAttributeCustomEmoji, [fields: { free?: boolean; textColor?: boolean; alt: string; stickerset: Api.TypeInputStickerSet }]>;
  WebDocument: TlClass<Api.WebDocument, [fields: { url: string; accessHash?: bigint; size?: number; mimeType: string; attributes: Api.TypeDocumentAttribute[] }]>;
  WebDocumentNoProxy: TlClass<Api.WebDocumentNoProxy, [fields: { url: string; size?: number; mimeType: string; attributes: Api.TypeDocumentAttribute[] }]>;
  StickerSet: TlClass<Api.StickerSet, [fields: { archived?: boolean; masks?: boolean; animated?: boolean; videos?: boolean; emojis?: boolean; installedDate?: number; id?: bigint; accessHash?: bigint; title: string; shortName: string; thumbs?: Api.TypePhotoSize[]; thumbDcId?: number; thumbVersion?: number; thumbDocumentId?: bigint; count?: number }]>;
  StickerPack: TlClass<Api.StickerPack, [fields: { emoticon: string; documents: bigint[] }]>;
  StickerSetCovered: TlClass<Api.StickerSetCovered, [fields: { set: Api.TypeStickerSet; cover: Api.TypeDocument }]>;
  StickerSetMultiCovered: TlClass<Api.StickerSetMultiCovered, [fields: { set: Api.TypeStickerSet; covers: Api.TypeDocument[] }]>;
  StickerSetFullCovered: TlClass<Api.StickerSetFullCovered, [fields: { set: Api.TypeStickerSet; packs: Api.TypeStickerPack[]; documents: Api.TypeDocument[] }]>;
  StickerSetNoCovered: TlClass<Api.StickerSetNoCovered, [fields: { set: Api.TypeStickerSet }]>;
  EmojiKeyword: TlClass<Api.EmojiKeyword, [fields: { keyword: string; emoticons: string[] }]>;
  EmojiKeywordDeleted: TlClass<Api.EmojiKeywordDeleted, [fields: { keyword: string; emoticons: string[] }]>;
  EmojiKeywordsDifference: TlClass<Api.EmojiKeywordsDifference, [fields: { langCode: string; fromVersion?: number; version?: number; keywords: Api.TypeEmojiKeyword[] }]>;
  ReactionEmpty: TlClass<Api.ReactionEmpty, NoFields>;
  ReactionEmoji: TlClass<Api.ReactionEmoji, [fields: { emoticon: string }]>;
  ReactionCustomEmoji: TlClass<Api.ReactionCustomEmoji, [fields?: { documentId?: bigint }]>;
  ReactionCount: TlClass<Api.ReactionCount, [fields: { chosenOrder?: number; reaction: Api.TypeReaction; count?: number }]>;
  MessageReactions: TlClass<Api.MessageReactions, [fields: { canSeeList?: boolean; results: Api.TypeReactionCount[]; recentReactions?: Api.TypeMessagePeerReaction[] }]>;
  MessagePeerReaction: TlClass<Api.MessagePeerReaction, [fields: { big?: boolean; unread?: boolean; my?: boolean; peerId: Api.TypePeer; date?: number; reaction: Api.TypeReaction }]>;
  AvailableReaction: TlClass<Api.AvailableReaction, [fields: { inactive?: boolean; premium?: boolean; reaction: string; title: string; staticIcon: Api.TypeDocument; appearAnimation: Api.TypeDocument; selectAnimation: Api.TypeDocument; activateAnimation: Api.TypeDocument; effectAnimation: Api.TypeDocument; aroundAnimation?: Api.TypeDocument; centerIcon?: Api.TypeDocument }]>;
  ChatReactionsNone: TlClass<Api.ChatReactionsNone, NoFields>;
  ChatReactionsAll: TlClass<Api.ChatReactionsAll, [fields?: { allowCustom?: boolean }]>;
  ChatReactionsSome: TlClass<Api.ChatReactionsSome, [fields: { reactions: Api.TypeReaction[] }]>;
  Dialog: TlClass<Api.Dialog, [fields: { pinned?: boolean; unreadMark?: boolean; viewForumAsMessages?: boolean; peer: Api.TypePeer; topMessage?: number; readInboxMaxId?: number; readOutboxMaxId?: number; unreadCount?: number; unreadMentionsCount?: number; unreadReactionsCount?: number; notifySettings: Api.TypePeerNotifySettings; pts?: number; draft?: Api.TypeDraftMessage; folderId?: number }]>;
  DialogFolder: TlClass<Api.DialogFolder, [fields: { pinned?: boolean; folder: Api.TypeFolder; peer: Api.TypePeer; topMessage?: number }]>;
  Folder: TlClass<Api.Folder, [fields: { id?: number; title: string }]>;
  DialogPeer: TlClass<Api.DialogPeer, [fields: { peer: Api.TypePeer }]>;
  DialogPeerFolder: TlClass<Api.DialogPeerFolder, [fields?: { folderId?: number }]>;
  FolderPeer: TlClass<Api.FolderPeer, [fields: { peer: Api.TypePeer; folderId?: number }]>;
  DialogFilter: TlClass<Api.DialogFilter, [fields: { contacts?: boolean; nonContacts?: boolean; groups?: boolean; broadcasts?: boolean; bots?: boolean; excludeMuted?: boolean; excludeRead?: boolean; excludeArchived?: boolean; id?: number; title: string; emoticon?: string; pinnedPeers: Api.TypeInputPeer[]; includePeers: Api.TypeInputPeer[]; excludePeers: Api.TypeInputPeer[] }]>;
  DialogFilterDefault: TlClass<Api.DialogFilterDefault, NoFields>;
  DialogFilterChatlist: TlClass<Api.DialogFilterChatlist, [fields: { hasMyInvites?: boolean; id?: number; title: string; emoticon?: string; pinnedPeers: Api.TypeInputPeer[]; includePeers: Api.TypeInputPeer[] }]>;
  DialogFilterSuggested: TlClass<Api.DialogFilterSuggested, [fields: { filter: Api.TypeDialogFilter; description: string }]>;
  ExportedChatlistInvite: TlClass<Api.ExportedChatlistInvite, [fields: { title: string; url: string; peers: Api.TypePeer[] }]>;
  ForumTopicDeleted: TlClass<Api.ForumTopicDeleted, [fields?: { id?: number }]>;
  ForumTopic: TlClass<Api.ForumTopic, [fields: { my?: boolean; closed?: boolean; pinned?: boolean; short?: boolean; hidden?: boolean; id?: number; date?: number; title: string; iconColor?: number; iconEmojiId?: bigint; topMessage?: number; readInboxMaxId?: number; unreadCount?: number; unreadMentionsCount?: number; unreadReactionsCount?: number; fromId: Api.TypePeer; notifySettings: Api.TypePeerNotifySettings; draft?: Api.TypeDraftMessage }]>;
  ChatInviteExported: TlClass<Api.ChatInviteExported, [fields: { revoked?: boolean; permanent?: boolean; requestNeeded?: boolean; link: string; adminId?: bigint; date?: number; startDate?: number; expireDate?: number; usageLimit?: number; usage?: number; requested?: number; title?: string }]>;
  ChatInvitePublicJoinRequests: TlClass<Api.ChatInvitePublicJoinRequests, NoFields>;
  ChatInviteAlready: TlClass<Api.ChatInviteAlready, [fields: { chat: Api.TypeChat }]>;
  ChatInvite: TlClass<Api.ChatInvite, [fields: { broadcast?: boolean; megagroup?: boolean; requestNeeded?: boolean; title: string; about?: string; photo: Api.TypePhoto; participantsCount?: number }]>;
  ChatInvitePeek: TlClass<Api.ChatInvitePeek, [fields: { chat: Api.TypeChat; expires?: number }]>;
  ChatInviteImporter: TlClass<Api.ChatInviteImporter, [fields?: { requested?: boolean; viaChatlist?: boolean; userId?: bigint; date?: number; about?: string }]>;
  StoryItemDeleted: TlClass<Api.StoryItemDeleted, [fields?: { id?: number }]>;
  StoryItemSkipped: TlClass<Api.StoryItemSkipped, [fields?: { closeFriends?: boolean; id?: number; date?: number; expireDate?: number }]>;
  StoryItem: TlClass<Api.StoryItem, [fields: { pinned?: boolean; public?: boolean; closeFriends?: boolean; contacts?: boolean; selectedContacts?: boolean; noForwards?: boolean; edited?: boolean; out?: boolean; id?: number; date?: number; fwdFrom?: Api.TypeStoryFwdHeader; expireDate?: number; caption?: string; entities?: Api.TypeMessageEntity[]; media: Api.TypeMessageMedia; mediaAreas?: Api.TypeMediaArea[]; privacy?: Api.TypePrivacyRule[]; views?: Api.TypeStoryViews; sentReaction?: Api.TypeReaction }]>;
  StoryFwdHeader: TlClass<Api.StoryFwdHeader, [fields?: { modified?: boolean; from?: Api.TypePeer; fromName?: string; storyId?: number }]>;
  StoryViews: TlClass<Api.StoryViews, [fields?: { viewsCount?: number; forwardsCount?: number; reactions?: Api.TypeReactionCount[]; reactionsCount?: number; recentViewers?: bigint[] }]>;
  StoryView: TlClass<Api.StoryView, [fields?: { blocked?: boolean; blockedMyStoriesFrom?: boolean; userId?: bigint; date?: number; reaction?: Api.TypeReaction }]>;
  StoryViewPublicForward: TlClass<Api.StoryViewPublicForward, [fields: { blocked?: boolean; blockedMyStoriesFrom?: boolean; message: Api.TypeMessage }]>;
  StoryViewPublicRepost: TlClass<Api.StoryViewPublicRepost, [fields: { blocked?: boolean; blockedMyStoriesFrom?: boolean; peerId: Api.TypePeer; story: Api.TypeStoryItem }]>;
  MediaAreaCoordinates: TlClass<Api.MediaAreaCoordinates, [fields?: { x?: number; y?: number; w?: number; h?: number; rotation?: number }]>;
  MediaAreaVenue: TlClass<Api.MediaAreaVenue, [fields: { coordinates: Api.TypeMediaAreaCoordinates; geo: Api.TypeGeoPoint; title: string; address: string; provider: string; venueId: string; venueType: string }]>;
  MediaAreaGeoPoint: TlClass<Api.MediaAreaGeoPoint, [fields: { coordinates: Api.TypeMediaAreaCoordinates; geo: Api.TypeGeoPoint }]>;
  MediaAreaSuggestedReaction: TlClass<Api.MediaAreaSuggestedReaction, [fields: { dark?: boolean; flipped?: boolean; coordinates: Api.TypeMediaAreaCoordinates; reaction: Api.TypeReaction }]>;
  MediaAreaChannelPost: TlClass<Api.MediaAreaChannelPost, [fields: { coordinates: Api.TypeMediaAreaCoordinates; channelId?: bigint; msgId?: number }]>;
  StoriesStealthMode: TlClass<Api.StoriesStealthMode, [fields?: { activeUntilDate?: number; cooldownUntilDate?: number }]>;
  PeerStories: TlClass<Api.PeerStories, [fields: { peer: Api.TypePeer; maxReadId?: number; stories: Api.TypeStoryItem[] }]>;
  ExportedStoryLink: TlClass<Api.ExportedStoryLink, [fields: { link: string }]>;
  PostAddress: TlClass<Api.PostAddress, [fields: { streetLine1: string; streetLine2: string; city: string; state: string; countryIso2: string; postCode: string }]>;
  PaymentRequestedInfo: TlClass<Api.PaymentRequestedInfo, [fields?: { name?: string; phone?: string; email?: string; shippingAddress?: Api.TypePostAddress }]>;
  LabeledPrice: TlClass<Api.LabeledPrice, [fields: { label: string; amount?: bigint }]>;
  Invoice: TlClass<Api.Invoice, [fields: { test?: boolean; nameRequested?: boolean; phoneRequested?: boolean; emailRequested?: boolean; shippingAddressRequested?: boolean; flexible?: boolean; phoneToProvider?: boolean; emailToProvider?: boolean; recurring?: boolean; currency: string; prices: Api.TypeLabeledPrice[]; maxTipAmount?: bigint; suggestedTipAmounts?: bigint[]; termsUrl?: string }]>;
  ShippingOption: TlClass<Api.ShippingOption, [fields: { id: string; title: string; prices: Api.TypeLabeledPrice[] }]>;
  PaymentSavedCredentialsCard: TlClass<Api.PaymentSavedCredentialsCard, [fields: { id: string; title: string }]>;
  PremiumSubscriptionOption: TlClass<Api.PremiumSubscriptionOption, [fields: { current?: boolean; canPurchaseUpgrade?: boolean; months?: number; currency: string; amount?: bigint; botUrl: string }]>;
  MyBoost: TlClass<Api.MyBoost, [fields?: { slot?: number; peer?: Api.TypePeer; date?: number; expires?: number; cooldownUntilDate?: number }]>;
  Boost: TlClass<Api.Boost, [fields?: { userId?: bigint; expires?: number }]>;
  BotCommand: TlClass<Api.BotCommand, [fields: { command: string; description: string }]>;
  BotInfo: TlClass<Api.BotInfo, [fields?: { userId?: bigint; description?: string; descriptionPhoto?: Api.TypePhoto; descriptionDocument?: Api.TypeDocument; commands?: Api.TypeBotCommand[]; menuButton?: Api.TypeBotMenuButton }]>;
  BotMenuButtonDefault: TlClass<Api.BotMenuButtonDefault, NoFields>;
  BotMenuButtonCommands: TlClass<Api.BotMenuButtonCommands, NoFields>;
  BotMenuButton: TlClass<Api.BotMenuButton, [fields: { text: string; url: string }]>;
  BotAppNotModified: TlClass<Api.BotAppNotModified, NoFields>;
  BotApp: TlClass<Api.BotApp, [fields: { id?: bigint; accessHash?: bigint; shortName: string; title: string; description: string; photo: Api.TypePhoto; document?: Api.TypeDocument }]>;
  BotInlineResult: TlClass<Api.BotInlineResult, [fields: { id: string; type: string; title?: string; description?: string; url?: string; thumb?: Api.TypeWebDocument }]>;
  BotInlineMediaResult: TlClass<Api.BotInlineMediaResult, [fields: { id: string; type: string; photo?: Api.TypePhoto; document?: Api.TypeDocument; title?: string; description?: string }]>;
  InlineBotSwitchPM: TlClass<Api.InlineBotSwitchPM, [fields: { text: string; startParam: string }]>;
  InlineBotWebView: TlClass<Api.InlineBotWebView, [fields: { text: string; url: string }]>;
  AttachMenuBotIcon: TlClass<Api.AttachMenuBotIcon, [fields: { name: string; icon: Api.TypeDocument }]>;
  AttachMenuBot: TlClass<Api.AttachMenuBot, [fields: { inactive?: boolean; requestWriteAccess?: boolean; showInAttachMenu?: boolean; showInSideMenu?: boolean; sideMenuDisclaimerNeeded?: boolean; botId?: bigint; shortName: string; peerTypes?: Api.TypeAttachMenuPeerType[]; icons: Api.TypeAttachMenuBotIcon[] }]>;
  AttachMenuPeerTypeSameBotPM: TlClass<Api.AttachMenuPeerTypeSameBotPM, NoFields>;
  AttachMenuPeerTypeBotPM: TlClass<Api.AttachMenuPeerTypeBotPM, NoFields>;
  AttachMenuPeerTypePM: TlClass<Api.AttachMenuPeerTypePM, NoFields>;
  AttachMenuPeerTypeChat: TlClass<Api.AttachMenuPeerTypeChat, NoFields>;
  AttachMenuPeerTypeBroadcast: TlClass<Api.AttachMenuPeerTypeBroadcast, NoFields>;
  AttachMenuBotsNotModified: TlClass<Api.AttachMenuBotsNotModified, NoFields>;
  AttachMenuBots: TlClass<Api.AttachMenuBots, [fields: { hash?: bigint; bots: Api.TypeAttachMenuBot[]; users: Api.TypeUser[] }]>;
  AttachMenuBotsBot: TlClass<Api.AttachMenuBotsBot, [fields: { bot: Api.TypeAttachMenuBot; users: Api.TypeUser[] }]>;
  WebViewResultUrl: TlClass<Api.WebViewResultUrl, [fields: { queryId?: bigint; url: string }]>;
  SimpleWebViewResultUrl: TlClass<Api.SimpleWebViewResultUrl, [fields: { url: string }]>;
  AppWebViewResultUrl: TlClass<Api.AppWebViewResultUrl, [fields: { url: string }]>;
  UrlAuthResultRequest: TlClass<Api.UrlAuthResultRequest, [fields: { requestWriteAccess?: boolean; bot: Api.TypeUser; domain: string }]>;
  UrlAuthResultAccepted: TlClass<Api.UrlAuthResultAccepted, [fields: { url: string }]>;
  UrlAuthResultDefault: TlClass<Api.UrlAuthResultDefault, NoFields>;
  GroupCallDiscarded: TlClass<Api.GroupCallDiscarded, [fields?: { id?: bigint; accessHash?: bigint; duration?: number }]>;
  GroupCall: TlClass<Api.GroupCall, [fields?: { joinMuted?: boolean; canChangeJoinMuted?: boolean; scheduleStartSubscribed?: boolean; canStartVideo?: boolean; id?: bigint; accessHash?: bigint; participantsCount?: number; title?: string; streamDcId?: number; scheduleDate?: number; version?: number }]>;
  GroupCallParticipant: TlClass<Api.GroupCallParticipant, [fields: { muted?: boolean; left?: boolean; canSelfUnmute?: boolean; justJoined?: boolean; versioned?: boolean; min?: boolean; mutedByYou?: boolean; volumeByAdmin?: boolean; self?: boolean; videoJoined?: boolean; peer: Api.TypePeer; date?: number; source?: number; volume?: number; about?: string; raiseHandRating?: bigint; video?: Api.TypeGroupCallParticipantVideo; presentation?: Api.TypeGroupCallParticipantVideo }]>;
  GroupCallParticipantVideo: TlClass<Api.GroupCallParticipantVideo, [fields: { paused?: boolean; endpoint: string; sourceGroups: Api.TypeGroupCallParticipantVideoSourceGroup[]; audioSource?: number }]>;
  GroupCallParticipantVideoSourceGroup: TlClass<Api.GroupCallParticipantVideoSourceGroup, [fields: { semantics: string; sources: number[] }]>;
  PhoneCallEmpty: TlClass<Api.PhoneCallEmpty, [fields?: { id?: bigint }]>;
  PhoneCallWaiting: TlClass<Api.PhoneCallWaiting, [fields: { video?: boolean; id?: bigint; accessHash?: bigint; date?: number; adminId?: bigint; participantId?: bigint; protocol: Api.TypePhoneCallProtocol; receiveDate?: number }]>;
  PhoneCallRequested: TlClass<Api.PhoneCallRequested, [fields: { video?: boolean; id?: bigint; accessHash?: bigint; date?: number; adminId?: bigint; participantId?: bigint; gAHash: Uint8Array; protocol: Api.TypePhoneCallProtocol }]>;
  PhoneCallAccepted: TlClass<Api.PhoneCallAccepted, [fields: { video?: boolean; id?: bigint; accessHash?: bigint; date?: number; adminId?: bigint; participantId?: bigint; gB: Uint8Array; protocol: Api.TypePhoneCallProtocol }]>;
  PhoneCall: TlClass<Api.PhoneCall, [fields: { p2pAllowed?: boolean; video?: boolean; id?: bigint; accessHash?: bigint; date?: number; adminId?: bigint; participantId?: bigint; gAOrB: Uint8Array; keyFingerprint?: bigint; protocol: Api.TypePhoneCallProtocol; connections: Api.TypePhoneConnection[]; startDate?: number }]>;
  PhoneCallDiscarded: TlClass<Api.PhoneCallDiscarded, [fields?: { needRating?: boolean; needDebug?: boolean; video?: boolean; id?: bigint; reason?: Api.TypePhoneCallDiscardReason; duration?: number }]>;
  PhoneCallDiscardReasonMissed: TlClass<Api.PhoneCallDiscardReasonMissed, NoFields>;
  PhoneCallDiscardReasonDisconnect: TlClass<Api.PhoneCallDiscardReasonDisconnect, NoFields>;
  PhoneCallDiscardReasonHangup: TlClass<Api.PhoneCallDiscardReasonHangup, NoFields>;
  PhoneCallDiscardReasonBusy: TlClass<Api.PhoneCallDiscardReasonBusy, NoFields>;
  PhoneConnection: TlClass<Api.PhoneConnection, [fields: { id?: bigint; ip: string; ipv6: string; port?: number; peerTag: Uint8Array }]>;
  PhoneConnectionWebrtc: TlClass<Api.PhoneConnectionWebrtc, [fields: { turn?: boolean; stun?: boolean; id?: bigint; ip: string; ipv6: string; port?: number; username: string; password: string }]>;
  PhoneCallProtocol: TlClass<Api.PhoneCallProtocol, [fields: { udpP2p?: boolean; udpReflector?: boolean; minLayer?: number; maxLayer?: number; libraryVersions: string[] }]>;
  ImportedContact: TlClass<Api.ImportedContact, [fields?: { userId?: bigint; clientId?: bigint }]>;
  PeerBlocked: TlClass<Api.PeerBlocked, [fields: { peerId: Api.TypePeer; date?: number }]>;
  TopPeer: TlClass<Api.TopPeer, [fields: { peer: Api.TypePeer; rating?: number }]>;
  TopPeerCategoryPeers: TlClass<Api.TopPeerCategoryPeers, [fields: { peers: Api.TypeTopPeer[] }]>;
  NotifyPeer: TlClass<Api.NotifyPeer, [fields: { peer: Api.TypePeer }]>;
  NotifyUsers: TlClass<Api.NotifyUsers, NoFields>;
  NotifyChats: TlClass<Api.NotifyChats, NoFields>;
  NotifyBroadcasts: TlClass<Api.NotifyBroadcasts, NoFields>;
  NotifyForumTopic: TlClass<Api.NotifyForumTopic, [fields: { peer: Api.TypePeer; topMsgId?: number }]>;
  InputNotifyPeer: TlClass<Api.InputNotifyPeer, [fields: { peer: Api.TypeInputPeer }]>;
  InputNotifyUsers: TlClass<Api.InputNotifyUsers, NoFields>;
  InputNotifyChats: TlClass<Api.InputNotifyChats, NoFields>;
  InputNotifyBroadcasts: TlClass<Api.InputNotifyBroadcasts, NoFields>;
  InputNotifyForumTopic: TlClass<Api.InputNotifyForumTopic, [fields: { peer: Api.TypeInputPeer; topMsgId?: number }]>;
  NotificationSoundDefault: TlClass<Api.NotificationSoundDefault, NoFields>;
  NotificationSoundNone: TlClass<Api.NotificationSoundNone, NoFields>;
  NotificationSoundRingtone: TlClass<Api.NotificationSoundRingtone, [fields?: { id?: bigint }]>;
  PeerNotifySettings: TlClass<Api.PeerNotifySettings, [fields?: { showPreviews?: boolean; silent?: boolean; muteUntil?: number; otherSound?: Api.TypeNotificationSound }]>;
  InputPeerNotifySettings: TlClass<Api.InputPeerNotifySettings, [fields?: { showPreviews?: boolean; silent?: boolean; muteUntil?: number }]>;
  PrivacyKeyStatusTimestamp: TlClass<Api.PrivacyKeyStatusTimestamp, NoFields>;
  PrivacyKeyChatInvite: TlClass<Api.PrivacyKeyChatInvite, NoFields>;
  PrivacyKeyPhoneCall: TlClass<Api.PrivacyKeyPhoneCall, NoFields>;
  PrivacyKeyPhoneP2P: TlClass<Api.PrivacyKeyPhoneP2P, NoFields>;
  PrivacyKeyForwards: TlClass<Api.PrivacyKeyForwards, NoFields>;
  PrivacyKeyProfilePhoto: TlClass<Api.PrivacyKeyProfilePhoto, NoFields>;
  PrivacyKeyPhoneNumber: TlClass<Api.PrivacyKeyPhoneNumber, NoFields>;
  PrivacyKeyAddedByPhone: TlClass<Api.PrivacyKeyAddedByPhone, NoFields>;
  PrivacyKeyVoiceMessages: TlClass<Api.PrivacyKeyVoiceMessages, NoFields>;
  PrivacyKeyAbout: TlClass<Api.PrivacyKeyAbout, NoFields>;
  InputPrivacyKeyStatusTimestamp: TlClass<Api.InputPrivacyKeyStatusTimestamp, NoFields>;
  InputPrivacyKeyChatInvite: TlClass<Api.InputPrivacyKeyChatInvite, NoFields>;
  InputPrivacyKeyPhoneCall: TlClass<Api.InputPrivacyKeyPhoneCall, NoFields>;
  InputPrivacyKeyPhoneP2P: TlClass<Api.InputPrivacyKeyPhoneP2P, NoFields>;
  InputPrivacyKeyForwards: TlClass<Api.InputPrivacyKeyForwards, NoFields>;
  InputPrivacyKeyProfilePhoto: TlClass<Api.InputPrivacyKeyProfilePhoto, NoFields>;
  InputPrivacyKeyPhoneNumber: TlClass<Api.InputPrivacyKeyPhoneNumber, NoFields>;
  InputPrivacyKeyAddedByPhone: TlClass<Api.InputPrivacyKeyAddedByPhone, NoFields>;
  InputPrivacyKeyVoiceMessages: TlClass<Api.InputPrivacyKeyVoiceMessages, NoFields>;
  InputPrivacyKeyAbout: TlClass<Api.InputPrivacyKeyAbout, NoFields>;
  PrivacyValueAllowContacts: TlClass<Api.PrivacyValueAllowContacts, NoFields>;
  PrivacyValueAllowAll: TlClass<Api.PrivacyValueAllowAll, NoFields>;
  PrivacyValueAllowUsers: TlClass<Api.PrivacyValueAllowUsers, [fields: { users: bigint[] }]>;
  PrivacyValueDisallowContacts: TlClass<Api.PrivacyValueDisallowContacts, NoFields>;
  PrivacyValueDisallowAll: TlClass<Api.PrivacyValueDisallowAll, NoFields>;
  PrivacyValueDisallowUsers: TlClass<Api.PrivacyValueDisallowUsers, [fields: { users: bigint[] }]>;
  PrivacyValueAllowChatParticipants: TlClass<Api.PrivacyValueAllowChatParticipants, [fields: { chats: bigint[] }]>;
  PrivacyValueDisallowChatParticipants: TlClass<Api.PrivacyValueDisallowChatParticipants, [fields: { chats: bigint[] }]>;
  PrivacyValueAllowCloseFriends: TlClass<Api.PrivacyValueAllowCloseFriends, NoFields>;
  InputPrivacyValueAllowContacts: TlClass<Api.InputPrivacyValueAllowContacts, NoFields>;
  InputPrivacyValueAllowAll: TlClass<Api.InputPrivacyValueAllowAll, NoFields>;
  InputPrivacyValueAllowUsers: TlClass<Api.InputPrivacyValueAllowUsers, [fields: { users: Api.TypeInputUser[] }]>;
  InputPrivacyValueDisallowContacts: TlClass<Api.InputPrivacyValueDisallowContacts, NoFields>;
  InputPrivacyValueDisallowAll: TlClass<Api.InputPrivacyValueDisallowAll, NoFields>;
  InputPrivacyValueDisallowUsers: TlClass<Api.InputPrivacyValueDisallowUsers, [fields: { users: Api.TypeInputUser[] }]>;
  InputPrivacyValueAllowChatParticipants: TlClass<Api.InputPrivacyValueAllowChatParticipants, [fields: { chats: bigint[] }]>;
  InputPrivacyValueDisallowChatParticipants: TlClass<Api.InputPrivacyValueDisallowChatParticipants, [fields: { chats: bigint[] }]>;
  InputPrivacyValueAllowCloseFriends: TlClass<Api.InputPrivacyValueAllowCloseFriends, NoFields>;
  GlobalPrivacySettings: TlClass<Api.GlobalPrivacySettings, [fields?: { archiveAndMuteNewNoncontactPeers?: boolean }]>;
  Authorization: TlClass<Api.Authorization, [fields: { current?: boolean; officialApp?: boolean; passwordPending?: boolean; encryptedRequestsDisabled?: boolean; callRequestsDisabled?: boolean; unconfirmed?: boolean; hash?: bigint; deviceModel: string; platform: string; systemVersion: string; appName: string; appVersion: string; dateCreated?: number; dateActive?: number; ip: string; country: string; region: string }]>;
  WebAuthorization: TlClass<Api.WebAuthorization, [fields: { hash?: bigint; botId?: bigint; domain: string; browser: string; platform: string; dateCreated?: number; dateActive?: number; ip: string; region: string }]>;
  WallPaper: TlClass<Api.WallPaper, [fields: { pattern?: boolean; slug: string; document: Api.TypeDocument }]>;
  WallPaperNoFile: TlClass<Api.WallPaperNoFile, [fields?: { id?: bigint }]>;
  WallPaperSettings: TlClass<Api.WallPaperSettings, NoFields>;
  CodeSettings: TlClass<Api.CodeSettings, NoFields>;
  PasswordKdfAlgoUnknown: TlClass<Api.PasswordKdfAlgoUnknown, NoFields>;
  PasswordKdfAlgoSHA256SHA256PBKDF2HMACSHA512iter100000SHA256ModPow: TlClass<Api.PasswordKdfAlgoSHA256SHA256PBKDF2HMACSHA512iter100000SHA256ModPow, [fields: { salt1: Uint8Array; salt2: Uint8Array; g?: number; p: Uint8Array }]>;
  InputCheckPasswordEmpty: TlClass<Api.InputCheckPasswordEmpty, NoFields>;
  InputCheckPasswordSRP: TlClass<Api.InputCheckPasswordSRP, [fields: { srpId?: bigint; A: Uint8Array; M1: Uint8Array }]>;
  Config: TlClass<Api.Config, [fields?: { expires?: number; maxGroupSize?: number; gifSearchUsername?: string; defaultReaction?: Api.TypeReaction; autologinToken?: string }]>;
  NearestDc: TlClass<Api.NearestDc, [fields: { country: string }]>;
  JsonNull: TlClass<Api.JsonNull, NoFields>;
  JsonBool: TlClass<Api.JsonBool, [fields?: { value?: boolean }]>;
  JsonNumber: TlClass<Api.JsonNumber, [fields?: { value?: number }]>;
  JsonString: TlClass<Api.JsonString, [fields: { value: string }]>;
  JsonArray: TlClass<Api.JsonArray, [fields: { value: Api.TypeJSONValue[] }]>;
  JsonObject: TlClass<Api.JsonObject, [fields: { value: Api.TypeJSONObjectValue[] }]>;
  JsonObjectValue: TlClass<Api.JsonObjectValue, [fields: { key: string; value: Api.TypeJSONValue }]>;
  LangPackString: TlClass<Api.LangPackString, [fields: { key: string; value: string }]>;
  LangPackStringPluralized: TlClass<Api.LangPackStringPluralized, [fields: { key: string; zeroValue?: string; oneValue?: string; twoValue?: string; fewValue?: string; manyValue?: string; otherValue: string }]>;
  LangPackStringDeleted: TlClass<Api.LangPackStringDeleted, [fields: { key: string }]>;
  LangPackDifference: TlClass<Api.LangPackDifference, [fields: { langCode: string; strings: Api.TypeLangPackString[] }]>;
  LangPackLanguage: TlClass<Api.LangPackLanguage, [fields: { official?: boolean; rtl?: boolean; beta?: boolean; name: string; nativeName: string; langCode: string; baseLangCode?: string; pluralCode: string; stringsCount?: number; translatedCount?: number; translationsUrl: string }]>;
  StatsDateRangeDays: TlClass<Api.StatsDateRangeDays, [fields?: { minDate?: number; maxDate?: number }]>;
  StatsAbsValueAndPrev: TlClass<Api.StatsAbsValueAndPrev, [fields?: { current?: number; previous?: number }]>;
  StatsPercentValue: TlClass<Api.StatsPercentValue, [fields?: { part?: number; total?: number }]>;
  StatsGraphAsync: TlClass<Api.StatsGraphAsync, [fields: { token: string }]>;
  StatsGraphError: TlClass<Api.StatsGraphError, [fields: { error: string }]>;
  StatsGraph: TlClass<Api.StatsGraph, [fields: { json: Api.TypeDataJSON; zoomToken?: string }]>;
  PostInteractionCountersMessage: TlClass<Api.PostInteractionCountersMessage, [fields?: { msgId?: number; views?: number; forwards?: number; reactions?: number }]>;
  PostInteractionCountersStory: TlClass<Api.PostInteractionCountersStory, [fields?: { storyId?: number; views?: number; forwards?: number; reactions?: number }]>;
  PublicForwardMessage: TlClass<Api.PublicForwardMessage, [fields: { message: Api.TypeMessage }]>;
  PublicForwardStory: TlClass<Api.PublicForwardStory, [fields: { peer: Api.TypePeer; story: Api.TypeStoryItem }]>;
  ChannelMessagesFilterEmpty: TlClass<Api.ChannelMessagesFilterEmpty, NoFields>;
  UpdatesTooLong: TlClass<Api.UpdatesTooLong, NoFields>;
  UpdateShortMessage: TlClass<Api.UpdateShortMessage, [fields: { out?: boolean; mentioned?: boolean; mediaUnread?: boolean; silent?: boolean; id?: number; userId?: bigint; message: string; pts?: number; ptsCount?: number; date?: number; fwdFrom?: Api.TypeMessageFwdHeader; viaBotId?: bigint; replyTo?: Api.TypeMessageReplyHeader; entities?: Api.TypeMessageEntity[] }]>;
  UpdateShortChatMessage: TlClass<Api.UpdateShortChatMessage, [fields: { out?: boolean; mentioned?: boolean; mediaUnread?: boolean; silent?: boolean; id?: number; fromId?: bigint; chatId?: bigint; message: string; pts?: number; ptsCount?: number; date?: number; fwdFrom?: Api.TypeMessageFwdHeader; viaBotId?: bigint; replyTo?: Api.TypeMessageReplyHeader; entities?: Api.TypeMessageEntity[] }]>;
  UpdateShort: TlClass<Api.UpdateShort, [fields: { update: Api.TypeUpdate; date?: number }]>;
  UpdatesCombined: TlClass<Api.UpdatesCombined, [fields: { updates: Api.TypeUpdate[]; users: Api.TypeUser[]; chats: Api.TypeChat[]; date?: number; seqStart?: number; seq?: number }]>;
  Updates: TlClass<Api.Updates, [fields: { updates: Api.TypeUpdate[]; users: Api.TypeUser[]; chats: Api.TypeChat[]; date?: number; seq?: number }]>;
  UpdateShortSentMessage: TlClass<Api.UpdateShortSentMessage, [fields?: { out?: boolean; id?: number; pts?: number; ptsCount?: number; date?: number; media?: Api.TypeMessageMedia; entities?: Api.TypeMessageEntity[] }]>;
  UpdateNewMessage: TlClass<Api.UpdateNewMessage, [fields: { message: Api.TypeMessage; pts?: number; ptsCount?: number }]>;
  UpdateNewChannelMessage: TlClass<Api.UpdateNewChannelMessage, [fields: { message: Api.TypeMessage; pts?: number; ptsCount?: number }]>;
  UpdateNewScheduledMessage: TlClass<Api.UpdateNewScheduledMessage, [fields: { message: Api.TypeMessage }]>;
  UpdateEditMessage: TlClass<Api.UpdateEditMessage, [fields: { message: Api.TypeMessage; pts?: number; ptsCount?: number }]>;
  UpdateEditChannelMessage: TlClass<Api.UpdateEditChannelMessage, [fields: { message: Api.TypeMessage; pts?: number; ptsCount?: number }]>;
  UpdateMessageID: TlClass<Api.UpdateMessageID, [fields?: { id?: number; randomId?: bigint }]>;
  UpdateMessageReactions: TlClass<Api.UpdateMessageReactions, [fields: { peer: Api.TypePeer; msgId?: number; reactions: Api.TypeMessageReactions }]>;
  UpdateMessageExtendedMedia: TlClass<Api.UpdateMessageExtendedMedia, [fields: { peer: Api.TypePeer; msgId?: number; extendedMedia: Api.TypeMessageExtendedMedia }]>;
  UpdateDeleteMessages: TlClass<Api.UpdateDeleteMessages, [fields: { messages: number[]; pts?: number; ptsCount?: number }]>;
  UpdateDeleteScheduledMessages: TlClass<Api.UpdateDeleteScheduledMessages, [fields: { peer: Api.TypePeer; messages: number[] }]>;
  UpdateDeleteChannelMessages: TlClass<Api.UpdateDeleteChannelMessages, [fields: { channelId?: bigint; messages: number[]; pts?: number; ptsCount?: number }]>;
  UpdateReadMessagesContents: TlClass<Api.UpdateReadMessagesContents, [fields: { messages: number[]; pts?: number; ptsCount?: number }]>;
  UpdateChannelReadMessagesContents: TlClass<Api.UpdateChannelReadMessagesContents, [fields: { channelId?: bigint; messages: number[] }]>;
  UpdateMessagePoll: TlClass<Api.UpdateMessagePoll, [fields: { pollId?: bigint; poll?: Api.TypePoll; results: Api.TypePollResults }]>;
  UpdateMessagePollVote: TlClass<Api.UpdateMessagePollVote, [fields: { pollId?: bigint; peer: Api.TypePeer; options: Uint8Array[] }]>;
  UpdateChannelMessageViews: TlClass<Api.UpdateChannelMessageViews, [fields?: { channelId?: bigint; id?: number; views?: number }]>;
  UpdatePinnedMessages: TlClass<Api.UpdatePinnedMessages, [fields: { pinned?: boolean; peer: Api.TypePeer; messages: number[]; pts?: number; ptsCount?: number }]>;
  UpdatePinnedChannelMessages: TlClass<Api.UpdatePinnedChannelMessages, [fields: { pinned?: boolean; channelId?: bigint; messages: number[]; pts?: number; ptsCount?: number }]>;
  UpdateDraftMessage: TlClass<Api.UpdateDraftMessage, [fields: { peer: Api.TypePeer; topMsgId?: number; draft: Api.TypeDraftMessage }]>;
  UpdateTranscribedAudio: TlClass<Api.UpdateTranscribedAudio, [fields: { pending?: boolean; transcriptionId?: bigint; text: string }]>;
  UpdateServiceNotification: TlClass<Api.UpdateServiceNotification, [fields: { popup?: boolean; inboxDate?: number; type: string; message: string; media: Api.TypeMessageMedia; entities: Api.TypeMessageEntity[] }]>;
  UpdateReadHistoryInbox: TlClass<Api.UpdateReadHistoryInbox, [fields: { peer: Api.TypePeer; maxId?: number; stillUnreadCount?: number; pts?: number; ptsCount?: number }]>;
  UpdateReadHistoryOutbox: TlClass<Api.UpdateReadHistoryOutbox, [fields: { peer: Api.TypePeer; maxId?: number; pts?: number; ptsCount?: number }]>;
  UpdateReadChannelInbox: TlClass<Api.UpdateReadChannelInbox, [fields?: { channelId?: bigint; maxId?: number; stillUnreadCount?: number; pts?: number }]>;
  UpdateReadChannelOutbox: TlClass<Api.UpdateReadChannelOutbox, [fields?: { channelId?: bigint; maxId?: number }]>;
  UpdateReadChannelDiscussionInbox: TlClass<Api.UpdateReadChannelDiscussionInbox, [fields?: { channelId?: bigint; topMsgId?: number; readMaxId?: number }]>;
  UpdateReadChannelDiscussionOutbox: TlClass<Api.UpdateReadChannelDiscussionOutbox, [fields?: { channelId?: bigint; topMsgId?: number; readMaxId?: number }]>;
  UpdateChannelTooLong: TlClass<Api.UpdateChannelTooLong, [fields?: { channelId?: bigint; pts?: number }]>;
  UpdateChannel: TlClass<Api.UpdateChannel, [fields?: { channelId?: bigint }]>;
  UpdateDialogPinned: TlClass<Api.UpdateDialogPinned, [fields: { pinned?: boolean; peer: Api.TypeDialogPeer }]>;
  UpdatePinnedDialogs: TlClass<Api.UpdatePinnedDialogs, [fields?: { folderId?: number; order?: Api.TypeDialogPeer[] }]>;
  UpdateDialogUnreadMark: TlClass<Api.UpdateDialogUnreadMark, [fields: { unread?: boolean; peer: Api.TypeDialogPeer }]>;
  UpdateFolderPeers: TlClass<Api.UpdateFolderPeers, [fields: { folderPeers: Api.TypeFolderPeer[]; pts?: number; ptsCount?: number }]>;
  UpdateDialogFilter: TlClass<Api.UpdateDialogFilter, [fields?: { id?: number; filter?: Api.TypeDialogFilter }]>;
  UpdateDialogFilterOrder: TlClass<Api.UpdateDialogFilterOrder, [fields: { order: number[] }]>;
  UpdateChatParticipants: TlClass<Api.UpdateChatParticipants, [fields: { participants: Api.TypeChatParticipants }]>;
  UpdateChatParticipantAdd: TlClass<Api.UpdateChatParticipantAdd, [fields?: { chatId?: bigint; userId?: bigint; inviterId?: bigint; date?: number }]>;
  UpdateChatParticipantDelete: TlClass<Api.UpdateChatParticipantDelete, [fields?: { chatId?: bigint; userId?: bigint }]>;
  UpdateChatDefaultBannedRights: TlClass<Api.UpdateChatDefaultBannedRights, [fields: { peer: Api.TypePeer; defaultBannedRights: Api.TypeChatBannedRights }]>;
  UpdatePendingJoinRequests: TlClass<Api.UpdatePendingJoinRequests, [fields: { peer: Api.TypePeer; requestsPending?: number; recentRequesters: bigint[] }]>;
  UpdateGroupInvitePrivacyForbidden: TlClass<Api.UpdateGroupInvitePrivacyForbidden, [fields?: { userId?: bigint }]>;
  UpdateChannelPinnedTopic: TlClass<Api.UpdateChannelPinnedTopic, [fields?: { pinned?: boolean; channelId?: bigint; topicId?: number }]>;
  UpdateChannelPinnedTopics: TlClass<Api.UpdateChannelPinnedTopics, [fields?: { channelId?: bigint; order?: number[] }]>;
  UpdateChannelViewForumAsMessages: TlClass<Api.UpdateChannelViewForumAsMessages, [fields?: { channelId?: bigint; enabled?: boolean }]>;
  UpdateUserTyping: TlClass<Api.UpdateUserTyping, [fields: { userId?: bigint; action: Api.TypeSendMessageAction }]>;
  UpdateChatUserTyping: TlClass<Api.UpdateChatUserTyping, [fields: { chatId?: bigint; fromId: Api.TypePeer; action: Api.TypeSendMessageAction }]>;
  UpdateChannelUserTyping: TlClass<Api.UpdateChannelUserTyping, [fields: { channelId?: bigint; topMsgId?: number; fromId: Api.TypePeer; action: Api.TypeSendMessageAction }]>;
  UpdateNotifySettings: TlClass<Api.UpdateNotifySettings, [fields: { peer: Api.TypeNotifyPeer; notifySettings: Api.TypePeerNotifySettings }]>;
  UpdateUser: TlClass<Api.UpdateUser, [fields?: { userId?: bigint }]>;
  UpdateUserStatus: TlClass<Api.UpdateUserStatus, [fields: { userId?: bigint; status: Api.TypeUserStatus }]>;
  UpdateUserEmojiStatus: TlClass<Api.UpdateUserEmojiStatus, [fields: { userId?: bigint; emojiStatus: Api.TypeEmojiStatus }]>;
  UpdateUserName: TlClass<Api.UpdateUserName, [fields: { userId?: bigint; firstName: string; lastName: string; usernames: Api.TypeUsername[] }]>;
  UpdateUserPhone: TlClass<Api.UpdateUserPhone, [fields: { userId?: bigint; phone: string }]>;
  UpdatePeerSettings: TlClass<Api.UpdatePeerSettings, [fields: { peer: Api.TypePeer; settings: Api.TypePeerSettings }]>;
  UpdatePeerBlocked: TlClass<Api.UpdatePeerBlocked, [fields: { blocked?: boolean; blockedMyStoriesFrom?: boolean; peerId: Api.TypePeer }]>;
  UpdatePrivacy: TlClass<Api.UpdatePrivacy, [fields: { key: Api.TypePrivacyKey; rules: Api.TypePrivacyRule[] }]>;
  UpdateNewAuthorization: TlClass<Api.UpdateNewAuthorization, [fields?: { unconfirmed?: boolean; hash?: bigint; date?: number; device?: string; location?: string }]>;
  UpdateLoginToken: TlClass<Api.UpdateLoginToken, NoFields>;
  UpdateMoveStickerSetToTop: TlClass<Api.UpdateMoveStickerSetToTop, [fields?: { masks?: boolean; emojis?: boolean; stickerset?: bigint }]>;
  UpdateStickerSetsOrder: TlClass<Api.UpdateStickerSetsOrder, [fields: { masks?: boolean; emojis?: boolean; order: bigint[] }]>;
  UpdateStickerSets: TlClass<Api.UpdateStickerSets, [fields?: { masks?: boolean; emojis?: boolean }]>;
  UpdateNewStickerSet: TlClass<Api.UpdateNewStickerSet, [fields: { stickerset: Api.messages.TypeStickerSet }]>;
  UpdateGroupCall: TlClass<Api.UpdateGroupCall, [fields: { call: Api.TypeGroupCall }]>;
  UpdateGroupCallConnection: TlClass<Api.UpdateGroupCallConnection, [fields: { presentation?: boolean; params: Api.TypeDataJSON }]>;
  UpdateGroupCallParticipants: TlClass<Api.UpdateGroupCallParticipants, [fields: { call: Api.TypeInputGroupCall; participants: Api.TypeGroupCallParticipant[] }]>;
  UpdatePhoneCall: TlClass<Api.UpdatePhoneCall, [fields: { phoneCall: Api.TypePhoneCall }]>;
  UpdatePhoneCallSignalingData: TlClass<Api.UpdatePhoneCallSignalingData, [fields: { phoneCallId?: bigint; data: Uint8Array }]>;
  UpdateStory: TlClass<Api.UpdateStory, [fields: { peer: Api.TypePeer; story: Api.TypeStoryItem }]>;
  UpdateReadStories: TlClass<Api.UpdateReadStories, [fields: { peer: Api.TypePeer; maxId?: number }]>;
  UpdateSentStoryReaction: TlClass<Api.UpdateSentStoryReaction, [fields: { peer: Api.TypePeer; storyId?: number; reaction: Api.TypeReaction }]>;
  UpdateStoriesStealthMode: TlClass<Api.UpdateStoriesStealthMode, [fields: { stealthMode: Api.TypeStoriesStealthMode }]>;
  UpdateWebViewResultSent: TlClass<Api.UpdateWebViewResultSent, [fields?: { queryId?: bigint }]>;
  UpdateBotMenuButton: TlClass<Api.UpdateBotMenuButton, [fields: { botId?: bigint; button: Api.TypeBotMenuButton }]>;
  UpdateConfig: TlClass<Api.UpdateConfig, NoFields>;
  UpdateContactsReset: TlClass<Api.UpdateContactsReset, NoFields>;
  UpdateFavedStickers: TlClass<Api.UpdateFavedStickers, NoFields>;
  UpdateRecentStickers: TlClass<Api.UpdateRecentStickers, NoFields>;
  UpdateSavedGifs: TlClass<Api.UpdateSavedGifs, NoFields>;
  UpdateRecentReactions: TlClass<Api.UpdateRecentReactions, NoFields>;
  UpdateRecentEmojiStatuses: TlClass<Api.UpdateRecentEmojiStatuses, NoFields>;
  UpdateAttachMenuBots: TlClass<Api.UpdateAttachMenuBots, NoFields>;
  InvokeAfterMsg: TlClass<Api.InvokeAfterMsg, [fields: { msgId?: bigint; query: TlObject }]>;
  InitConnection: TlClass<Api.InitConnection, [fields: { apiId?: number; deviceModel: string; systemVersion: string; appVersion: string; systemLangCode: string; langPack: string; langCode: string; query: TlObject }]>;
  InvokeWithLayer: TlClass<Api.InvokeWithLayer, [fields: { layer?: number; query: TlObject }]>;
  account: {
    EmojiStatusesNotModified: TlClass<Api.account.EmojiStatusesNotModified, NoFields>;
    EmojiStatuses: TlClass<Api.account.EmojiStatuses, [fields: { hash?: bigint; statuses: Api.TypeEmojiStatus[] }]>;
    PrivacyRules: TlClass<Api.account.PrivacyRules, [fields: { rules: Api.TypePrivacyRule[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ContentSettings: TlClass<Api.account.ContentSettings, [fields?: { sensitiveEnabled?: boolean; sensitiveCanChange?: boolean }]>;
    Authorizations: TlClass<Api.account.Authorizations, [fields: { authorizationTtlDays?: number; authorizations: Api.TypeAuthorization[] }]>;
    WebAuthorizations: TlClass<Api.account.WebAuthorizations, [fields: { authorizations: Api.TypeWebAuthorization[]; users: Api.TypeUser[] }]>;
    WallPapersNotModified: TlClass<Api.account.WallPapersNotModified, NoFields>;
    WallPapers: TlClass<Api.account.WallPapers, [fields: { hash?: bigint; wallpapers: Api.TypeWallPaper[] }]>;
    Password: TlClass<Api.account.Password, [fields: { hasPassword?: boolean; currentAlgo?: Api.TypePasswordKdfAlgo; srp_B?: Uint8Array; srpId?: bigint; hint?: string; newAlgo: Api.TypePasswordKdfAlgo }]>;
    PasswordInputSettings: TlClass<Api.account.PasswordInputSettings, [fields?: { newAlgo?: Api.TypePasswordKdfAlgo; newPasswordHash?: Uint8Array; hint?: string; email?: string }]>;
    TmpPassword: TlClass<Api.account.TmpPassword, [fields: { tmpPassword: Uint8Array; validUntil?: number }]>;
    GetPassword: TlClass<Api.account.GetPassword, NoFields>;
    UpdatePasswordSettings: TlClass<Api.account.UpdatePasswordSettings, [fields: { password: Api.TypeInputCheckPasswordSRP; newSettings: Api.account.TypePasswordInputSettings }]>;
    ConfirmPasswordEmail: TlClass<Api.account.ConfirmPasswordEmail, [fields: { code: string }]>;
    GetTmpPassword: TlClass<Api.account.GetTmpPassword, [fields: { password: Api.TypeInputCheckPasswordSRP; period?: number }]>;
    RegisterDevice: TlClass<Api.account.RegisterDevice, [fields: { tokenType?: number; token: string; appSandbox?: boolean; secret: Uint8Array; otherUids: bigint[] }]>;
    UnregisterDevice: TlClass<Api.account.UnregisterDevice, [fields: { tokenType?: number; token: string; otherUids: bigint[] }]>;
    UpdateNotifySettings: TlClass<Api.account.UpdateNotifySettings, [fields: { peer: Api.TypeInputNotifyPeer; settings: Api.TypeInputPeerNotifySettings }]>;
    GetNotifySettings: TlClass<Api.account.GetNotifySettings, [fields: { peer: Api.TypeInputNotifyPeer }]>;
    GetNotifyExceptions: TlClass<Api.account.GetNotifyExceptions, [fields?: { compareSound?: boolean }]>;
    GetContactSignUpNotification: TlClass<Api.account.GetContactSignUpNotification, NoFields>;
    SetContactSignUpNotification: TlClass<Api.account.SetContactSignUpNotification, [fields?: { silent?: boolean }]>;
    UpdateProfile: TlClass<Api.account.UpdateProfile, [fields?: { firstName?: string; lastName?: string; about?: string }]>;
    UpdateStatus: TlClass<Api.account.UpdateStatus, [fields?: { offline?: boolean }]>;
    UpdateEmojiStatus: TlClass<Api.account.UpdateEmojiStatus, [fields: { emojiStatus: Api.TypeEmojiStatus }]>;
    GetRecentEmojiStatuses: TlClass<Api.account.GetRecentEmojiStatuses, [fields?: { hash?: bigint }]>;
    CheckUsername: TlClass<Api.account.CheckUsername, [fields: { username: string }]>;
    UpdateUsername: TlClass<Api.account.UpdateUsername, [fields: { username: string }]>;
    ToggleUsername: TlClass<Api.account.ToggleUsername, [fields: { username: string; active?: boolean }]>;
    ReorderUsernames: TlClass<Api.account.ReorderUsernames, [fields: { order: string[] }]>;
    GetWallPapers: TlClass<Api.account.GetWallPapers, [fields?: { hash?: bigint }]>;
    UploadWallPaper: TlClass<Api.account.UploadWallPaper, [fields: { file: Api.TypeInputFile; mimeType: string; settings: Api.TypeWallPaperSettings }]>;
    ReportPeer: TlClass<Api.account.ReportPeer, [fields: { peer: Api.TypeInputPeer; reason: Api.TypeReportReason; message: string }]>;
    ReportProfilePhoto: TlClass<Api.account.ReportProfilePhoto, [fields: { peer: Api.TypeInputPeer; photoId: Api.TypeInputPhoto; reason: Api.TypeReportReason; message: string }]>;
    GetPrivacy: TlClass<Api.account.GetPrivacy, [fields: { key: Api.TypeInputPrivacyKey }]>;
    SetPrivacy: TlClass<Api.account.SetPrivacy, [fields: { key: Api.TypeInputPrivacyKey; rules: Api.TypeInputPrivacyRule[] }]>;
    GetContentSettings: TlClass<Api.account.GetContentSettings, NoFields>;
    SetContentSettings: TlClass<Api.account.SetContentSettings, [fields?: { sensitiveEnabled?: boolean }]>;
    GetGlobalPrivacySettings: TlClass<Api.account.GetGlobalPrivacySettings, NoFields>;
    SetGlobalPrivacySettings: TlClass<Api.account.SetGlobalPrivacySettings, [fields: { settings: Api.TypeGlobalPrivacySettings }]>;
    GetAuthorizations: TlClass<Api.account.GetAuthorizations, NoFields>;
    ResetAuthorization: TlClass<Api.account.ResetAuthorization, [fields?: { hash?: bigint }]>;
    ChangeAuthorizationSettings: TlClass<Api.account.ChangeAuthorizationSettings, [fields?: { confirmed?: boolean; hash?: bigint; encryptedRequestsDisabled?: boolean; callRequestsDisabled?: boolean }]>;
    SetAuthorizationTTL: TlClass<Api.account.SetAuthorizationTTL, [fields?: { authorizationTtlDays?: number }]>;
    GetWebAuthorizations: TlClass<Api.account.GetWebAuthorizations, NoFields>;
    ResetWebAuthorization: TlClass<Api.account.ResetWebAuthorization, [fields?: { hash?: bigint }]>;
    ResetWebAuthorizations: TlClass<Api.account.ResetWebAuthorizations, NoFields>;
  };
  auth: {
    SentCode: TlClass<Api.auth.SentCode, [fields: { type: Api.auth.TypeSentCodeType; phoneCodeHash: string }]>;
    SentCodeTypeApp: TlClass<Api.auth.SentCodeTypeApp, NoFields>;
    SentCodeTypeSms: TlClass<Api.auth.SentCodeTypeSms, NoFields>;
    SentCodeTypeCall: TlClass<Api.auth.SentCodeTypeCall, NoFields>;
    Authorization: TlClass<Api.auth.Authorization, [fields: { user: Api.TypeUser }]>;
    AuthorizationSignUpRequired: TlClass<Api.auth.AuthorizationSignUpRequired, [fields?: { termsOfService?: Api.help.TypeTermsOfService }]>;
    ExportedAuthorization: TlClass<Api.auth.ExportedAuthorization, [fields: { id?: bigint; bytes: Uint8Array }]>;
    LoginToken: TlClass<Api.auth.LoginToken, [fields: { expires?: number; token: Uint8Array }]>;
    LoginTokenMigrateTo: TlClass<Api.auth.LoginTokenMigrateTo, [fields: { dcId?: number; token: Uint8Array }]>;
    LoginTokenSuccess: TlClass<Api.auth.LoginTokenSuccess, [fields: { authorization: Api.auth.TypeAuthorization }]>;
    LoggedOut: TlClass<Api.auth.LoggedOut, NoFields>;
    SendCode: TlClass<Api.auth.SendCode, [fields: { phoneNumber: string; apiId?: number; apiHash: string; settings: Api.TypeCodeSettings }]>;
    ResendCode: TlClass<Api.auth.ResendCode, [fields: { phoneNumber: string; phoneCodeHash: string }]>;
    SignIn: TlClass<Api.auth.SignIn, [fields: { phoneNumber: string; phoneCodeHash: string; phoneCode: string }]>;
    SignUp: TlClass<Api.auth.SignUp, [fields: { phoneNumber: string; phoneCodeHash: string; firstName: string; lastName: string }]>;
    LogOut: TlClass<Api.auth.LogOut, NoFields>;
    ResetAuthorizations: TlClass<Api.auth.ResetAuthorizations, NoFields>;
    ExportAuthorization: TlClass<Api.auth.ExportAuthorization, [fields?: { dcId?: number }]>;
    ImportAuthorization: TlClass<Api.auth.ImportAuthorization, [fields: { id?: bigint; bytes: Uint8Array }]>;
    ImportBotAuthorization: TlClass<Api.auth.ImportBotAuthorization, [fields: { apiId?: number; apiHash: string; botAuthToken: string }]>;
    ImportWebTokenAuthorization: TlClass<Api.auth.ImportWebTokenAuthorization, [fields: { apiId?: number; apiHash: string; webAuthToken: string }]>;
    CheckPassword: TlClass<Api.auth.CheckPassword, [fields: { password: Api.TypeInputCheckPasswordSRP }]>;
    ExportLoginToken: TlClass<Api.auth.ExportLoginToken, [fields: { apiId?: number; apiHash: string; exceptIds: bigint[] }]>;
    ImportLoginToken: TlClass<Api.auth.ImportLoginToken, [fields: { token: Uint8Array }]>;
  };
  bots: {
    CanSendMessage: TlClass<Api.bots.CanSendMessage, [fields: { bot: Api.TypeInputUser }]>;
    AllowSendMessage: TlClass<Api.bots.AllowSendMessage, [fields: { bot: Api.TypeInputUser }]>;
    InvokeWebViewCustomMethod: TlClass<Api.bots.InvokeWebViewCustomMethod, [fields: { bot: Api.TypeInputUser; customMethod: string; params: Api.TypeDataJSON }]>;
  };
  channels: {
    ChannelParticipants: TlClass<Api.channels.ChannelParticipants, [fields: { count?: number; participants: Api.TypeChannelParticipant[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ChannelParticipantsNotModified: TlClass<Api.channels.ChannelParticipantsNotModified, NoFields>;
    SendAsPeers: TlClass<Api.channels.SendAsPeers, [fields: { peers: Api.TypeSendAsPeer[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    GetMessages: TlClass<Api.channels.GetMessages, [fields: { channel: Api.TypeInputChannel; id: Api.TypeInputMessage[] }]>;
    ReadHistory: TlClass<Api.channels.ReadHistory, [fields: { channel: Api.TypeInputChannel; maxId?: number }]>;
    ReadMessageContents: TlClass<Api.channels.ReadMessageContents, [fields: { channel: Api.TypeInputChannel; id: number[] }]>;
    DeleteHistory: TlClass<Api.channels.DeleteHistory, [fields: { channel: Api.TypeInputChannel }]>;
    DeleteMessages: TlClass<Api.channels.DeleteMessages, [fields: { channel: Api.TypeInputChannel; id: number[] }]>;
    GetParticipants: TlClass<Api.channels.GetParticipants, [fields: { channel: Api.TypeInputChannel; filter: Api.TypeChannelParticipantsFilter; offset?: number; limit?: number; hash?: bigint }]>;
    GetFullChannel: TlClass<Api.channels.GetFullChannel, [fields: { channel: Api.TypeInputChannel }]>;
    CreateChannel: TlClass<Api.channels.CreateChannel, [fields: { broadcast?: boolean; megagroup?: boolean; title: string; about: string }]>;
    DeleteChannel: TlClass<Api.channels.DeleteChannel, [fields: { channel: Api.TypeInputChannel }]>;
    JoinChannel: TlClass<Api.channels.JoinChannel, [fields: { channel: Api.TypeInputChannel }]>;
    LeaveChannel: TlClass<Api.channels.LeaveChannel, [fields: { channel: Api.TypeInputChannel }]>;
    InviteToChannel: TlClass<Api.channels.InviteToChannel, [fields: { channel: Api.TypeInputChannel; users: Api.TypeInputUser[] }]>;
    EditAdmin: TlClass<Api.channels.EditAdmin, [fields: { channel: Api.TypeInputChannel; userId: Api.TypeInputUser; adminRights: Api.TypeChatAdminRights; rank: string }]>;
    EditBanned: TlClass<Api.channels.EditBanned, [fields: { channel: Api.TypeInputChannel; participant: Api.TypeInputPeer; bannedRights: Api.TypeChatBannedRights }]>;
    EditTitle: TlClass<Api.channels.EditTitle, [fields: { channel: Api.TypeInputChannel; title: string }]>;
    EditPhoto: TlClass<Api.channels.EditPhoto, [fields: { channel: Api.TypeInputChannel; photo: Api.TypeInputChatPhoto }]>;
    CheckUsername: TlClass<Api.channels.CheckUsername, [fields: { channel: Api.TypeInputChannel; username: string }]>;
    UpdateUsername: TlClass<Api.channels.UpdateUsername, [fields: { channel: Api.TypeInputChannel; username: string }]>;
    ToggleUsername: TlClass<Api.channels.ToggleUsername, [fields: { channel: Api.TypeInputChannel; username: string; active?: boolean }]>;
    ReorderUsernames: TlClass<Api.channels.ReorderUsernames, [fields: { channel: Api.TypeInputChannel; order: string[] }]>;
    DeactivateAllUsernames: TlClass<Api.channels.DeactivateAllUsernames, [fields: { channel: Api.TypeInputChannel }]>;
    ToggleSignatures: TlClass<Api.channels.ToggleSignatures, [fields: { channel: Api.TypeInputChannel; enabled?: boolean }]>;
    TogglePreHistoryHidden: TlClass<Api.channels.TogglePreHistoryHidden, [fields: { channel: Api.TypeInputChannel; enabled?: boolean }]>;
    ToggleJoinToSend: TlClass<Api.channels.ToggleJoinToSend, [fields: { channel: Api.TypeInputChannel; enabled?: boolean }]>;
    ToggleJoinRequest: TlClass<Api.channels.ToggleJoinRequest, [fields: { channel: Api.TypeInputChannel; enabled?: boolean }]>;
    ToggleParticipantsHidden: TlClass<Api.channels.ToggleParticipantsHidden, [fields: { channel: Api.TypeInputChannel; enabled?: boolean }]>;
    ToggleForum: TlClass<Api.channels.ToggleForum, [fields: { channel: Api.TypeInputChannel; enabled?: boolean }]>;
    ToggleViewForumAsMessages: TlClass<Api.channels.ToggleViewForumAsMessages, [fields: { channel: Api.TypeInputChannel; enabled?: boolean }]>;
    GetGroupsForDiscussion: TlClass<Api.channels.GetGroupsForDiscussion, NoFields>;
    SetDiscussionGroup: TlClass<Api.channels.SetDiscussionGroup, [fields: { broadcast: Api.TypeInputChannel; group: Api.TypeInputChannel }]>;
    GetChannelRecommendations: TlClass<Api.channels.GetChannelRecommendations, [fields: { channel: Api.TypeInputChannel }]>;
    GetSendAs: TlClass<Api.channels.GetSendAs, [fields: { peer: Api.TypeInputPeer }]>;
    GetSponsoredMessages: TlClass<Api.channels.GetSponsoredMessages, [fields: { channel: Api.TypeInputChannel }]>;
    ViewSponsoredMessage: TlClass<Api.channels.ViewSponsoredMessage, [fields: { channel: Api.TypeInputChannel; randomId: Uint8Array }]>;
    ClickSponsoredMessage: TlClass<Api.channels.ClickSponsoredMessage, [fields: { channel: Api.TypeInputChannel; randomId: Uint8Array }]>;
    CreateForumTopic: TlClass<Api.channels.CreateForumTopic, [fields: { channel: Api.TypeInputChannel; title: string; iconColor?: number; iconEmojiId?: bigint; randomId?: bigint; sendAs?: Api.TypeInputPeer }]>;
    GetForumTopics: TlClass<Api.channels.GetForumTopics, [fields: { channel: Api.TypeInputChannel; q?: string; offsetDate?: number; offsetId?: number; offsetTopic?: number; limit?: number }]>;
    GetForumTopicsByID: TlClass<Api.channels.GetForumTopicsByID, [fields: { channel: Api.TypeInputChannel; topics: number[] }]>;
    EditForumTopic: TlClass<Api.channels.EditForumTopic, [fields: { channel: Api.TypeInputChannel; topicId?: number; title?: string; iconEmojiId?: bigint; closed?: boolean; hidden?: boolean }]>;
    UpdatePinnedForumTopic: TlClass<Api.channels.UpdatePinnedForumTopic, [fields: { channel: Api.TypeInputChannel; topicId?: number; pinned?: boolean }]>;
    DeleteTopicHistory: TlClass<Api.channels.DeleteTopicHistory, [fields: { channel: Api.TypeInputChannel; topMsgId?: number }]>;
  };
  chatlists: {
    ExportedChatlistInvite: TlClass<Api.chatlists.ExportedChatlistInvite, [fields: { filter: Api.TypeDialogFilter; invite: Api.TypeExportedChatlistInvite }]>;
    ExportedInvites: TlClass<Api.chatlists.ExportedInvites, [fields: { invites: Api.TypeExportedChatlistInvite[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ChatlistInvite: TlClass<Api.chatlists.ChatlistInvite, [fields: { title: string; emoticon?: string; peers: Api.TypePeer[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ChatlistInviteAlready: TlClass<Api.chatlists.ChatlistInviteAlready, [fields: { filterId?: number; missingPeers: Api.TypePeer[]; alreadyPeers: Api.TypePeer[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ExportChatlistInvite: TlClass<Api.chatlists.ExportChatlistInvite, [fields: { chatlist: Api.TypeInputChatlist; title: string; peers: Api.TypeInputPeer[] }]>;
    DeleteExportedInvite: TlClass<Api.chatlists.DeleteExportedInvite, [fields: { chatlist: Api.TypeInputChatlist; slug: string }]>;
    EditExportedInvite: TlClass<Api.chatlists.EditExportedInvite, [fields: { chatlist: Api.TypeInputChatlist; slug: string; title?: string; peers?: Api.TypeInputPeer[] }]>;
    GetExportedInvites: TlClass<Api.chatlists.GetExportedInvites, [fields: { chatlist: Api.TypeInputChatlist }]>;
    CheckChatlistInvite: TlClass<Api.chatlists.CheckChatlistInvite, [fields: { slug: string }]>;
    JoinChatlistInvite: TlClass<Api.chatlists.JoinChatlistInvite, [fields: { slug: string; peers: Api.TypeInputPeer[] }]>;
    GetLeaveChatlistSuggestions: TlClass<Api.chatlists.GetLeaveChatlistSuggestions, [fields: { chatlist: Api.TypeInputChatlist }]>;
    LeaveChatlist: TlClass<Api.chatlists.LeaveChatlist, [fields: { chatlist: Api.TypeInputChatlist; peers: Api.TypeInputPeer[] }]>;
  };
  contacts: {
    Found: TlClass<Api.contacts.Found, [fields: { myResults: Api.TypePeer[]; results: Api.TypePeer[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ResolvedPeer: TlClass<Api.contacts.ResolvedPeer, [fields: { peer: Api.TypePeer; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ContactsNotModified: TlClass<Api.contacts.ContactsNotModified, NoFields>;
    Contacts: TlClass<Api.contacts.Contacts, [fields: { users: Api.TypeUser[] }]>;
    ImportedContacts: TlClass<Api.contacts.ImportedContacts, [fields: { imported: Api.TypeImportedContact[]; users: Api.TypeUser[] }]>;
    Blocked: TlClass<Api.contacts.Blocked, [fields: { blocked: Api.TypePeerBlocked[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    BlockedSlice: TlClass<Api.contacts.BlockedSlice, [fields: { count?: number; blocked: Api.TypePeerBlocked[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    TopPeersNotModified: TlClass<Api.contacts.TopPeersNotModified, NoFields>;
    TopPeers: TlClass<Api.contacts.TopPeers, [fields: { categories: Api.TypeTopPeerCategoryPeers[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    TopPeersDisabled: TlClass<Api.contacts.TopPeersDisabled, NoFields>;
    GetContacts: TlClass<Api.contacts.GetContacts, [fields?: { hash?: bigint }]>;
    ImportContacts: TlClass<Api.contacts.ImportContacts, [fields: { contacts: Api.TypeInputContact[] }]>;
    AddContact: TlClass<Api.contacts.AddContact, [fields: { addPhonePrivacyException?: boolean; id: Api.TypeInputUser; firstName: string; lastName: string; phone: string }]>;
    DeleteContacts: TlClass<Api.contacts.DeleteContacts, [fields: { id: Api.TypeInputUser[] }]>;
    EditCloseFriends: TlClass<Api.contacts.EditCloseFriends, [fields: { id: bigint[] }]>;
    Block: TlClass<Api.contacts.Block, [fields: { myStoriesFrom?: boolean; id: Api.TypeInputPeer }]>;
    Unblock: TlClass<Api.contacts.Unblock, [fields: { myStoriesFrom?: boolean; id: Api.TypeInputPeer }]>;
    GetBlocked: TlClass<Api.contacts.GetBlocked, [fields?: { myStoriesFrom?: boolean; offset?: number; limit?: number }]>;
    Search: TlClass<Api.contacts.Search, [fields: { q: string; limit?: number }]>;
    ResolveUsername: TlClass<Api.contacts.ResolveUsername, [fields: { username: string }]>;
    ResolvePhone: TlClass<Api.contacts.ResolvePhone, [fields: { phone: string }]>;
    GetTopPeers: TlClass<Api.contacts.GetTopPeers, [fields?: { correspondents?: boolean; botsInline?: boolean; offset?: number; limit?: number; hash?: bigint }]>;
  };
  folders: {
    EditPeerFolders: TlClass<Api.folders.EditPeerFolders, [fields: { folderPeers: Api.TypeInputFolderPeer[] }]>;
  };
  help: {
    ConfigSimple: TlClass<Api.help.ConfigSimple, [fields: { date?: number; expires?: number; rules: Api.TypeAccessPointRule[] }]>;
    PremiumPromo: TlClass<Api.help.PremiumPromo, [fields: { statusText: string; statusEntities: Api.TypeMessageEntity[]; videoSections: string[]; videos: Api.TypeDocument[]; options: Api.TypePremiumSubscriptionOption[]; users: Api.TypeUser[] }]>;
    TermsOfService: TlClass<Api.help.TermsOfService, [fields: { id: Api.TypeDataJSON }]>;
    Support: TlClass<Api.help.Support, [fields: { user: Api.TypeUser }]>;
    AppConfigNotModified: TlClass<Api.help.AppConfigNotModified, NoFields>;
    AppConfig: TlClass<Api.help.AppConfig, [fields: { hash?: number; config: Api.TypeJSONValue }]>;
    CountryCode: TlClass<Api.help.CountryCode, [fields: { countryCode: string; prefixes?: string[]; patterns?: string[] }]>;
    Country: TlClass<Api.help.Country, [fields: { hidden?: boolean; iso2: string; defaultName: string; name?: string; countryCodes: Api.help.TypeCountryCode[] }]>;
    CountriesListNotModified: TlClass<Api.help.CountriesListNotModified, NoFields>;
    CountriesList: TlClass<Api.help.CountriesList, [fields: { countries: Api.help.TypeCountry[]; hash?: number }]>;
    PeerColorSet: TlClass<Api.help.PeerColorSet, [fields: { colors: number[] }]>;
    PeerColorProfileSet: TlClass<Api.help.PeerColorProfileSet, [fields: { paletteColors: number[]; bgColors: number[]; storyColors: number[] }]>;
    PeerColorOption: TlClass<Api.help.PeerColorOption, [fields?: { hidden?: boolean; colorId?: number; colors?: Api.help.TypePeerColorSet; darkColors?: Api.help.TypePeerColorSet }]>;
    PeerColorsNotModified: TlClass<Api.help.PeerColorsNotModified, NoFields>;
    PeerColors: TlClass<Api.help.PeerColors, [fields: { hash?: number; colors: Api.help.TypePeerColorOption[] }]>;
    GetConfig: TlClass<Api.help.GetConfig, NoFields>;
    GetNearestDc: TlClass<Api.help.GetNearestDc, NoFields>;
    GetSupport: TlClass<Api.help.GetSupport, NoFields>;
    AcceptTermsOfService: TlClass<Api.help.AcceptTermsOfService, [fields: { id: Api.TypeDataJSON }]>;
    GetAppConfig: TlClass<Api.help.GetAppConfig, [fields?: { hash?: number }]>;
    GetCountriesList: TlClass<Api.help.GetCountriesList, [fields: { langCode: string; hash?: number }]>;
    GetPeerColors: TlClass<Api.help.GetPeerColors, [fields?: { hash?: number }]>;
    GetPremiumPromo: TlClass<Api.help.GetPremiumPromo, NoFields>;
  };
  langpack: {
    GetLangPack: TlClass<Api.langpack.GetLangPack, [fields: { langPack: string; langCode: string }]>;
    GetStrings: TlClass<Api.langpack.GetStrings, [fields: { langPack: string; langCode: string; keys: string[] }]>;
    GetLanguages: TlClass<Api.langpack.GetLanguages, [fields: { langPack: string }]>;
  };
  messages: {
    ChatFull: TlClass<Api.messages.ChatFull, [fields: { fullChat: Api.TypeChatFull; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    Chats: TlClass<Api.messages.Chats, [fields: { chats: Api.TypeChat[] }]>;
    ChatsSlice: TlClass<Api.messages.ChatsSlice, [fields: { count?: number; chats: Api.TypeChat[] }]>;
    PeerSettings: TlClass<Api.messages.PeerSettings, [fields: { settings: Api.TypePeerSettings; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    Messages: TlClass<Api.messages.Messages, [fields: { messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    MessagesSlice: TlClass<Api.messages.MessagesSlice, [fields: { count?: number; nextRate?: number; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ChannelMessages: TlClass<Api.messages.ChannelMessages, [fields: { pts?: number; count?: number; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    MessagesNotModified: TlClass<Api.messages.MessagesNotModified, [fields?: { count?: number }]>;
    AffectedMessages: TlClass<Api.messages.AffectedMessages, [fields?: { pts?: number; ptsCount?: number }]>;
    AffectedHistory: TlClass<Api.messages.AffectedHistory, [fields?: { pts?: number; ptsCount?: number; offset?: number }]>;
    MessageViews: TlClass<Api.messages.MessageViews, [fields: { views: Api.TypeMessageViews[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    DiscussionMessage: TlClass<Api.messages.DiscussionMessage, [fields: { messages: Api.TypeMessage[]; maxId?: number; readInboxMaxId?: number; readOutboxMaxId?: number; unreadCount?: number; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    VotesList: TlClass<Api.messages.VotesList, [fields: { count?: number; votes: Api.TypeMessagePeerVote[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; nextOffset?: string }]>;
    TranslateResult: TlClass<Api.messages.TranslateResult, [fields: { result: Api.TypeTextWithEntities[] }]>;
    TranscribedAudio: TlClass<Api.messages.TranscribedAudio, [fields: { pending?: boolean; transcriptionId?: bigint; text: string }]>;
    SponsoredMessages: TlClass<Api.messages.SponsoredMessages, [fields: { messages: Api.TypeSponsoredMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    SponsoredMessagesEmpty: TlClass<Api.messages.SponsoredMessagesEmpty, NoFields>;
    StickerSet: TlClass<Api.messages.StickerSet, [fields: { set: Api.TypeStickerSet; packs: Api.TypeStickerPack[]; documents: Api.TypeDocument[] }]>;
    StickerSetNotModified: TlClass<Api.messages.StickerSetNotModified, NoFields>;
    AllStickersNotModified: TlClass<Api.messages.AllStickersNotModified, NoFields>;
    AllStickers: TlClass<Api.messages.AllStickers, [fields: { hash?: bigint; sets: Api.TypeStickerSet[] }]>;
    RecentStickersNotModified: TlClass<Api.messages.RecentStickersNotModified, NoFields>;
    RecentStickers: TlClass<Api.messages.RecentStickers, [fields: { hash?: bigint; stickers: Api.TypeDocument[] }]>;
    FavedStickersNotModified: TlClass<Api.messages.FavedStickersNotModified, NoFields>;
    FavedStickers: TlClass<Api.messages.FavedStickers, [fields: { hash?: bigint; stickers: Api.TypeDocument[] }]>;
    StickersNotModified: TlClass<Api.messages.StickersNotModified, NoFields>;
    Stickers: TlClass<Api.messages.Stickers, [fields: { hash?: bigint; stickers: Api.TypeDocument[] }]>;
    FeaturedStickersNotModified: TlClass<Api.messages.FeaturedStickersNotModified, NoFields>;
    FeaturedStickers: TlClass<Api.messages.FeaturedStickers, [fields: { premium?: boolean; hash?: bigint; sets: Api.TypeStickerSetCovered[] }]>;
    FoundStickerSetsNotModified: TlClass<Api.messages.FoundStickerSetsNotModified, NoFields>;
    FoundStickerSets: TlClass<Api.messages.FoundStickerSets, [fields: { hash?: bigint; sets: Api.TypeStickerSetCovered[] }]>;
    StickerSetInstallResultSuccess: TlClass<Api.messages.StickerSetInstallResultSuccess, NoFields>;
    SavedGifsNotModified: TlClass<Api.messages.SavedGifsNotModified, NoFields>;
    SavedGifs: TlClass<Api.messages.SavedGifs, [fields: { hash?: bigint; gifs: Api.TypeDocument[] }]>;
    MessageReactionsList: TlClass<Api.messages.MessageReactionsList, [fields: { count?: number; reactions: Api.TypeMessagePeerReaction[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; nextOffset?: string }]>;
    AvailableReactionsNotModified: TlClass<Api.messages.AvailableReactionsNotModified, NoFields>;
    AvailableReactions: TlClass<Api.messages.AvailableReactions, [fields: { hash?: number; reactions: Api.TypeAvailableReaction[] }]>;
    ReactionsNotModified: TlClass<Api.messages.ReactionsNotModified, NoFields>;
    Reactions: TlClass<Api.messages.Reactions, [fields: { hash?: bigint; reactions: Api.TypeReaction[] }]>;
    Dialogs: TlClass<Api.messages.Dialogs, [fields: { dialogs: Api.TypeDialog[]; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    DialogsSlice: TlClass<Api.messages.DialogsSlice, [fields: { count?: number; dialogs: Api.TypeDialog[]; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    DialogsNotModified: TlClass<Api.messages.DialogsNotModified, [fields?: { count?: number }]>;
    PeerDialogs: TlClass<Api.messages.PeerDialogs, [fields: { dialogs: Api.TypeDialog[]; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; state: Api.updates.TypeState }]>;
    ForumTopics: TlClass<Api.messages.ForumTopics, [fields: { orderByCreateDate?: boolean; count?: number; topics: Api.TypeForumTopic[]; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ExportedChatInvites: TlClass<Api.messages.ExportedChatInvites, [fields: { invites: Api.TypeExportedChatInvite[]; users: Api.TypeUser[] }]>;
    ExportedChatInvite: TlClass<Api.messages.ExportedChatInvite, [fields: { invite: Api.TypeExportedChatInvite; users: Api.TypeUser[] }]>;
    ExportedChatInviteReplaced: TlClass<Api.messages.ExportedChatInviteReplaced, [fields: { invite: Api.TypeExportedChatInvite; newInvite: Api.TypeExportedChatInvite; users: Api.TypeUser[] }]>;
    ChatInviteImporters: TlClass<Api.messages.ChatInviteImporters, [fields: { importers: Api.TypeChatInviteImporter[]; users: Api.TypeUser[] }]>;
    BotApp: TlClass<Api.messages.BotApp, [fields: { inactive?: boolean; requestWriteAccess?: boolean; app: Api.TypeBotApp }]>;
    BotCallbackAnswer: TlClass<Api.messages.BotCallbackAnswer, [fields?: { alert?: boolean; hasUrl?: boolean; nativeUi?: boolean; message?: string; url?: string; cacheTime?: number }]>;
    BotResults: TlClass<Api.messages.BotResults, [fields: { gallery?: boolean; queryId?: bigint; nextOffset?: string; switchPm?: Api.TypeInlineBotSwitchPM; switchWebview?: Api.TypeInlineBotWebView; results: Api.TypeBotInlineResult[]; cacheTime?: number; users: Api.TypeUser[] }]>;
    DhConfigNotModified: TlClass<Api.messages.DhConfigNotModified, [fields: { random: Uint8Array }]>;
    DhConfig: TlClass<Api.messages.DhConfig, [fields: { g?: number; p: Uint8Array; random: Uint8Array }]>;
    GetMessages: TlClass<Api.messages.GetMessages, [fields: { id: Api.TypeInputMessage[] }]>;
    GetHistory: TlClass<Api.messages.GetHistory, [fields: { peer: Api.TypeInputPeer; offsetId?: number; offsetDate?: number; addOffset?: number; limit?: number; maxId?: number; minId?: number; hash?: bigint }]>;
    GetReplies: TlClass<Api.messages.GetReplies, [fields: { peer: Api.TypeInputPeer; msgId?: number; offsetId?: number; offsetDate?: number; addOffset?: number; limit?: number; maxId?: number; minId?: number; hash?: bigint }]>;
    GetDiscussionMessage: TlClass<Api.messages.GetDiscussionMessage, [fields: { peer: Api.TypeInputPeer; msgId?: number }]>;
    GetScheduledHistory: TlClass<Api.messages.GetScheduledHistory, [fields: { peer: Api.TypeInputPeer; hash?: bigint }]>;
    Search: TlClass<Api.messages.Search, [fields: { peer: Api.TypeInputPeer; q: string; topMsgId?: number; filter: Api.TypeMessagesFilter; minDate?: number; maxDate?: number; offsetId?: number; addOffset?: number; limit?: number; maxId?: number; minId?: number; hash?: bigint }]>;
    SearchGlobal: TlClass<Api.messages.SearchGlobal, [fields: { folderId?: number; q: string; filter: Api.TypeMessagesFilter; minDate?: number; maxDate?: number; offsetRate?: number; offsetPeer: Api.TypeInputPeer; offsetId?: number; limit?: number }]>;
    GetUnreadMentions: TlClass<Api.messages.GetUnreadMentions, [fields: { peer: Api.TypeInputPeer; offsetId?: number; addOffset?: number; limit?: number; maxId?: number; minId?: number }]>;
    GetUnreadReactions: TlClass<Api.messages.GetUnreadReactions, [fields: { peer: Api.TypeInputPeer; offsetId?: number; addOffset?: number; limit?: number; maxId?: number; minId?: number }]>;
    ReadMentions: TlClass<Api.messages.ReadMentions, [fields: { peer: Api.TypeInputPeer }]>;
    ReadReactions: TlClass<Api.messages.ReadReactions, [fields: { peer: Api.TypeInputPeer }]>;
    ReadHistory: TlClass<Api.messages.ReadHistory, [fields: { peer: Api.TypeInputPeer; maxId?: number }]>;
    ReadDiscussion: TlClass<Api.messages.ReadDiscussion, [fields: { peer: Api.TypeInputPeer; msgId?: number; readMaxId?: number }]>;
    ReadMessageContents: TlClass<Api.messages.ReadMessageContents, [fields: { id: number[] }]>;
    DeleteHistory: TlClass<Api.messages.DeleteHistory, [fields: { revoke?: boolean; peer: Api.TypeInputPeer }]>;
    DeleteMessages: TlClass<Api.messages.DeleteMessages, [fields: { revoke?: boolean; id: number[] }]>;
    SendMessage: TlClass<Api.messages.SendMessage, [fields: { noWebpage?: boolean; silent?: boolean; clearDraft?: boolean; updateStickersetsOrder?: boolean; peer: Api.TypeInputPeer; replyTo?: Api.TypeInputReplyTo; message: string; randomId?: bigint; entities?: Api.TypeMessageEntity[]; scheduleDate?: number; sendAs?: Api.TypeInputPeer }]>;
    SendMedia: TlClass<Api.messages.SendMedia, [fields: { noWebpage?: boolean; silent?: boolean; clearDraft?: boolean; updateStickersetsOrder?: boolean; peer: Api.TypeInputPeer; replyTo?: Api.TypeInputReplyTo; media: Api.TypeInputMedia; message: string; randomId?: bigint; entities?: Api.TypeMessageEntity[]; scheduleDate?: number; sendAs?: Api.TypeInputPeer }]>;
    UploadMedia: TlClass<Api.messages.UploadMedia, [fields: { peer: Api.TypeInputPeer; media: Api.TypeInputMedia }]>;
    SendMultiMedia: TlClass<Api.messages.SendMultiMedia, [fields: { silent?: boolean; clearDraft?: boolean; peer: Api.TypeInputPeer; replyTo?: Api.TypeInputReplyTo; multiMedia: Api.TypeInputSingleMedia[]; scheduleDate?: number; sendAs?: Api.TypeInputPeer }]>;
    ForwardMessages: TlClass<Api.messages.ForwardMessages, [fields: { silent?: boolean; withMyScore?: boolean; dropAuthor?: boolean; dropMediaCaptions?: boolean; fromPeer: Api.TypeInputPeer; id: number[]; randomId: bigint[]; toPeer: Api.TypeInputPeer; topMsgId?: number; scheduleDate?: number; sendAs?: Api.TypeInputPeer }]>;
    EditMessage: TlClass<Api.messages.EditMessage, [fields: { noWebpage?: boolean; peer: Api.TypeInputPeer; id?: number; message?: string; media?: Api.TypeInputMedia; entities?: Api.TypeMessageEntity[]; scheduleDate?: number }]>;
    SendScheduledMessages: TlClass<Api.messages.SendScheduledMessages, [fields: { peer: Api.TypeInputPeer; id: number[] }]>;
    DeleteScheduledMessages: TlClass<Api.messages.DeleteScheduledMessages, [fields: { peer: Api.TypeInputPeer; id: number[] }]>;
    SetTyping: TlClass<Api.messages.SetTyping, [fields: { peer: Api.TypeInputPeer; topMsgId?: number; action: Api.TypeSendMessageAction }]>;
    GetMessagesViews: TlClass<Api.messages.GetMessagesViews, [fields: { peer: Api.TypeInputPeer; id: number[]; increment?: boolean }]>;
    GetMessageReadParticipants: TlClass<Api.messages.GetMessageReadParticipants, [fields: { peer: Api.TypeInputPeer; msgId?: number }]>;
    GetExtendedMedia: TlClass<Api.messages.GetExtendedMedia, [fields: { peer: Api.TypeInputPeer; id: number[] }]>;
    GetWebPagePreview: TlClass<Api.messages.GetWebPagePreview, [fields: { message: string; entities?: Api.TypeMessageEntity[] }]>;
    GetPollVotes: TlClass<Api.messages.GetPollVotes, [fields: { peer: Api.TypeInputPeer; id?: number; option?: Uint8Array; offset?: string; limit?: number }]>;
    SendVote: TlClass<Api.messages.SendVote, [fields: { peer: Api.TypeInputPeer; msgId?: number; options: Uint8Array[] }]>;
    UpdatePinnedMessage: TlClass<Api.messages.UpdatePinnedMessage, [fields: { silent?: boolean; unpin?: boolean; pmOneside?: boolean; peer: Api.TypeInputPeer; id?: number }]>;
    UnpinAllMessages: TlClass<Api.messages.UnpinAllMessages, [fields: { peer: Api.TypeInputPeer; topMsgId?: number }]>;
    TranslateText: TlClass<Api.messages.TranslateText, [fields: { peer?: Api.TypeInputPeer; id?: number[]; text?: Api.TypeTextWithEntities[]; toLang: string }]>;
    TranscribeAudio: TlClass<Api.messages.TranscribeAudio, [fields: { peer: Api.TypeInputPeer; msgId?: number }]>;
    Report: TlClass<Api.messages.Report, [fields: { peer: Api.TypeInputPeer; id: number[]; reason: Api.TypeReportReason; message: string }]>;
    ReportSpam: TlClass<Api.messages.ReportSpam, [fields: { peer: Api.TypeInputPeer }]>;
    SaveDefaultSendAs: TlClass<Api.messages.SaveDefaultSendAs, [fields: { peer: Api.TypeInputPeer; sendAs: Api.TypeInputPeer }]>;
    SaveDraft: TlClass<Api.messages.SaveDraft, [fields: { replyTo?: Api.TypeInputReplyTo; peer: Api.TypeInputPeer; message: string; entities?: Api.TypeMessageEntity[] }]>;
    GetDialogs: TlClass<Api.messages.GetDialogs, [fields: { excludePinned?: boolean; folderId?: number; offsetDate?: number; offsetId?: number; offsetPeer: Api.TypeInputPeer; limit?: number; hash?: bigint }]>;
    GetPinnedDialogs: TlClass<Api.messages.GetPinnedDialogs, [fields?: { folderId?: number }]>;
    GetPeerDialogs: TlClass<Api.messages.GetPeerDialogs, [fields: { peers: Api.TypeInputDialogPeer[] }]>;
    ToggleDialogPin: TlClass<Api.messages.ToggleDialogPin, [fields: { pinned?: boolean; peer: Api.TypeInputDialogPeer }]>;
    MarkDialogUnread: TlClass<Api.messages.MarkDialogUnread, [fields: { unread?: boolean; peer: Api.TypeInputDialogPeer }]>;
    GetPeerSettings: TlClass<Api.messages.GetPeerSettings, [fields: { peer: Api.TypeInputPeer }]>;
    HidePeerSettingsBar: TlClass<Api.messages.HidePeerSettingsBar, [fields: { peer: Api.TypeInputPeer }]>;
    TogglePeerTranslations: TlClass<Api.messages.TogglePeerTranslations, [fields: { disabled?: boolean; peer: Api.TypeInputPeer }]>;
    GetDialogFilters: TlClass<Api.messages.GetDialogFilters, NoFields>;
    GetSuggestedDialogFilters: TlClass<Api.messages.GetSuggestedDialogFilters, NoFields>;
    UpdateDialogFilter: TlClass<Api.messages.UpdateDialogFilter, [fields?: { id?: number; filter?: Api.TypeDialogFilter }]>;
    UpdateDialogFiltersOrder: TlClass<Api.messages.UpdateDialogFiltersOrder, [fields: { order: number[] }]>;
    GetCommonChats: TlClass<Api.messages.GetCommonChats, [fields: { userId: Api.TypeInputUser; maxId?: bigint; limit?: number }]>;
    GetFullChat: TlClass<Api.messages.GetFullChat, [fields?: { chatId?: bigint }]>;
    CreateChat: TlClass<Api.messages.CreateChat, [fields: { users: Api.TypeInputUser[]; title: string }]>;
    AddChatUser: TlClass<Api.messages.AddChatUser, [fields: { chatId?: bigint; userId: Api.TypeInputUser }]>;
    DeleteChatUser: TlClass<Api.messages.DeleteChatUser, [fields: { chatId?: bigint; userId: Api.TypeInputUser }]>;
    DeleteChat: TlClass<Api.messages.DeleteChat, [fields?: { chatId?: bigint }]>;
    MigrateChat: TlClass<Api.messages.MigrateChat, [fields?: { chatId?: bigint }]>;
    EditChatTitle: TlClass<Api.messages.EditChatTitle, [fields: { chatId?: bigint; title: string }]>;
    EditChatPhoto: TlClass<Api.messages.EditChatPhoto, [fields: { chatId?: bigint; photo: Api.TypeInputChatPhoto }]>;
    EditChatAbout: TlClass<Api.messages.EditChatAbout, [fields: { peer: Api.TypeInputPeer; about: string }]>;
    EditChatDefaultBannedRights: TlClass<Api.messages.EditChatDefaultBannedRights, [fields: { peer: Api.TypeInputPeer; bannedRights: Api.TypeChatBannedRights }]>;
    ToggleNoForwards: TlClass<Api.messages.ToggleNoForwards, [fields: { peer: Api.TypeInputPeer; enabled?: boolean }]>;
    SetChatAvailableReactions: TlClass<Api.messages.SetChatAvailableReactions, [fields: { peer: Api.TypeInputPeer; availableReactions: Api.TypeChatReactions }]>;
    CheckChatInvite: TlClass<Api.messages.CheckChatInvite, [fields: { hash: string }]>;
    ImportChatInvite: TlClass<Api.messages.ImportChatInvite, [fields: { hash: string }]>;
    ExportChatInvite: TlClass<Api.messages.ExportChatInvite, [fields: { requestNeeded?: boolean; peer: Api.TypeInputPeer; expireDate?: number; usageLimit?: number; title?: string }]>;
    EditExportedChatInvite: TlClass<Api.messages.EditExportedChatInvite, [fields: { revoked?: boolean; peer: Api.TypeInputPeer; link: string; expireDate?: number; usageLimit?: number; requestNeeded?: boolean; title?: string }]>;
    DeleteExportedChatInvite: TlClass<Api.messages.DeleteExportedChatInvite, [fields: { peer: Api.TypeInputPeer; link: string }]>;
    DeleteRevokedExportedChatInvites: TlClass<Api.messages.DeleteRevokedExportedChatInvites, [fields: { peer: Api.TypeInputPeer; adminId: Api.TypeInputUser }]>;
    GetExportedChatInvites: TlClass<Api.messages.GetExportedChatInvites, [fields: { revoked?: boolean; peer: Api.TypeInputPeer; adminId: Api.TypeInputUser; limit?: number }]>;
    GetChatInviteImporters: TlClass<Api.messages.GetChatInviteImporters, [fields: { requested?: boolean; peer: Api.TypeInputPeer; link?: string; offsetDate?: number; offsetUser: Api.TypeInputUser; limit?: number }]>;
    HideChatJoinRequest: TlClass<Api.messages.HideChatJoinRequest, [fields: { approved?: boolean; peer: Api.TypeInputPeer; userId: Api.TypeInputUser }]>;
    HideAllChatJoinRequests: TlClass<Api.messages.HideAllChatJoinRequests, [fields: { approved?: boolean; peer: Api.TypeInputPeer; link?: string }]>;
    GetStickerSet: TlClass<Api.messages.GetStickerSet, [fields: { stickerset: Api.TypeInputStickerSet; hash?: number }]>;
    GetAllStickers: TlClass<Api.messages.GetAllStickers, [fields?: { hash?: bigint }]>;
    GetEmojiStickers: TlClass<Api.messages.GetEmojiStickers, [fields?: { hash?: bigint }]>;
    GetRecentStickers: TlClass<Api.messages.GetRecentStickers, [fields?: { hash?: bigint }]>;
    GetFavedStickers: TlClass<Api.messages.GetFavedStickers, [fields?: { hash?: bigint }]>;
    GetStickers: TlClass<Api.messages.GetStickers, [fields: { emoticon: string; hash?: bigint }]>;
    GetFeaturedStickers: TlClass<Api.messages.GetFeaturedStickers, [fields?: { hash?: bigint }]>;
    GetFeaturedEmojiStickers: TlClass<Api.messages.GetFeaturedEmojiStickers, [fields?: { hash?: bigint }]>;
    SearchStickerSets: TlClass<Api.messages.SearchStickerSets, [fields: { q: string; hash?: bigint }]>;
    InstallStickerSet: TlClass<Api.messages.InstallStickerSet, [fields: { stickerset: Api.TypeInputStickerSet; archived?: boolean }]>;
    UninstallStickerSet: TlClass<Api.messages.UninstallStickerSet, [fields: { stickerset: Api.TypeInputStickerSet }]>;
    FaveSticker: TlClass<Api.messages.FaveSticker, [fields: { id: Api.TypeInputDocument; unfave?: boolean }]>;
    SaveRecentSticker: TlClass<Api.messages.SaveRecentSticker, [fields: { id: Api.TypeInputDocument; unsave?: boolean }]>;
    ClearRecentStickers: TlClass<Api.messages.ClearRecentStickers, NoFields>;
    GetCustomEmojiDocuments: TlClass<Api.messages.GetCustomEmojiDocuments, [fields: { documentId: bigint[] }]>;
    GetEmojiKeywordsDifference: TlClass<Api.messages.GetEmojiKeywordsDifference, [fields: { langCode: string; fromVersion?: number }]>;
    GetSavedGifs: TlClass<Api.messages.GetSavedGifs, [fields?: { hash?: bigint }]>;
    SaveGif: TlClass<Api.messages.SaveGif, [fields: { id: Api.TypeInputDocument; unsave?: boolean }]>;
    GetAvailableReactions: TlClass<Api.messages.GetAvailableReactions, [fields?: { hash?: number }]>;
    SendReaction: TlClass<Api.messages.SendReaction, [fields: { addToRecent?: boolean; peer: Api.TypeInputPeer; msgId?: number; reaction?: Api.TypeReaction[] }]>;
    GetMessagesReactions: TlClass<Api.messages.GetMessagesReactions, [fields: { peer: Api.TypeInputPeer; id: number[] }]>;
    GetMessageReactionsList: TlClass<Api.messages.GetMessageReactionsList, [fields: { peer: Api.TypeInputPeer; id?: number; reaction?: Api.TypeReaction; offset?: string; limit?: number }]>;
    SetDefaultReaction: TlClass<Api.messages.SetDefaultReaction, [fields: { reaction: Api.TypeReaction }]>;
    GetTopReactions: TlClass<Api.messages.GetTopReactions, [fields?: { limit?: number; hash?: bigint }]>;
    GetRecentReactions: TlClass<Api.messages.GetRecentReactions, [fields?: { limit?: number; hash?: bigint }]>;
    ClearRecentReactions: TlClass<Api.messages.ClearRecentReactions, NoFields>;
    GetBotCallbackAnswer: TlClass<Api.messages.GetBotCallbackAnswer, [fields: { game?: boolean; peer: Api.TypeInputPeer; msgId?: number; data?: Uint8Array }]>;
    GetInlineBotResults: TlClass<Api.messages.GetInlineBotResults, [fields: { bot: Api.TypeInputUser; peer: Api.TypeInputPeer; query: string; offset: string }]>;
    SendInlineBotResult: TlClass<Api.messages.SendInlineBotResult, [fields: { silent?: boolean; clearDraft?: boolean; peer: Api.TypeInputPeer; replyTo?: Api.TypeInputReplyTo; randomId?: bigint; queryId?: bigint; id: string; scheduleDate?: number; sendAs?: Api.TypeInputPeer }]>;
    StartBot: TlClass<Api.messages.StartBot, [fields: { bot: Api.TypeInputUser; peer: Api.TypeInputPeer; randomId?: bigint; startParam: string }]>;
    RequestWebView: TlClass<Api.messages.RequestWebView, [fields: { fromBotMenu?: boolean; silent?: boolean; peer: Api.TypeInputPeer; bot: Api.TypeInputUser; url?: string; startParam?: string; themeParams?: Api.TypeDataJSON; platform: string; replyTo?: Api.TypeInputReplyTo; sendAs?: Api.TypeInputPeer }]>;
    ProlongWebView: TlClass<Api.messages.ProlongWebView, [fields: { silent?: boolean; peer: Api.TypeInputPeer; bot: Api.TypeInputUser; queryId?: bigint; replyTo?: Api.TypeInputReplyTo; sendAs?: Api.TypeInputPeer }]>;
    RequestSimpleWebView: TlClass<Api.messages.RequestSimpleWebView, [fields: { fromSwitchWebview?: boolean; fromSideMenu?: boolean; bot: Api.TypeInputUser; url?: string; startParam?: string; themeParams?: Api.TypeDataJSON; platform: string }]>;
    RequestAppWebView: TlClass<Api.messages.RequestAppWebView, [fields: { writeAllowed?: boolean; peer: Api.TypeInputPeer; app: Api.TypeInputBotApp; startParam?: string; themeParams?: Api.TypeDataJSON; platform: string }]>;
    SendWebViewData: TlClass<Api.messages.SendWebViewData, [fields: { bot: Api.TypeInputUser; randomId?: bigint; buttonText: string; data: string }]>;
    GetBotApp: TlClass<Api.messages.GetBotApp, [fields: { app: Api.TypeInputBotApp; hash?: bigint }]>;
    GetAttachMenuBots: TlClass<Api.messages.GetAttachMenuBots, [fields?: { hash?: bigint }]>;
    GetAttachMenuBot: TlClass<Api.messages.GetAttachMenuBot, [fields: { bot: Api.TypeInputUser }]>;
    ToggleBotInAttachMenu: TlClass<Api.messages.ToggleBotInAttachMenu, [fields: { writeAllowed?: boolean; bot: Api.TypeInputUser; enabled?: boolean }]>;
    RequestUrlAuth: TlClass<Api.messages.RequestUrlAuth, [fields?: { peer?: Api.TypeInputPeer; msgId?: number; buttonId?: number; url?: string }]>;
    AcceptUrlAuth: TlClass<Api.messages.AcceptUrlAuth, [fields?: { writeAllowed?: boolean; peer?: Api.TypeInputPeer; msgId?: number; buttonId?: number; url?: string }]>;
    GetDhConfig: TlClass<Api.messages.GetDhConfig, [fields?: { version?: number; randomLength?: number }]>;
  };
  payments: {
    PaymentForm: TlClass<Api.payments.PaymentForm, [fields: { canSaveCredentials?: boolean; passwordMissing?: boolean; formId?: bigint; title: string; description: string; photo?: Api.TypeWebDocument; invoice: Api.TypeInvoice; providerId?: bigint; url: string; nativeProvider?: string; nativeParams?: Api.TypeDataJSON; savedInfo?: Api.TypePaymentRequestedInfo; savedCredentials?: Api.TypePaymentSavedCredentials[]; users: Api.TypeUser[] }]>;
    ValidatedRequestedInfo: TlClass<Api.payments.ValidatedRequestedInfo, [fields?: { id?: string; shippingOptions?: Api.TypeShippingOption[] }]>;
    PaymentResult: TlClass<Api.payments.PaymentResult, [fields: { updates: Api.TypeUpdates }]>;
    PaymentVerificationNeeded: TlClass<Api.payments.PaymentVerificationNeeded, [fields: { url: string }]>;
    PaymentReceipt: TlClass<Api.payments.PaymentReceipt, [fields: { invoice: Api.TypeInvoice; info?: Api.TypePaymentRequestedInfo; shipping?: Api.TypeShippingOption; tipAmount?: bigint; currency: string; totalAmount?: bigint; credentialsTitle: string; users: Api.TypeUser[] }]>;
    GiveawayInfo: TlClass<Api.payments.GiveawayInfo, [fields?: { participating?: boolean; preparingResults?: boolean; startDate?: number; joinedTooEarlyDate?: number; adminDisallowedChatId?: bigint; disallowedCountry?: string }]>;
    GiveawayInfoResults: TlClass<Api.payments.GiveawayInfoResults, [fields?: { winner?: boolean; refunded?: boolean; startDate?: number; giftCodeSlug?: string; finishDate?: number; winnersCount?: number; activatedCount?: number }]>;
    CheckedGiftCode: TlClass<Api.payments.CheckedGiftCode, [fields: { viaGiveaway?: boolean; fromId?: Api.TypePeer; giveawayMsgId?: number; toId?: bigint; date?: number; months?: number; usedDate?: number; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    GetPaymentForm: TlClass<Api.payments.GetPaymentForm, [fields: { invoice: Api.TypeInputInvoice }]>;
    GetPaymentReceipt: TlClass<Api.payments.GetPaymentReceipt, [fields: { peer: Api.TypeInputPeer; msgId?: number }]>;
    ValidateRequestedInfo: TlClass<Api.payments.ValidateRequestedInfo, [fields: { save?: boolean; invoice: Api.TypeInputInvoice; info: Api.TypePaymentRequestedInfo }]>;
    SendPaymentForm: TlClass<Api.payments.SendPaymentForm, [fields: { formId?: bigint; invoice: Api.TypeInputInvoice; requestedInfoId?: string; shippingOptionId?: string; credentials: Api.TypeInputPaymentCredentials; tipAmount?: bigint }]>;
    CheckGiftCode: TlClass<Api.payments.CheckGiftCode, [fields: { slug: string }]>;
    ApplyGiftCode: TlClass<Api.payments.ApplyGiftCode, [fields: { slug: string }]>;
    GetGiveawayInfo: TlClass<Api.payments.GetGiveawayInfo, [fields: { peer: Api.TypeInputPeer; msgId?: number }]>;
  };
  phone: {
    GroupCall: TlClass<Api.phone.GroupCall, [fields: { call: Api.TypeGroupCall; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    GroupParticipants: TlClass<Api.phone.GroupParticipants, [fields: { participants: Api.TypeGroupCallParticipant[]; nextOffset: string; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ExportedGroupCallInvite: TlClass<Api.phone.ExportedGroupCallInvite, [fields: { link: string }]>;
    PhoneCall: TlClass<Api.phone.PhoneCall, [fields: { phoneCall: Api.TypePhoneCall; users: Api.TypeUser[] }]>;
    RequestCall: TlClass<Api.phone.RequestCall, [fields: { video?: boolean; userId: Api.TypeInputUser; randomId?: number; gAHash: Uint8Array; protocol: Api.TypePhoneCallProtocol }]>;
    AcceptCall: TlClass<Api.phone.AcceptCall, [fields: { peer: Api.TypeInputPhoneCall; gB: Uint8Array; protocol: Api.TypePhoneCallProtocol }]>;
    ConfirmCall: TlClass<Api.phone.ConfirmCall, [fields: { peer: Api.TypeInputPhoneCall; gA: Uint8Array; keyFingerprint?: bigint; protocol: Api.TypePhoneCallProtocol }]>;
    ReceivedCall: TlClass<Api.phone.ReceivedCall, [fields: { peer: Api.TypeInputPhoneCall }]>;
    DiscardCall: TlClass<Api.phone.DiscardCall, [fields: { video?: boolean; peer: Api.TypeInputPhoneCall; duration?: number; reason: Api.TypePhoneCallDiscardReason; connectionId?: bigint }]>;
    SetCallRating: TlClass<Api.phone.SetCallRating, [fields: { peer: Api.TypeInputPhoneCall; rating?: number; comment: string }]>;
    SendSignalingData: TlClass<Api.phone.SendSignalingData, [fields: { peer: Api.TypeInputPhoneCall; data: Uint8Array }]>;
    CreateGroupCall: TlClass<Api.phone.CreateGroupCall, [fields: { peer: Api.TypeInputPeer; randomId?: number }]>;
    JoinGroupCall: TlClass<Api.phone.JoinGroupCall, [fields: { muted?: boolean; videoStopped?: boolean; call: Api.TypeInputGroupCall; joinAs: Api.TypeInputPeer; inviteHash?: string; params: Api.TypeDataJSON }]>;
    LeaveGroupCall: TlClass<Api.phone.LeaveGroupCall, [fields: { call: Api.TypeInputGroupCall; source?: number }]>;
    DiscardGroupCall: TlClass<Api.phone.DiscardGroupCall, [fields: { call: Api.TypeInputGroupCall }]>;
    GetGroupCall: TlClass<Api.phone.GetGroupCall, [fields: { call: Api.TypeInputGroupCall; limit?: number }]>;
    GetGroupParticipants: TlClass<Api.phone.GetGroupParticipants, [fields: { call: Api.TypeInputGroupCall; ids: Api.TypeInputPeer[]; sources: number[]; offset: string; limit?: number }]>;
    ExportGroupCallInvite: TlClass<Api.phone.ExportGroupCallInvite, [fields: { canSelfUnmute?: boolean; call: Api.TypeInputGroupCall }]>;
    ToggleGroupCallStartSubscription: TlClass<Api.phone.ToggleGroupCallStartSubscription, [fields: { call: Api.TypeInputGroupCall; subscribed?: boolean }]>;
    EditGroupCallTitle: TlClass<Api.phone.EditGroupCallTitle, [fields: { call: Api.TypeInputGroupCall; title: string }]>;
    EditGroupCallParticipant: TlClass<Api.phone.EditGroupCallParticipant, [fields: { call: Api.TypeInputGroupCall; participant: Api.TypeInputPeer; muted?: boolean; volume?: number; raiseHand?: boolean; videoStopped?: boolean; videoPaused?: boolean; presentationPaused?: boolean }]>;
    JoinGroupCallPresentation: TlClass<Api.phone.JoinGroupCallPresentation, [fields: { call: Api.TypeInputGroupCall; params: Api.TypeDataJSON }]>;
    LeaveGroupCallPresentation: TlClass<Api.phone.LeaveGroupCallPresentation, [fields: { call: Api.TypeInputGroupCall }]>;
  };
  photos: {
    Photos: TlClass<Api.photos.Photos, [fields: { photos: Api.TypePhoto[]; users: Api.TypeUser[] }]>;
    PhotosSlice: TlClass<Api.photos.PhotosSlice, [fields: { count?: number; photos: Api.TypePhoto[]; users: Api.TypeUser[] }]>;
    Photo: TlClass<Api.photos.Photo, [fields: { photo: Api.TypePhoto; users: Api.TypeUser[] }]>;
    GetUserPhotos: TlClass<Api.photos.GetUserPhotos, [fields: { userId: Api.TypeInputUser; offset?: number; maxId?: bigint; limit?: number }]>;
    UploadProfilePhoto: TlClass<Api.photos.UploadProfilePhoto, [fields?: { fallback?: boolean; file?: Api.TypeInputFile; video?: Api.TypeInputFile; videoStartTs?: number }]>;
    UpdateProfilePhoto: TlClass<Api.photos.UpdateProfilePhoto, [fields: { fallback?: boolean; id: Api.TypeInputPhoto }]>;
    DeletePhotos: TlClass<Api.photos.DeletePhotos, [fields: { id: Api.TypeInputPhoto[] }]>;
    UploadContactProfilePhoto: TlClass<Api.photos.UploadContactProfilePhoto, [fields: { suggest?: boolean; save?: boolean; userId: Api.TypeInputUser; file?: Api.TypeInputFile }]>;
  };
  premium: {
    MyBoosts: TlClass<Api.premium.MyBoosts, [fields: { boosts: Api.TypeMyBoost[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    BoostsStatus: TlClass<Api.premium.BoostsStatus, [fields: { myBoost?: boolean; level?: number; currentLevelBoosts?: number; boosts?: number; nextLevelBoosts?: number; audience?: Api.TypeStatsPercentValue; boostUrl: string }]>;
    BoostsList: TlClass<Api.premium.BoostsList, [fields: { count?: number; boosts: Api.TypeBoost[]; nextOffset?: string; users: Api.TypeUser[] }]>;
    GetBoostsList: TlClass<Api.premium.GetBoostsList, [fields: { peer: Api.TypeInputPeer; offset: string; limit?: number }]>;
    GetMyBoosts: TlClass<Api.premium.GetMyBoosts, NoFields>;
    ApplyBoost: TlClass<Api.premium.ApplyBoost, [fields: { slots: number[]; peer: Api.TypeInputPeer }]>;
    GetBoostsStatus: TlClass<Api.premium.GetBoostsStatus, [fields: { peer: Api.TypeInputPeer }]>;
  };
  stats: {
    BroadcastStats: TlClass<Api.stats.BroadcastStats, [fields: { period: Api.TypeStatsDateRangeDays; followers: Api.TypeStatsAbsValueAndPrev; viewsPerPost: Api.TypeStatsAbsValueAndPrev; sharesPerPost: Api.TypeStatsAbsValueAndPrev; reactionsPerPost: Api.TypeStatsAbsValueAndPrev; viewsPerStory: Api.TypeStatsAbsValueAndPrev; sharesPerStory: Api.TypeStatsAbsValueAndPrev; reactionsPerStory: Api.TypeStatsAbsValueAndPrev; enabledNotifications: Api.TypeStatsPercentValue; growthGraph: Api.TypeStatsGraph; followersGraph: Api.TypeStatsGraph; muteGraph: Api.TypeStatsGraph; topHoursGraph: Api.TypeStatsGraph; interactionsGraph: Api.TypeStatsGraph; viewsBySourceGraph: Api.TypeStatsGraph; newFollowersBySourceGraph: Api.TypeStatsGraph; languagesGraph: Api.TypeStatsGraph; reactionsByEmotionGraph: Api.TypeStatsGraph; storyInteractionsGraph: Api.TypeStatsGraph; storyReactionsByEmotionGraph: Api.TypeStatsGraph; recentPosts: Api.TypePostInteractionCounters[] }]>;
    MegagroupStats: TlClass<Api.stats.MegagroupStats, [fields: { period: Api.TypeStatsDateRangeDays; members: Api.TypeStatsAbsValueAndPrev; messages: Api.TypeStatsAbsValueAndPrev; viewers: Api.TypeStatsAbsValueAndPrev; posters: Api.TypeStatsAbsValueAndPrev; growthGraph: Api.TypeStatsGraph; membersGraph: Api.TypeStatsGraph; topHoursGraph: Api.TypeStatsGraph; languagesGraph: Api.TypeStatsGraph; messagesGraph: Api.TypeStatsGraph; actionsGraph: Api.TypeStatsGraph; users: Api.TypeUser[] }]>;
    MessageStats: TlClass<Api.stats.MessageStats, [fields: { viewsGraph: Api.TypeStatsGraph; reactionsByEmotionGraph: Api.TypeStatsGraph }]>;
    StoryStats: TlClass<Api.stats.StoryStats, [fields: { viewsGraph: Api.TypeStatsGraph; reactionsByEmotionGraph: Api.TypeStatsGraph }]>;
    PublicForwards: TlClass<Api.stats.PublicForwards, [fields: { count?: number; forwards: Api.TypePublicForward[]; nextOffset?: string; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    GetBroadcastStats: TlClass<Api.stats.GetBroadcastStats, [fields: { channel: Api.TypeInputChannel }]>;
    GetMegagroupStats: TlClass<Api.stats.GetMegagroupStats, [fields: { channel: Api.TypeInputChannel }]>;
    GetMessageStats: TlClass<Api.stats.GetMessageStats, [fields: { channel: Api.TypeInputChannel; msgId?: number }]>;
    GetStoryStats: TlClass<Api.stats.GetStoryStats, [fields: { peer: Api.TypeInputPeer; id?: number }]>;
    GetMessagePublicForwards: TlClass<Api.stats.GetMessagePublicForwards, [fields: { channel: Api.TypeInputChannel; msgId?: number; offset: string; limit?: number }]>;
    GetStoryPublicForwards: TlClass<Api.stats.GetStoryPublicForwards, [fields: { peer: Api.TypeInputPeer; id?: number; offset: string; limit?: number }]>;
    LoadAsyncGraph: TlClass<Api.stats.LoadAsyncGraph, [fields: { token: string; x?: bigint }]>;
  };
  stories: {
    AllStoriesNotModified: TlClass<Api.stories.AllStoriesNotModified, [fields: { state: string; stealthMode: Api.TypeStoriesStealthMode }]>;
    AllStories: TlClass<Api.stories.AllStories, [fields: { hasMore?: boolean; state: string; peerStories: Api.TypePeerStories[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; stealthMode: Api.TypeStoriesStealthMode }]>;
    PeerStories: TlClass<Api.stories.PeerStories, [fields: { stories: Api.TypePeerStories; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    Stories: TlClass<Api.stories.Stories, [fields: { count?: number; stories: Api.TypeStoryItem[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    StoryViewsList: TlClass<Api.stories.StoryViewsList, [fields: { count?: number; reactionsCount?: number; views: Api.TypeStoryView[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; nextOffset?: string }]>;
    GetAllStories: TlClass<Api.stories.GetAllStories, [fields?: { next?: boolean; hidden?: boolean; state?: string }]>;
    GetPeerStories: TlClass<Api.stories.GetPeerStories, [fields: { peer: Api.TypeInputPeer }]>;
    GetStoriesByID: TlClass<Api.stories.GetStoriesByID, [fields: { peer: Api.TypeInputPeer; id: number[] }]>;
    GetPinnedStories: TlClass<Api.stories.GetPinnedStories, [fields: { peer: Api.TypeInputPeer; offsetId?: number; limit?: number }]>;
    GetStoriesArchive: TlClass<Api.stories.GetStoriesArchive, [fields: { peer: Api.TypeInputPeer; offsetId?: number; limit?: number }]>;
    GetStoryViewsList: TlClass<Api.stories.GetStoryViewsList, [fields: { justContacts?: boolean; reactionsFirst?: boolean; peer: Api.TypeInputPeer; q?: string; id?: number; offset: string; limit?: number }]>;
    IncrementStoryViews: TlClass<Api.stories.IncrementStoryViews, [fields: { peer: Api.TypeInputPeer; id: number[] }]>;
    ReadStories: TlClass<Api.stories.ReadStories, [fields: { peer: Api.TypeInputPeer; maxId?: number }]>;
    DeleteStories: TlClass<Api.stories.DeleteStories, [fields: { peer: Api.TypeInputPeer; id: number[] }]>;
    TogglePinned: TlClass<Api.stories.TogglePinned, [fields: { peer: Api.TypeInputPeer; id: number[]; pinned?: boolean }]>;
    GetPeerMaxIDs: TlClass<Api.stories.GetPeerMaxIDs, [fields: { id: Api.TypeInputPeer[] }]>;
    ExportStoryLink: TlClass<Api.stories.ExportStoryLink, [fields: { peer: Api.TypeInputPeer; id?: number }]>;
    Report: TlClass<Api.stories.Report, [fields: { peer: Api.TypeInputPeer; id: number[]; reason: Api.TypeReportReason; message: string }]>;
    TogglePeerStoriesHidden: TlClass<Api.stories.TogglePeerStoriesHidden, [fields: { peer: Api.TypeInputPeer; hidden?: boolean }]>;
    EditStory: TlClass<Api.stories.EditStory, [fields: { peer: Api.TypeInputPeer; id?: number; privacyRules?: Api.TypeInputPrivacyRule[] }]>;
    SendReaction: TlClass<Api.stories.SendReaction, [fields: { addToRecent?: boolean; peer: Api.TypeInputPeer; storyId?: number; reaction: Api.TypeReaction }]>;
    ActivateStealthMode: TlClass<Api.stories.ActivateStealthMode, [fields?: { past?: boolean; future?: boolean }]>;
  };
  updates: {
    State: TlClass<Api.updates.State, [fields?: { pts?: number; qts?: number; date?: number; seq?: number }]>;
    DifferenceEmpty: TlClass<Api.updates.DifferenceEmpty, [fields?: { date?: number; seq?: number }]>;
    Difference: TlClass<Api.updates.Difference, [fields: { newMessages: Api.TypeMessage[]; otherUpdates: Api.TypeUpdate[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; state: Api.updates.TypeState }]>;
    DifferenceSlice: TlClass<Api.updates.DifferenceSlice, [fields: { newMessages: Api.TypeMessage[]; otherUpdates: Api.TypeUpdate[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; intermediateState: Api.updates.TypeState }]>;
    DifferenceTooLong: TlClass<Api.updates.DifferenceTooLong, [fields?: { pts?: number }]>;
    ChannelDifferenceEmpty: TlClass<Api.updates.ChannelDifferenceEmpty, [fields?: { final?: boolean; pts?: number; timeout?: number }]>;
    ChannelDifferenceTooLong: TlClass<Api.updates.ChannelDifferenceTooLong, [fields: { final?: boolean; timeout?: number; dialog: Api.TypeDialog; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    ChannelDifference: TlClass<Api.updates.ChannelDifference, [fields: { final?: boolean; pts?: number; timeout?: number; newMessages: Api.TypeMessage[]; otherUpdates: Api.TypeUpdate[]; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    GetState: TlClass<Api.updates.GetState, NoFields>;
    GetDifference: TlClass<Api.updates.GetDifference, [fields?: { pts?: number; date?: number; qts?: number }]>;
    GetChannelDifference: TlClass<Api.updates.GetChannelDifference, [fields: { force?: boolean; channel: Api.TypeInputChannel; filter: Api.TypeChannelMessagesFilter; pts?: number; limit?: number }]>;
  };
  upload: {
    File: TlClass<Api.upload.File, [fields: { bytes: Uint8Array }]>;
    WebFile: TlClass<Api.upload.WebFile, [fields: { size?: number; mimeType: string; bytes: Uint8Array }]>;
    SaveFilePart: TlClass<Api.upload.SaveFilePart, [fields: { fileId?: bigint; filePart?: number; bytes: Uint8Array }]>;
    SaveBigFilePart: TlClass<Api.upload.SaveBigFilePart, [fields: { fileId?: bigint; filePart?: number; fileTotalParts?: number; bytes: Uint8Array }]>;
    GetFile: TlClass<Api.upload.GetFile, [fields: { precise?: boolean; location: Api.TypeInputFileLocation; offset?: bigint; limit?: number }]>;
    GetWebFile: TlClass<Api.upload.GetWebFile, [fields: { location: Api.TypeInputWebFileLocation; offset?: number; limit?: number }]>;
  };
  users: {
    UserFull: TlClass<Api.users.UserFull, [fields: { fullUser: Api.TypeUserFull; chats: Api.TypeChat[]; users: Api.TypeUser[] }]>;
    GetUsers: TlClass<Api.users.GetUsers, [fields: { id: Api.TypeInputUser[] }]>;
    GetFullUser: TlClass<Api.users.GetFullUser, [fields: { id: Api.TypeInputUser }]>;
  };
};

export const Api = apiClasses as unknown as ApiClasses;

export namespace Api {
  export interface ResPQ extends TlObject<'ResPQ'> { nonce: bigint; serverNonce: bigint; pq: Uint8Array<ArrayBuffer>; serverPublicKeyFingerprints: bigint[]; }
  export interface PQInnerData extends TlObject<'PQInnerData'> { pq: Uint8Array<ArrayBuffer>; p: Uint8Array<ArrayBuffer>; q: Uint8Array<ArrayBuffer>; nonce: bigint; serverNonce: bigint; newNonce: bigint; }
  export interface PQInnerDataDc extends TlObject<'PQInnerDataDc'> { pq: Uint8Array<ArrayBuffer>; p: Uint8Array<ArrayBuffer>; q: Uint8Array<ArrayBuffer>; nonce: bigint; serverNonce: bigint; newNonce: bigint; dc: number; }
  export interface PQInnerDataTemp extends TlObject<'PQInnerDataTemp'> { pq: Uint8Array<ArrayBuffer>; p: Uint8Array<ArrayBuffer>; q: Uint8Array<ArrayBuffer>; nonce: bigint; serverNonce: bigint; newNonce: bigint; expiresIn: number; }
  export interface PQInnerDataTempDc extends TlObject<'PQInnerDataTempDc'> { pq: Uint8Array<ArrayBuffer>; p: Uint8Array<ArrayBuffer>; q: Uint8Array<ArrayBuffer>; nonce: bigint; serverNonce: bigint; newNonce: bigint; dc: number; expiresIn: number; }
  export interface ServerDHParamsFail extends TlObject<'ServerDHParamsFail'> { nonce: bigint; serverNonce: bigint; newNonceHash: bigint; }
  export interface ServerDHParamsOk extends TlObject<'ServerDHParamsOk'> { nonce: bigint; serverNonce: bigint; encryptedAnswer: Uint8Array<ArrayBuffer>; }
  export interface ServerDHInnerData extends TlObject<'ServerDHInnerData'> { nonce: bigint; serverNonce: bigint; g: number; dhPrime: Uint8Array<ArrayBuffer>; gA: Uint8Array<ArrayBuffer>; serverTime: number; }
  export interface ClientDHInnerData extends TlObject<'ClientDHInnerData'> { nonce: bigint; serverNonce: bigint; retryId: bigint; gB: Uint8Array<ArrayBuffer>; }
  export interface DhGenOk extends TlObject<'DhGenOk'> { nonce: bigint; serverNonce: bigint; newNonceHash1: bigint; }
  export interface DhGenRetry extends TlObject<'DhGenRetry'> { nonce: bigint; serverNonce: bigint; newNonceHash2: bigint; }
  export interface DhGenFail extends TlObject<'DhGenFail'> { nonce: bigint; serverNonce: bigint; newNonceHash3: bigint; }
  export interface DestroyAuthKeyOk extends TlObject<'DestroyAuthKeyOk'> {}
  export interface DestroyAuthKeyNone extends TlObject<'DestroyAuthKeyNone'> {}
  export interface DestroyAuthKeyFail extends TlObject<'DestroyAuthKeyFail'> {}
  export interface ReqPq extends TlRequest<Api.TypeResPQ, 'ReqPq'> { nonce: bigint; }
  export interface ReqPqMulti extends TlRequest<Api.TypeResPQ, 'ReqPqMulti'> { nonce: bigint; }
  export interface ReqPqMultiNew extends TlRequest<Api.TypeResPQ, 'ReqPqMultiNew'> { nonce: bigint; }
  export interface ReqDHParams extends TlRequest<Api.TypeServerDHParams, 'ReqDHParams'> { nonce: bigint; serverNonce: bigint; p: Uint8Array<ArrayBuffer>; q: Uint8Array<ArrayBuffer>; publicKeyFingerprint: bigint; encryptedData: Uint8Array<ArrayBuffer>; }
  export interface SetClientDHParams extends TlRequest<Api.TypeSetClientDHParamsAnswer, 'SetClientDHParams'> { nonce: bigint; serverNonce: bigint; encryptedData: Uint8Array<ArrayBuffer>; }
  export interface DestroyAuthKey extends TlRequest<Api.TypeDestroyAuthKeyRes, 'DestroyAuthKey'> {}
  export interface MsgsAck extends TlObject<'MsgsAck'> { msgIds: bigint[]; }
  export interface BadMsgNotification extends TlObject<'BadMsgNotification'> { badMsgId: bigint; badMsgSeqno: number; errorCode: number; }
  export interface BadServerSalt extends TlObject<'BadServerSalt'> { badMsgId: bigint; badMsgSeqno: number; errorCode: number; newServerSalt: bigint; }
  export interface MsgsStateReq extends TlObject<'MsgsStateReq'> { msgIds: bigint[]; }
  export interface MsgsStateInfo extends TlObject<'MsgsStateInfo'> { reqMsgId: bigint; info: Uint8Array<ArrayBuffer>; }
  export interface MsgsAllInfo extends TlObject<'MsgsAllInfo'> { msgIds: bigint[]; info: Uint8Array<ArrayBuffer>; }
  export interface MsgDetailedInfo extends TlObject<'MsgDetailedInfo'> { msgId: bigint; answerMsgId: bigint; bytes: number; status: number; }
  export interface MsgNewDetailedInfo extends TlObject<'MsgNewDetailedInfo'> { answerMsgId: bigint; bytes: number; status: number; }
  export interface MsgResendReq extends TlObject<'MsgResendReq'> { msgIds: bigint[]; }
  export interface RpcError extends TlObject<'RpcError'> { errorCode: number; errorMessage: string; }
  export interface RpcAnswerUnknown extends TlObject<'RpcAnswerUnknown'> {}
  export interface RpcAnswerDroppedRunning extends TlObject<'RpcAnswerDroppedRunning'> {}
  export interface RpcAnswerDropped extends TlObject<'RpcAnswerDropped'> { msgId: bigint; seqNo: number; bytes: number; }
  export interface FutureSalt extends TlObject<'FutureSalt'> { validSince: number; validUntil: number; salt: bigint; }
  export interface FutureSalts extends TlObject<'FutureSalts'> { reqMsgId: bigint; now: number; salts: Api.TypeFutureSalt[]; }
  export interface Pong extends TlObject<'Pong'> { msgId: bigint; pingId: bigint; }
  export interface DestroySessionOk extends TlObject<'DestroySessionOk'> { sessionId: bigint; }
  export interface DestroySessionNone extends TlObject<'DestroySessionNone'> { sessionId: bigint; }
  export interface NewSessionCreated extends TlObject<'NewSessionCreated'> { firstMsgId: bigint; uniqueId: bigint; serverSalt: bigint; }
  export interface HttpWait extends TlObject<'HttpWait'> { maxDelay: number; waitAfter: number; maxWait: number; }
  export interface IpPort extends TlObject<'IpPort'> { ipv4: number; port: number; }
  export interface IpPortSecret extends TlObject<'IpPortSecret'> { ipv4: number; port: number; secret: Uint8Array<ArrayBuffer>; }
  export interface AccessPointRule extends TlObject<'AccessPointRule'> { phonePrefixRules: string; dcId: number; ips: Api.TypeIpPort[]; }
  export interface TlsClientHello extends TlObject<'TlsClientHello'> { blocks: Api.TypeTlsBlock[]; }
  export interface TlsBlockString extends TlObject<'TlsBlockString'> { data: string; }
  export interface TlsBlockRandom extends TlObject<'TlsBlockRandom'> { length: number; }
  export interface TlsBlockZero extends TlObject<'TlsBlockZero'> { length: number; }
  export interface TlsBlockDomain extends TlObject<'TlsBlockDomain'> {}
  export interface TlsBlockGrease extends TlObject<'TlsBlockGrease'> { seed: number; }
  export interface TlsBlockScope extends TlObject<'TlsBlockScope'> { entries: Api.TypeTlsBlock[]; }
  export interface Ping extends TlRequest<Api.TypePong, 'Ping'> { pingId: bigint; }
  export interface PingDelayDisconnect extends TlRequest<Api.TypePong, 'PingDelayDisconnect'> { pingId: bigint; disconnectDelay: number; }
  export interface InputPeerEmpty extends TlObject<'InputPeerEmpty'> {}
  export interface InputPeerSelf extends TlObject<'InputPeerSelf'> {}
  export interface InputPeerChat extends TlObject<'InputPeerChat'> { chatId: bigint; }
  export interface InputPeerUser extends TlObject<'InputPeerUser'> { userId: bigint; accessHash: bigint; }
  export interface InputPeerChannel extends TlObject<'InputPeerChannel'> { channelId: bigint; accessHash: bigint; }
  export interface InputUserEmpty extends TlObject<'InputUserEmpty'> {}
  export interface InputUserSelf extends TlObject<'InputUserSelf'> {}
  export interface InputUser extends TlObject<'InputUser'> { userId: bigint; accessHash: bigint; }
  export interface InputChannelEmpty extends TlObject<'InputChannelEmpty'> {}
  export interface InputChannel extends TlObject<'InputChannel'> { channelId: bigint; accessHash: bigint; }
  export interface InputPhotoEmpty extends TlObject<'InputPhotoEmpty'> {}
  export interface InputPhoto extends TlObject<'InputPhoto'> { id: bigint; accessHash: bigint; fileReference: Uint8Array<ArrayBuffer>; }
  export interface InputDocumentEmpty extends TlObject<'InputDocumentEmpty'> {}
  export interface InputDocument extends TlObject<'InputDocument'> { id: bigint; accessHash: bigint; fileReference: Uint8Array<ArrayBuffer>; }
  export interface InputGeoPointEmpty extends TlObject<'InputGeoPointEmpty'> {}
  export interface InputGeoPoint extends TlObject<'InputGeoPoint'> { lat: number; long: number; accuracyRadius?: number; }
  export interface InputFile extends TlObject<'InputFile'> { id: bigint; parts: number; name: string; md5Checksum: string; }
  export interface InputFileBig extends TlObject<'InputFileBig'> { id: bigint; parts: number; name: string; }
  export interface InputPhotoFileLocation extends TlObject<'InputPhotoFileLocation'> { id: bigint; accessHash: bigint; fileReference: Uint8Array<ArrayBuffer>; thumbSize: string; }
  export interface InputDocumentFileLocation extends TlObject<'InputDocumentFileLocation'> { id: bigint; accessHash: bigint; fileReference: Uint8Array<ArrayBuffer>; thumbSize: string; }
  export interface InputPeerPhotoFileLocation extends TlObject<'InputPeerPhotoFileLocation'> { big?: boolean; peer: Api.TypeInputPeer; photoId: bigint; }
  export interface InputStickerSetThumb extends TlObject<'InputStickerSetThumb'> { stickerset: Api.TypeInputStickerSet; thumbVersion: number; }
  export interface InputWebFileLocation extends TlObject<'InputWebFileLocation'> { url: string; accessHash: bigint; }
  export interface InputWebFileGeoPointLocation extends TlObject<'InputWebFileGeoPointLocation'> { geoPoint: Api.TypeInputGeoPoint; accessHash: bigint; w: number; h: number; zoom: number; scale: number; }
  export interface InputMessageID extends TlObject<'InputMessageID'> { id: number; }
  export interface InputDialogPeer extends TlObject<'InputDialogPeer'> { peer: Api.TypeInputPeer; }
  export interface InputFolderPeer extends TlObject<'InputFolderPeer'> { peer: Api.TypeInputPeer; folderId: number; }
  export interface InputPhoneContact extends TlObject<'InputPhoneContact'> { clientId: bigint; phone: string; firstName: string; lastName: string; }
  export interface InputChatUploadedPhoto extends TlObject<'InputChatUploadedPhoto'> { file: Api.TypeInputFile; }
  export interface InputChatPhoto extends TlObject<'InputChatPhoto'> { id: Api.TypeInputPhoto; }
  export interface InputChatPhotoEmpty extends TlObject<'InputChatPhotoEmpty'> {}
  export interface InputStickerSetEmpty extends TlObject<'InputStickerSetEmpty'> {}
  export interface InputStickerSetID extends TlObject<'InputStickerSetID'> { id: bigint; accessHash: bigint; }
  export interface InputStickerSetShortName extends TlObject<'InputStickerSetShortName'> { shortName: string; }
  export interface InputStickerSetAnimatedEmoji extends TlObject<'InputStickerSetAnimatedEmoji'> {}
  export interface InputStickerSetAnimatedEmojiAnimations extends TlObject<'InputStickerSetAnimatedEmojiAnimations'> {}
  export interface InputStickerSetEmojiGenericAnimations extends TlObject<'InputStickerSetEmojiGenericAnimations'> {}
  export interface InputStickerSetPremiumGifts extends TlObject<'InputStickerSetPremiumGifts'> {}
  export interface InputStickerSetEmojiDefaultTopicIcons extends TlObject<'InputStickerSetEmojiDefaultTopicIcons'> {}
  export interface InputStickerSetEmojiDefaultStatuses extends TlObject<'InputStickerSetEmojiDefaultStatuses'> {}
  export interface InputGroupCall extends TlObject<'InputGroupCall'> { id: bigint; accessHash: bigint; }
  export interface InputPhoneCall extends TlObject<'InputPhoneCall'> { id: bigint; accessHash: bigint; }
  export interface InputBotAppID extends TlObject<'InputBotAppID'> { id: bigint; accessHash: bigint; }
  export interface InputBotAppShortName extends TlObject<'InputBotAppShortName'> { botId: Api.TypeInputUser; shortName: string; }
  export interface InputInvoiceMessage extends TlObject<'InputInvoiceMessage'> { peer: Api.TypeInputPeer; msgId: number; }
  export interface InputInvoiceSlug extends TlObject<'InputInvoiceSlug'> { slug: string; }
  export interface InputPaymentCredentials extends TlObject<'InputPaymentCredentials'> { save?: boolean; data: Api.TypeDataJSON; }
  export interface InputPaymentCredentialsSaved extends TlObject<'InputPaymentCredentialsSaved'> { id: string; tmpPassword: Uint8Array<ArrayBuffer>; }
  export interface InputChatlistDialogFilter extends TlObject<'InputChatlistDialogFilter'> { filterId: number; }
  export interface InputMediaUploadedPhoto extends TlObject<'InputMediaUploadedPhoto'> { spoiler?: boolean; file: Api.TypeInputFile; }
  export interface InputMediaPhoto extends TlObject<'InputMediaPhoto'> { spoiler?: boolean; id: Api.TypeInputPhoto; }
  export interface InputMediaUploadedDocument extends TlObject<'InputMediaUploadedDocument'> { forceFile?: boolean; spoiler?: boolean; file: Api.TypeInputFile; thumb?: Api.TypeInputFile; mimeType: string; attributes: Api.TypeDocumentAttribute[]; }
  export interface InputMediaDocument extends TlObject<'InputMediaDocument'> { spoiler?: boolean; id: Api.TypeInputDocument; }
  export interface InputMediaContact extends TlObject<'InputMediaContact'> { phoneNumber: string; firstName: string; lastName: string; vcard: string; }
  export interface InputMediaPoll extends TlObject<'InputMediaPoll'> { poll: Api.TypePoll; correctAnswers?: Uint8Array<ArrayBuffer>[]; solution?: string; solutionEntities?: Api.TypeMessageEntity[]; }
  export interface InputMediaStory extends TlObject<'InputMediaStory'> { peer: Api.TypeInputPeer; id: number; }
  export interface InputSingleMedia extends TlObject<'InputSingleMedia'> { media: Api.TypeInputMedia; randomId: bigint; message: string; entities?: Api.TypeMessageEntity[]; }
  export interface InputReplyToMessage extends TlObject<'InputReplyToMessage'> { replyToMsgId: number; topMsgId?: number; replyToPeerId?: Api.TypeInputPeer; quoteText?: string; quoteEntities?: Api.TypeMessageEntity[]; }
  export interface InputReplyToStory extends TlObject<'InputReplyToStory'> { userId: Api.TypeInputUser; storyId: number; }
  export interface PeerUser extends TlObject<'PeerUser'> { userId: bigint; }
  export interface PeerChat extends TlObject<'PeerChat'> { chatId: bigint; }
  export interface PeerChannel extends TlObject<'PeerChannel'> { channelId: bigint; }
  export interface UserEmpty extends TlObject<'UserEmpty'> { id: bigint; }
  export interface User extends TlObject<'User'> { self?: boolean; contact?: boolean; mutualContact?: boolean; deleted?: boolean; bot?: boolean; botNochats?: boolean; botAttachMenu?: boolean; support?: boolean; min?: boolean; premium?: boolean; verified?: boolean; scam?: boolean; fake?: boolean; restricted?: boolean; closeFriend?: boolean; storiesHidden?: boolean; storiesUnavailable?: boolean; id: bigint; accessHash?: bigint; firstName?: string; lastName?: string; username?: string; phone?: string; photo?: Api.TypeUserProfilePhoto; status?: Api.TypeUserStatus; botInlinePlaceholder?: string; restrictionReason?: Api.TypeRestrictionReason[]; emojiStatus?: Api.TypeEmojiStatus; usernames?: Api.TypeUsername[]; maxStoryId?: number; color?: Api.TypePeerColor; }
  export interface UserProfilePhotoEmpty extends TlObject<'UserProfilePhotoEmpty'> {}
  export interface UserProfilePhoto extends TlObject<'UserProfilePhoto'> { hasVideo?: boolean; photoId: bigint; dcId: number; }
  export interface UserStatusEmpty extends TlObject<'UserStatusEmpty'> {}
  export interface UserStatusOnline extends TlObject<'UserStatusOnline'> { expires: number; }
  export interface UserStatusOffline extends TlObject<'UserStatusOffline'> { wasOnline: number; }
  export interface UserStatusRecently extends TlObject<'UserStatusRecently'> {}
  export interface UserStatusLastWeek extends TlObject<'UserStatusLastWeek'> {}
  export interface UserStatusLastMonth extends TlObject<'UserStatusLastMonth'> {}
  export interface Username extends TlObject<'Username'> { editable?: boolean; active?: boolean; username: string; }
  export interface RestrictionReason extends TlObject<'RestrictionReason'> { platform: string; reason: string; text: string; }
  export interface EmojiStatusEmpty extends TlObject<'EmojiStatusEmpty'> {}
  export interface EmojiStatus extends TlObject<'EmojiStatus'> { documentId: bigint; }
  export interface EmojiStatusUntil extends TlObject<'EmojiStatusUntil'> { documentId: bigint; until: number; }
  export interface PeerColor extends TlObject<'PeerColor'> { color?: number; backgroundEmojiId?: bigint; }
  export interface ChatEmpty extends TlObject<'ChatEmpty'> { id: bigint; }
  export interface Chat extends TlObject<'Chat'> { creator?: boolean; left?: boolean; callActive?: boolean; callNotEmpty?: boolean; noForwards?: boolean; id: bigint; title: string; photo: Api.TypeChatPhoto; participantsCount: number; date: number; migratedTo?: Api.TypeInputChannel; adminRights?: Api.TypeChatAdminRights; defaultBannedRights?: Api.TypeChatBannedRights; }
  export interface ChatForbidden extends TlObject<'ChatForbidden'> { id: bigint; title: string; }
  export interface Channel extends TlObject<'Channel'> { creator?: boolean; left?: boolean; min?: boolean; broadcast?: boolean; megagroup?: boolean; hasLink?: boolean; signatures?: boolean; verified?: boolean; scam?: boolean; fake?: boolean; restricted?: boolean; callActive?: boolean; callNotEmpty?: boolean; noForwards?: boolean; joinToSend?: boolean; joinRequest?: boolean; forum?: boolean; storiesHidden?: boolean; storiesUnavailable?: boolean; id: bigint; accessHash?: bigint; title: string; username?: string; photo: Api.TypeChatPhoto; date: number; restrictionReason?: Api.TypeRestrictionReason[]; adminRights?: Api.TypeChatAdminRights; bannedRights?: Api.TypeChatBannedRights; defaultBannedRights?: Api.TypeChatBannedRights; participantsCount?: number; usernames?: Api.TypeUsername[]; maxStoryId?: number; color?: Api.TypePeerColor; emojiStatus?: Api.TypeEmojiStatus; }
  export interface ChannelForbidden extends TlObject<'ChannelForbidden'> { broadcast?: boolean; megagroup?: boolean; id: bigint; accessHash: bigint; title: string; }
  export interface ChatPhotoEmpty extends TlObject<'ChatPhotoEmpty'> {}
  export interface ChatPhoto extends TlObject<'ChatPhoto'> { hasVideo?: boolean; photoId: bigint; dcId: number; }
  export interface ChatAdminRights extends TlObject<'ChatAdminRights'> { changeInfo?: boolean; postMessages?: boolean; editMessages?: boolean; deleteMessages?: boolean; banUsers?: boolean; inviteUsers?: boolean; pinMessages?: boolean; addAdmins?: boolean; anonymous?: boolean; manageCall?: boolean; other?: boolean; manageTopics?: boolean; postStories?: boolean; editStories?: boolean; deleteStories?: boolean; }
  export interface ChatBannedRights extends TlObject<'ChatBannedRights'> { viewMessages?: boolean; sendMessages?: boolean; sendMedia?: boolean; sendStickers?: boolean; sendGifs?: boolean; sendGames?: boolean; sendInline?: boolean; embedLinks?: boolean; sendPolls?: boolean; changeInfo?: boolean; inviteUsers?: boolean; pinMessages?: boolean; manageTopics?: boolean; sendPhotos?: boolean; sendVideos?: boolean; sendRoundvideos?: boolean; sendAudios?: boolean; sendVoices?: boolean; sendDocs?: boolean; sendPlain?: boolean; untilDate: number; }
  export interface ChatParticipantsForbidden extends TlObject<'ChatParticipantsForbidden'> { chatId: bigint; }
  export interface ChatParticipants extends TlObject<'ChatParticipants'> { chatId: bigint; participants: Api.TypeChatParticipant[]; }
  export interface ChatParticipant extends TlObject<'ChatParticipant'> { userId: bigint; inviterId: bigint; date: number; }
  export interface ChatParticipantCreator extends TlObject<'ChatParticipantCreator'> { userId: bigint; }
  export interface ChatParticipantAdmin extends TlObject<'ChatParticipantAdmin'> { userId: bigint; inviterId: bigint; date: number; }
  export interface ChannelParticipant extends TlObject<'ChannelParticipant'> { userId: bigint; date: number; }
  export interface ChannelParticipantSelf extends TlObject<'ChannelParticipantSelf'> { userId: bigint; inviterId: bigint; date: number; }
  export interface ChannelParticipantCreator extends TlObject<'ChannelParticipantCreator'> { userId: bigint; adminRights: Api.TypeChatAdminRights; rank?: string; }
  export interface ChannelParticipantAdmin extends TlObject<'ChannelParticipantAdmin'> { userId: bigint; inviterId?: bigint; promotedBy: bigint; date: number; adminRights: Api.TypeChatAdminRights; rank?: string; }
  export interface ChannelParticipantBanned extends TlObject<'ChannelParticipantBanned'> { left?: boolean; peer: Api.TypePeer; kickedBy: bigint; date: number; bannedRights: Api.TypeChatBannedRights; }
  export interface ChannelParticipantLeft extends TlObject<'ChannelParticipantLeft'> { peer: Api.TypePeer; }
  export interface ChannelParticipantsRecent extends TlObject<'ChannelParticipantsRecent'> {}
  export interface ChannelParticipantsAdmins extends TlObject<'ChannelParticipantsAdmins'> {}
  export interface ChannelParticipantsKicked extends TlObject<'ChannelParticipantsKicked'> { q: string; }
  export interface SendAsPeer extends TlObject<'SendAsPeer'> { premiumRequired?: boolean; peer: Api.TypePeer; }
  export interface ChatFull extends TlObject<'ChatFull'> { translationsDisabled?: boolean; id: bigint; about: string; participants: Api.TypeChatParticipants; chatPhoto?: Api.TypePhoto; exportedInvite?: Api.TypeExportedChatInvite; botInfo?: Api.TypeBotInfo[]; call?: Api.TypeInputGroupCall; availableReactions?: Api.TypeChatReactions; requestsPending?: number; recentRequesters?: bigint[]; }
  export interface ChannelFull extends TlObject<'ChannelFull'> { canViewParticipants?: boolean; canViewStats?: boolean; hiddenPrehistory?: boolean; participantsHidden?: boolean; translationsDisabled?: boolean; storiesPinnedAvailable?: boolean; viewForumAsMessages?: boolean; id: bigint; about: string; pts: number; participantsCount?: number; onlineCount?: number; chatPhoto: Api.TypePhoto; exportedInvite?: Api.TypeExportedChatInvite; botInfo: Api.TypeBotInfo[]; migratedFromChatId?: bigint; migratedFromMaxId?: number; stickerset?: Api.TypeStickerSet; linkedChatId?: bigint; slowmodeSeconds?: number; slowmodeNextSendDate?: number; statsDc?: number; call?: Api.TypeInputGroupCall; requestsPending?: number; recentRequesters?: bigint[]; defaultSendAs?: Api.TypePeer; availableReactions?: Api.TypeChatReactions; }
  export interface UserFull extends TlObject<'UserFull'> { blocked?: boolean; blockedMyStoriesFrom?: boolean; voiceMessagesForbidden?: boolean; translationsDisabled?: boolean; storiesPinnedAvailable?: boolean; id: bigint; about?: string; settings: Api.TypePeerSettings; personalPhoto?: Api.TypePhoto; profilePhoto?: Api.TypePhoto; fallbackPhoto?: Api.TypePhoto; botInfo?: Api.TypeBotInfo; pinnedMsgId?: number; commonChatsCount: number; premiumGifts?: Api.TypePremiumGiftOption[]; }
  export interface PremiumGiftOption extends TlObject<'PremiumGiftOption'> { months: number; currency: string; amount: bigint; botUrl: string; }
  export interface PeerSettings extends TlObject<'PeerSettings'> { autoArchived?: boolean; reportSpam?: boolean; addContact?: boolean; blockContact?: boolean; }
  export interface MessageEmpty extends TlObject<'MessageEmpty'> { id: number; peerId?: Api.TypePeer; }
  export interface Message extends TlObject<'Message'> { out?: boolean; mentioned?: boolean; mediaUnread?: boolean; silent?: boolean; post?: boolean; fromScheduled?: boolean; editHide?: boolean; pinned?: boolean; noForwards?: boolean; id: number; fromId?: Api.TypePeer; peerId: Api.TypePeer; fwdFrom?: Api.TypeMessageFwdHeader; viaBotId?: bigint; replyTo?: Api.TypeMessageReplyHeader; date: number; message: string; media?: Api.TypeMessageMedia; replyMarkup?: Api.TypeReplyMarkup; entities?: Api.TypeMessageEntity[]; views?: number; forwards?: number; replies?: Api.TypeMessageReplies; editDate?: number; postAuthor?: string; groupedId?: bigint; reactions?: Api.TypeMessageReactions; }
  export interface MessageService extends TlObject<'MessageService'> { out?: boolean; mentioned?: boolean; mediaUnread?: boolean; silent?: boolean; post?: boolean; id: number; fromId?: Api.TypePeer; peerId: Api.TypePeer; replyTo?: Api.TypeMessageReplyHeader; date: number; action: Api.TypeMessageAction; }
  export interface MessageFwdHeader extends TlObject<'MessageFwdHeader'> { imported?: boolean; fromId?: Api.TypePeer; fromName?: string; date: number; channelPost?: number; postAuthor?: string; savedFromPeer?: Api.TypePeer; savedFromMsgId?: number; }
  export interface MessageReplyHeader extends TlObject<'MessageReplyHeader'> { forumTopic?: boolean; quote?: boolean; replyToMsgId?: number; replyToPeerId?: Api.TypePeer; replyFrom?: Api.TypeMessageFwdHeader; replyMedia?: Api.TypeMessageMedia; replyToTopId?: number; quoteText?: string; quoteEntities?: Api.TypeMessageEntity[]; }
  export interface MessageReplyStoryHeader extends TlObject<'MessageReplyStoryHeader'> { userId: bigint; storyId: number; }
  export interface MessageReplies extends TlObject<'MessageReplies'> { comments?: boolean; replies: number; recentRepliers?: Api.TypePeer[]; channelId?: bigint; maxId?: number; readMaxId?: number; }
  export interface MessageViews extends TlObject<'MessageViews'> { views?: number; forwards?: number; replies?: Api.TypeMessageReplies; }
  export interface DraftMessageEmpty extends TlObject<'DraftMessageEmpty'> { date?: number; }
  export interface DraftMessage extends TlObject<'DraftMessage'> { noWebpage?: boolean; replyTo?: Api.TypeInputReplyTo; message: string; entities?: Api.TypeMessageEntity[]; date: number; }
  export interface TextWithEntities extends TlObject<'TextWithEntities'> { text: string; entities: Api.TypeMessageEntity[]; }
  export interface DataJSON extends TlObject<'DataJSON'> { data: string; }
  export interface MessageEntityUnknown extends TlObject<'MessageEntityUnknown'> { offset: number; length: number; }
  export interface MessageEntityMention extends TlObject<'MessageEntityMention'> { offset: number; length: number; }
  export interface MessageEntityHashtag extends TlObject<'MessageEntityHashtag'> { offset: number; length: number; }
  export interface MessageEntityBotCommand extends TlObject<'MessageEntityBotCommand'> { offset: number; length: number; }
  export interface MessageEntityUrl extends TlObject<'MessageEntityUrl'> { offset: number; length: number; }
  export interface MessageEntityEmail extends TlObject<'MessageEntityEmail'> { offset: number; length: number; }
  export interface MessageEntityBold extends TlObject<'MessageEntityBold'> { offset: number; length: number; }
  export interface MessageEntityItalic extends TlObject<'MessageEntityItalic'> { offset: number; length: number; }
  export interface MessageEntityCode extends TlObject<'MessageEntityCode'> { offset: number; length: number; }
  export interface MessageEntityPre extends TlObject<'MessageEntityPre'> { offset: number; length: number; language: string; }
  export interface MessageEntityTextUrl extends TlObject<'MessageEntityTextUrl'> { offset: number; length: number; url: string; }
  export interface MessageEntityMentionName extends TlObject<'MessageEntityMentionName'> { offset: number; length: number; userId: bigint; }
  export interface InputMessageEntityMentionName extends TlObject<'InputMessageEntityMentionName'> { offset: number; length: number; userId: Api.TypeInputUser; }
  export interface MessageEntityPhone extends TlObject<'MessageEntityPhone'> { offset: number; length: number; }
  export interface MessageEntityCashtag extends TlObject<'MessageEntityCashtag'> { offset: number; length: number; }
  export interface MessageEntityUnderline extends TlObject<'MessageEntityUnderline'> { offset: number; length: number; }
  export interface MessageEntityStrike extends TlObject<'MessageEntityStrike'> { offset: number; length: number; }
  export interface MessageEntityBlockquote extends TlObject<'MessageEntityBlockquote'> { offset: number; length: number; }
  export interface MessageEntitySpoiler extends TlObject<'MessageEntitySpoiler'> { offset: number; length: number; }
  export interface MessageEntityCustomEmoji extends TlObject<'MessageEntityCustomEmoji'> { offset: number; length: number; documentId: bigint; }
  export interface MessageActionEmpty extends TlObject<'MessageActionEmpty'> {}
  export interface MessageActionChatCreate extends TlObject<'MessageActionChatCreate'> { title: string; users: bigint[]; }
  export interface MessageActionChatEditTitle extends TlObject<'MessageActionChatEditTitle'> { title: string; }
  export interface MessageActionChatEditPhoto extends TlObject<'MessageActionChatEditPhoto'> { photo: Api.TypePhoto; }
  export interface MessageActionChatDeletePhoto extends TlObject<'MessageActionChatDeletePhoto'> {}
  export interface MessageActionChatAddUser extends TlObject<'MessageActionChatAddUser'> { users: bigint[]; }
  export interface MessageActionChatDeleteUser extends TlObject<'MessageActionChatDeleteUser'> { userId: bigint; }
  export interface MessageActionChatJoinedByLink extends TlObject<'MessageActionChatJoinedByLink'> { inviterId: bigint; }
  export interface MessageActionChatJoinedByRequest extends TlObject<'MessageActionChatJoinedByRequest'> {}
  export interface MessageActionChannelCreate extends TlObject<'MessageActionChannelCreate'> { title: string; }
  export interface MessageActionChatMigrateTo extends TlObject<'MessageActionChatMigrateTo'> { channelId: bigint; }
  export interface MessageActionChannelMigrateFrom extends TlObject<'MessageActionChannelMigrateFrom'> { title: string; chatId: bigint; }
  export interface MessageActionPinMessage extends TlObject<'MessageActionPinMessage'> {}
  export interface MessageActionHistoryClear extends TlObject<'MessageActionHistoryClear'> {}
  export interface MessageActionGameScore extends TlObject<'MessageActionGameScore'> { score: number; }
  export interface MessageActionPaymentSent extends TlObject<'MessageActionPaymentSent'> { currency: string; totalAmount: bigint; invoiceSlug?: string; }
  export interface MessageActionPhoneCall extends TlObject<'MessageActionPhoneCall'> { video?: boolean; reason?: Api.TypePhoneCallDiscardReason; duration?: number; }
  export interface MessageActionScreenshotTaken extends TlObject<'MessageActionScreenshotTaken'> {}
  export interface MessageActionCustomAction extends TlObject<'MessageActionCustomAction'> { message: string; }
  export interface MessageActionBotAllowed extends TlObject<'MessageActionBotAllowed'> { fromRequest?: boolean; domain?: string; }
  export interface MessageActionContactSignUp extends TlObject<'MessageActionContactSignUp'> {}
  export interface MessageActionGroupCall extends TlObject<'MessageActionGroupCall'> { call: Api.TypeInputGroupCall; duration?: number; }
  export interface MessageActionInviteToGroupCall extends TlObject<'MessageActionInviteToGroupCall'> { call: Api.TypeInputGroupCall; users: bigint[]; }
  export interface MessageActionWebViewDataSent extends TlObject<'MessageActionWebViewDataSent'> { text: string; }
  export interface MessageActionGiftPremium extends TlObject<'MessageActionGiftPremium'> { currency: string; amount: bigint; months: number; cryptoCurrency?: string; cryptoAmount?: bigint; }
  export interface MessageActionTopicCreate extends TlObject<'MessageActionTopicCreate'> { title: string; iconColor: number; iconEmojiId?: bigint; }
  export interface MessageActionTopicEdit extends TlObject<'MessageActionTopicEdit'> { title?: string; iconEmojiId?: bigint; closed?: boolean; hidden?: boolean; }
  export interface MessageActionSuggestProfilePhoto extends TlObject<'MessageActionSuggestProfilePhoto'> { photo: Api.TypePhoto; }
  export interface MessageActionGiveawayLaunch extends TlObject<'MessageActionGiveawayLaunch'> {}
  export interface MessageActionGiftCode extends TlObject<'MessageActionGiftCode'> { viaGiveaway?: boolean; unclaimed?: boolean; boostPeer?: Api.TypePeer; months: number; slug: string; }
  export interface MessageActionGiveawayResults extends TlObject<'MessageActionGiveawayResults'> { winnersCount: number; unclaimedCount: number; }
  export interface MessageMediaEmpty extends TlObject<'MessageMediaEmpty'> {}
  export interface MessageMediaPhoto extends TlObject<'MessageMediaPhoto'> { spoiler?: boolean; photo?: Api.TypePhoto; ttlSeconds?: number; }
  export interface MessageMediaDocument extends TlObject<'MessageMediaDocument'> { noPremium?: boolean; spoiler?: boolean; document?: Api.TypeDocument; altDocument?: Api.TypeDocument; ttlSeconds?: number; }
  export interface MessageMediaWebPage extends TlObject<'MessageMediaWebPage'> { webpage: Api.TypeWebPage; }
  export interface MessageMediaGeo extends TlObject<'MessageMediaGeo'> { geo: Api.TypeGeoPoint; }
  export interface MessageMediaGeoLive extends TlObject<'MessageMediaGeoLive'> { geo: Api.TypeGeoPoint; heading?: number; period: number; }
  export interface MessageMediaVenue extends TlObject<'MessageMediaVenue'> { geo: Api.TypeGeoPoint; title: string; address: string; provider: string; venueId: string; venueType: string; }
  export interface MessageMediaContact extends TlObject<'MessageMediaContact'> { phoneNumber: string; firstName: string; lastName: string; vcard: string; userId: bigint; }
  export interface MessageMediaPoll extends TlObject<'MessageMediaPoll'> { poll: Api.TypePoll; results: Api.TypePollResults; }
  export interface MessageMediaGame extends TlObject<'MessageMediaGame'> { game: Api.TypeGame; }
  export interface MessageMediaInvoice extends TlObject<'MessageMediaInvoice'> { test?: boolean; title: string; description: string; photo?: Api.TypeWebDocument; receiptMsgId?: number; currency: string; totalAmount: bigint; extendedMedia?: Api.TypeMessageExtendedMedia; }
  export interface MessageMediaStory extends TlObject<'MessageMediaStory'> { viaMention?: boolean; peer: Api.TypePeer; id: number; }
  export interface MessageMediaGiveaway extends TlObject<'MessageMediaGiveaway'> { onlyNewSubscribers?: boolean; channels: bigint[]; countries?: string[]; prizeDescription?: string; quantity: number; months: number; untilDate: number; }
  export interface MessageMediaGiveawayResults extends TlObject<'MessageMediaGiveawayResults'> { onlyNewSubscribers?: boolean; refunded?: boolean; channelId: bigint; additionalPeersCount?: number; launchMsgId: number; winnersCount: number; unclaimedCount: number; winners: bigint[]; months: number; prizeDescription?: string; untilDate: number; }
  export interface MessageMediaUnsupported extends TlObject<'MessageMediaUnsupported'> {}
  export interface MessageExtendedMediaPreview extends TlObject<'MessageExtendedMediaPreview'> { w?: number; h?: number; thumb?: Api.TypePhotoSize; videoDuration?: number; }
  export interface MessageExtendedMedia extends TlObject<'MessageExtendedMedia'> { media: Api.TypeMessageMedia; }
  export interface WebPageEmpty extends TlObject<'WebPageEmpty'> { id: bigint; }
  export interface WebPagePending extends TlObject<'WebPagePending'> { id: bigint; date: number; }
  export interface WebPage extends TlObject<'WebPage'> { id: bigint; url: string; displayUrl: string; type?: string; siteName?: string; title?: string; description?: string; photo?: Api.TypePhoto; duration?: number; document?: Api.TypeDocument; attributes?: Api.TypeWebPageAttribute[]; }
  export interface WebPageAttributeStory extends TlObject<'WebPageAttributeStory'> { peer: Api.TypePeer; id: number; story?: Api.TypeStoryItem; }
  export interface GeoPointEmpty extends TlObject<'GeoPointEmpty'> {}
  export interface GeoPoint extends TlObject<'GeoPoint'> { long: number; lat: number; accessHash: bigint; accuracyRadius?: number; }
  export interface Game extends TlObject<'Game'> { id: bigint; accessHash: bigint; shortName: string; title: string; description: string; photo: Api.TypePhoto; document?: Api.TypeDocument; }
  export interface Poll extends TlObject<'Poll'> { closed?: boolean; publicVoters?: boolean; multipleChoice?: boolean; quiz?: boolean; id: bigint; question: string; answers: Api.TypePollAnswer[]; closePeriod?: number; closeDate?: number; }
  export interface PollAnswer extends TlObject<'PollAnswer'> { text: string; option: Uint8Array<ArrayBuffer>; }
  export interface PollResults extends TlObject<'PollResults'> { min?: boolean; results?: Api.TypePollAnswerVoters[]; totalVoters?: number; recentVoters?: Api.TypePeer[]; solution?: string; solutionEntities?: Api.TypeMessageEntity[]; }
  export interface PollAnswerVoters extends TlObject<'PollAnswerVoters'> { chosen?: boolean; correct?: boolean; option: Uint8Array<ArrayBuffer>; voters: number; }
  export interface ReplyKeyboardHide extends TlObject<'ReplyKeyboardHide'> { selective?: boolean; }
  export interface ReplyKeyboardForceReply extends TlObject<'ReplyKeyboardForceReply'> { singleUse?: boolean; selective?: boolean; placeholder?: string; }
  export interface ReplyKeyboardMarkup extends TlObject<'ReplyKeyboardMarkup'> { singleUse?: boolean; selective?: boolean; rows: Api.TypeKeyboardButtonRow[]; placeholder?: string; }
  export interface ReplyInlineMarkup extends TlObject<'ReplyInlineMarkup'> { rows: Api.TypeKeyboardButtonRow[]; }
  export interface KeyboardButtonRow extends TlObject<'KeyboardButtonRow'> { buttons: Api.TypeKeyboardButton[]; }
  export interface KeyboardButton extends TlObject<'KeyboardButton'> { text: string; }
  export interface KeyboardButtonUrl extends TlObject<'KeyboardButtonUrl'> { text: string; url: string; }
  export interface KeyboardButtonCallback extends TlObject<'KeyboardButtonCallback'> { requiresPassword?: boolean; text: string; data: Uint8Array<ArrayBuffer>; }
  export interface KeyboardButtonRequestPhone extends TlObject<'KeyboardButtonRequestPhone'> { text: string; }
  export interface KeyboardButtonRequestGeoLocation extends TlObject<'KeyboardButtonRequestGeoLocation'> { text: string; }
  export interface KeyboardButtonRequestPoll extends TlObject<'KeyboardButtonRequestPoll'> { quiz?: boolean; text: string; }
  export interface KeyboardButtonSwitchInline extends TlObject<'KeyboardButtonSwitchInline'> { samePeer?: boolean; text: string; query: string; }
  export interface KeyboardButtonGame extends TlObject<'KeyboardButtonGame'> { text: string; }
  export interface KeyboardButtonBuy extends TlObject<'KeyboardButtonBuy'> { text: string; }
  export interface KeyboardButtonUrlAuth extends TlObject<'KeyboardButtonUrlAuth'> { text: string; url: string; buttonId: number; }
  export interface KeyboardButtonUserProfile extends TlObject<'KeyboardButtonUserProfile'> { text: string; userId: bigint; }
  export interface KeyboardButtonWebView extends TlObject<'KeyboardButtonWebView'> { text: string; url: string; }
  export interface KeyboardButtonSimpleWebView extends TlObject<'KeyboardButtonSimpleWebView'> { text: string; url: string; }
  export interface MessagePeerVote extends TlObject<'MessagePeerVote'> { peer: Api.TypePeer; date: number; }
  export interface ReadParticipantDate extends TlObject<'ReadParticipantDate'> { userId: bigint; date: number; }
  export interface SponsoredMessage extends TlObject<'SponsoredMessage'> { recommended?: boolean; showPeerPhoto?: boolean; randomId: Uint8Array<ArrayBuffer>; fromId?: Api.TypePeer; chatInvite?: Api.TypeChatInvite; chatInviteHash?: string; channelPost?: number; startParam?: string; webpage?: Api.TypeSponsoredWebPage; app?: Api.TypeBotApp; message: string; entities?: Api.TypeMessageEntity[]; buttonText?: string; sponsorInfo?: string; additionalInfo?: string; }
  export interface SponsoredWebPage extends TlObject<'SponsoredWebPage'> { url: string; siteName: string; photo?: Api.TypePhoto; }
  export interface InputMessagesFilterEmpty extends TlObject<'InputMessagesFilterEmpty'> {}
  export interface InputMessagesFilterPhotoVideo extends TlObject<'InputMessagesFilterPhotoVideo'> {}
  export interface InputMessagesFilterDocument extends TlObject<'InputMessagesFilterDocument'> {}
  export interface InputMessagesFilterUrl extends TlObject<'InputMessagesFilterUrl'> {}
  export interface InputMessagesFilterMusic extends TlObject<'InputMessagesFilterMusic'> {}
  export interface InputMessagesFilterRoundVoice extends TlObject<'InputMessagesFilterRoundVoice'> {}
  export interface InputMessagesFilterChatPhotos extends TlObject<'InputMessagesFilterChatPhotos'> {}
  export interface InputMessagesFilterPinned extends TlObject<'InputMessagesFilterPinned'> {}
  export interface SendMessageTypingAction extends TlObject<'SendMessageTypingAction'> {}
  export interface SendMessageCancelAction extends TlObject<'SendMessageCancelAction'> {}
  export interface SendMessageRecordVideoAction extends TlObject<'SendMessageRecordVideoAction'> {}
  export interface SendMessageUploadVideoAction extends TlObject<'SendMessageUploadVideoAction'> {}
  export interface SendMessageRecordAudioAction extends TlObject<'SendMessageRecordAudioAction'> {}
  export interface SendMessageUploadAudioAction extends TlObject<'SendMessageUploadAudioAction'> {}
  export interface SendMessageUploadPhotoAction extends TlObject<'SendMessageUploadPhotoAction'> {}
  export interface SendMessageUploadDocumentAction extends TlObject<'SendMessageUploadDocumentAction'> {}
  export interface SendMessageGeoLocationAction extends TlObject<'SendMessageGeoLocationAction'> {}
  export interface SendMessageChooseContactAction extends TlObject<'SendMessageChooseContactAction'> {}
  export interface SendMessageGamePlayAction extends TlObject<'SendMessageGamePlayAction'> {}
  export interface SendMessageRecordRoundAction extends TlObject<'SendMessageRecordRoundAction'> {}
  export interface SendMessageUploadRoundAction extends TlObject<'SendMessageUploadRoundAction'> {}
  export interface SpeakingInGroupCallAction extends TlObject<'SpeakingInGroupCallAction'> {}
  export interface SendMessageChooseStickerAction extends TlObject<'SendMessageChooseStickerAction'> {}
  export interface SendMessageEmojiInteraction extends TlObject<'SendMessageEmojiInteraction'> { emoticon: string; msgId: number; interaction: Api.TypeDataJSON; }
  export interface SendMessageEmojiInteractionSeen extends TlObject<'SendMessageEmojiInteractionSeen'> { emoticon: string; }
  export interface InputReportReasonSpam extends TlObject<'InputReportReasonSpam'> {}
  export interface InputReportReasonViolence extends TlObject<'InputReportReasonViolence'> {}
  export interface InputReportReasonPornography extends TlObject<'InputReportReasonPornography'> {}
  export interface InputReportReasonChildAbuse extends TlObject<'InputReportReasonChildAbuse'> {}
  export interface InputReportReasonOther extends TlObject<'InputReportReasonOther'> {}
  export interface InputReportReasonCopyright extends TlObject<'InputReportReasonCopyright'> {}
  export interface InputReportReasonGeoIrrelevant extends TlObject<'InputReportReasonGeoIrrelevant'> {}
  export interface InputReportReasonFake extends TlObject<'InputReportReasonFake'> {}
  export interface InputReportReasonIllegalDrugs extends TlObject<'InputReportReasonIllegalDrugs'> {}
  export interface InputReportReasonPersonalDetails extends TlObject<'InputReportReasonPersonalDetails'> {}
  export interface PhotoEmpty extends TlObject<'PhotoEmpty'> { id: bigint; }
  export interface Photo extends TlObject<'Photo'> { id: bigint; accessHash: bigint; fileReference: Uint8Array<ArrayBuffer>; sizes: Api.TypePhotoSize[]; videoSizes?: Api.TypeVideoSize[]; dcId: number; }
  export interface PhotoSizeEmpty extends TlObject<'PhotoSizeEmpty'> { type: string; }
  export interface PhotoSize extends TlObject<'PhotoSize'> { type: string; w: number; h: number; size: number; }
  export interface PhotoCachedSize extends TlObject<'PhotoCachedSize'> { type: string; w: number; h: number; bytes: Uint8Array<ArrayBuffer>; }
  export interface PhotoStrippedSize extends TlObject<'PhotoStrippedSize'> { type: string; bytes: Uint8Array<ArrayBuffer>; }
  export interface PhotoSizeProgressive extends TlObject<'PhotoSizeProgressive'> { type: string; w: number; h: number; sizes: number[]; }
  export interface PhotoPathSize extends TlObject<'PhotoPathSize'> { type: string; bytes: Uint8Array<ArrayBuffer>; }
  export interface VideoSize extends TlObject<'VideoSize'> { type: string; w: number; h: number; size: number; videoStartTs?: number; }
  export interface VideoSizeEmojiMarkup extends TlObject<'VideoSizeEmojiMarkup'> { emojiId: bigint; backgroundColors: number[]; }
  export interface DocumentEmpty extends TlObject<'DocumentEmpty'> { id: bigint; }
  export interface Document extends TlObject<'Document'> { id: bigint; accessHash: bigint; fileReference: Uint8Array<ArrayBuffer>; date: number; mimeType: string; size: bigint; thumbs?: Api.TypePhotoSize[]; videoThumbs?: Api.TypeVideoSize[]; dcId: number; attributes: Api.TypeDocumentAttribute[]; }
  export interface DocumentAttributeImageSize extends TlObject<'DocumentAttributeImageSize'> { w: number; h: number; }
  export interface DocumentAttributeAnimated extends TlObject<'DocumentAttributeAnimated'> {}
  export interface DocumentAttributeSticker extends TlObject<'DocumentAttributeSticker'> { alt: string; stickerset: Api.TypeInputStickerSet; }
  export interface DocumentAttributeVideo extends TlObject<'DocumentAttributeVideo'> { roundMessage?: boolean; supportsStreaming?: boolean; noSound?: boolean; duration: number; w: number; h: number; }
  export interface DocumentAttributeAudio extends TlObject<'DocumentAttributeAudio'> { voice?: boolean; duration: number; title?: string; performer?: string; waveform?: Uint8Array<ArrayBuffer>; }
  export interface DocumentAttributeFilename extends TlObject<'DocumentAttributeFilename'> { fileName: string; }
  export interface DocumentAttributeCustomEmoji extends TlObject<'DocumentAttributeCustomEmoji'> { free?: boolean; textColor?: boolean; alt: string; stickerset: Api.TypeInputStickerSet; }
  export interface WebDocument extends TlObject<'WebDocument'> { url: string; accessHash: bigint; size: number; mimeType: string; attributes: Api.TypeDocumentAttribute[]; }
  export interface WebDocumentNoProxy extends TlObject<'WebDocumentNoProxy'> { url: string; size: number; mimeType: string; attributes: Api.TypeDocumentAttribute[]; }
  export interface StickerSet extends TlObject<'StickerSet'> { archived?: boolean; masks?: boolean; animated?: boolean; videos?: boolean; emojis?: boolean; installedDate?: number; id: bigint; accessHash: bigint; title: string; shortName: string; thumbs?: Api.TypePhotoSize[]; thumbDcId?: number; thumbVersion?: number; thumbDocumentId?: bigint; count: number; }
  export interface StickerPack extends TlObject<'StickerPack'> { emoticon: string; documents: bigint[]; }
  export interface StickerSetCovered extends TlObject<'StickerSetCovered'> { set: Api.TypeStickerSet; cover: Api.TypeDocument; }
  export interface StickerSetMultiCovered extends TlObject<'StickerSetMultiCovered'> { set: Api.TypeStickerSet; covers: Api.TypeDocument[]; }
  export interface StickerSetFullCovered extends TlObject<'StickerSetFullCovered'> { set: Api.TypeStickerSet; packs: Api.TypeStickerPack[]; documents: Api.TypeDocument[]; }
  export interface StickerSetNoCovered extends TlObject<'StickerSetNoCovered'> { set: Api.TypeStickerSet; }
  export interface EmojiKeyword extends TlObject<'EmojiKeyword'> { keyword: string; emoticons: string[]; }
  export interface EmojiKeywordDeleted extends TlObject<'EmojiKeywordDeleted'> { keyword: string; emoticons: string[]; }
  export interface EmojiKeywordsDifference extends TlObject<'EmojiKeywordsDifference'> { langCode: string; fromVersion: number; version: number; keywords: Api.TypeEmojiKeyword[]; }
  export interface ReactionEmpty extends TlObject<'ReactionEmpty'> {}
  export interface ReactionEmoji extends TlObject<'ReactionEmoji'> { emoticon: string; }
  export interface ReactionCustomEmoji extends TlObject<'ReactionCustomEmoji'> { documentId: bigint; }
  export interface ReactionCount extends TlObject<'ReactionCount'> { chosenOrder?: number; reaction: Api.TypeReaction; count: number; }
  export interface MessageReactions extends TlObject<'MessageReactions'> { canSeeList?: boolean; results: Api.TypeReactionCount[]; recentReactions?: Api.TypeMessagePeerReaction[]; }
  export interface MessagePeerReaction extends TlObject<'MessagePeerReaction'> { big?: boolean; unread?: boolean; my?: boolean; peerId: Api.TypePeer; date: number; reaction: Api.TypeReaction; }
  export interface AvailableReaction extends TlObject<'AvailableReaction'> { inactive?: boolean; premium?: boolean; reaction: string; title: string; staticIcon: Api.TypeDocument; appearAnimation: Api.TypeDocument; selectAnimation: Api.TypeDocument; activateAnimation: Api.TypeDocument; effectAnimation: Api.TypeDocument; aroundAnimation?: Api.TypeDocument; centerIcon?: Api.TypeDocument; }
  export interface ChatReactionsNone extends TlObject<'ChatReactionsNone'> {}
  export interface ChatReactionsAll extends TlObject<'ChatReactionsAll'> { allowCustom?: boolean; }
  export interface ChatReactionsSome extends TlObject<'ChatReactionsSome'> { reactions: Api.TypeReaction[]; }
  export interface Dialog extends TlObject<'Dialog'> { pinned?: boolean; unreadMark?: boolean; viewForumAsMessages?: boolean; peer: Api.TypePeer; topMessage: number; readInboxMaxId: number; readOutboxMaxId: number; unreadCount: number; unreadMentionsCount: number; unreadReactionsCount: number; notifySettings: Api.TypePeerNotifySettings; pts?: number; draft?: Api.TypeDraftMessage; folderId?: number; }
  export interface DialogFolder extends TlObject<'DialogFolder'> { pinned?: boolean; folder: Api.TypeFolder; peer: Api.TypePeer; topMessage: number; }
  export interface Folder extends TlObject<'Folder'> { id: number; title: string; }
  export interface DialogPeer extends TlObject<'DialogPeer'> { peer: Api.TypePeer; }
  export interface DialogPeerFolder extends TlObject<'DialogPeerFolder'> { folderId: number; }
  export interface FolderPeer extends TlObject<'FolderPeer'> { peer: Api.TypePeer; folderId: number; }
  export interface DialogFilter extends TlObject<'DialogFilter'> { contacts?: boolean; nonContacts?: boolean; groups?: boolean; broadcasts?: boolean; bots?: boolean; excludeMuted?: boolean; excludeRead?: boolean; excludeArchived?: boolean; id: number; title: string; emoticon?: string; pinnedPeers: Api.TypeInputPeer[]; includePeers: Api.TypeInputPeer[]; excludePeers: Api.TypeInputPeer[]; }
  export interface DialogFilterDefault extends TlObject<'DialogFilterDefault'> {}
  export interface DialogFilterChatlist extends TlObject<'DialogFilterChatlist'> { hasMyInvites?: boolean; id: number; title: string; emoticon?: string; pinnedPeers: Api.TypeInputPeer[]; includePeers: Api.TypeInputPeer[]; }
  export interface DialogFilterSuggested extends TlObject<'DialogFilterSuggested'> { filter: Api.TypeDialogFilter; description: string; }
  export interface ExportedChatlistInvite extends TlObject<'ExportedChatlistInvite'> { title: string; url: string; peers: Api.TypePeer[]; }
  export interface ForumTopicDeleted extends TlObject<'ForumTopicDeleted'> { id: number; }
  export interface ForumTopic extends TlObject<'ForumTopic'> { my?: boolean; closed?: boolean; pinned?: boolean; short?: boolean; hidden?: boolean; id: number; date: number; title: string; iconColor: number; iconEmojiId?: bigint; topMessage: number; readInboxMaxId: number; unreadCount: number; unreadMentionsCount: number; unreadReactionsCount: number; fromId: Api.TypePeer; notifySettings: Api.TypePeerNotifySettings; draft?: Api.TypeDraftMessage; }
  export interface ChatInviteExported extends TlObject<'ChatInviteExported'> { revoked?: boolean; permanent?: boolean; requestNeeded?: boolean; link: string; adminId: bigint; date: number; startDate?: number; expireDate?: number; usageLimit?: number; usage?: number; requested?: number; title?: string; }
  export interface ChatInvitePublicJoinRequests extends TlObject<'ChatInvitePublicJoinRequests'> {}
  export interface ChatInviteAlready extends TlObject<'ChatInviteAlready'> { chat: Api.TypeChat; }
  export interface ChatInvite extends TlObject<'ChatInvite'> { broadcast?: boolean; megagroup?: boolean; requestNeeded?: boolean; title: string; about?: string; photo: Api.TypePhoto; participantsCount: number; }
  export interface ChatInvitePeek extends TlObject<'ChatInvitePeek'> { chat: Api.TypeChat; expires: number; }
  export interface ChatInviteImporter extends TlObject<'ChatInviteImporter'> { requested?: boolean; viaChatlist?: boolean; userId: bigint; date: number; about?: string; }
  export interface StoryItemDeleted extends TlObject<'StoryItemDeleted'> { id: number; }
  export interface StoryItemSkipped extends TlObject<'StoryItemSkipped'> { closeFriends?: boolean; id: number; date: number; expireDate: number; }
  export interface StoryItem extends TlObject<'StoryItem'> { pinned?: boolean; public?: boolean; closeFriends?: boolean; contacts?: boolean; selectedContacts?: boolean; noForwards?: boolean; edited?: boolean; out?: boolean; id: number; date: number; fwdFrom?: Api.TypeStoryFwdHeader; expireDate: number; caption?: string; entities?: Api.TypeMessageEntity[]; media: Api.TypeMessageMedia; mediaAreas?: Api.TypeMediaArea[]; privacy?: Api.TypePrivacyRule[]; views?: Api.TypeStoryViews; sentReaction?: Api.TypeReaction; }
  export interface StoryFwdHeader extends TlObject<'StoryFwdHeader'> { modified?: boolean; from?: Api.TypePeer; fromName?: string; storyId?: number; }
  export interface StoryViews extends TlObject<'StoryViews'> { viewsCount: number; forwardsCount?: number; reactions?: Api.TypeReactionCount[]; reactionsCount?: number; recentViewers?: bigint[]; }
  export interface StoryView extends TlObject<'StoryView'> { blocked?: boolean; blockedMyStoriesFrom?: boolean; userId: bigint; date: number; reaction?: Api.TypeReaction; }
  export interface StoryViewPublicForward extends TlObject<'StoryViewPublicForward'> { blocked?: boolean; blockedMyStoriesFrom?: boolean; message: Api.TypeMessage; }
  export interface StoryViewPublicRepost extends TlObject<'StoryViewPublicRepost'> { blocked?: boolean; blockedMyStoriesFrom?: boolean; peerId: Api.TypePeer; story: Api.TypeStoryItem; }
  export interface MediaAreaCoordinates extends TlObject<'MediaAreaCoordinates'> { x: number; y: number; w: number; h: number; rotation: number; }
  export interface MediaAreaVenue extends TlObject<'MediaAreaVenue'> { coordinates: Api.TypeMediaAreaCoordinates; geo: Api.TypeGeoPoint; title: string; address: string; provider: string; venueId: string; venueType: string; }
  export interface MediaAreaGeoPoint extends TlObject<'MediaAreaGeoPoint'> { coordinates: Api.TypeMediaAreaCoordinates; geo: Api.TypeGeoPoint; }
  export interface MediaAreaSuggestedReaction extends TlObject<'MediaAreaSuggestedReaction'> { dark?: boolean; flipped?: boolean; coordinates: Api.TypeMediaAreaCoordinates; reaction: Api.TypeReaction; }
  export interface MediaAreaChannelPost extends TlObject<'MediaAreaChannelPost'> { coordinates: Api.TypeMediaAreaCoordinates; channelId: bigint; msgId: number; }
  export interface StoriesStealthMode extends TlObject<'StoriesStealthMode'> { activeUntilDate?: number; cooldownUntilDate?: number; }
  export interface PeerStories extends TlObject<'PeerStories'> { peer: Api.TypePeer; maxReadId?: number; stories: Api.TypeStoryItem[]; }
  export interface ExportedStoryLink extends TlObject<'ExportedStoryLink'> { link: string; }
  export interface PostAddress extends TlObject<'PostAddress'> { streetLine1: string; streetLine2: string; city: string; state: string; countryIso2: string; postCode: string; }
  export interface PaymentRequestedInfo extends TlObject<'PaymentRequestedInfo'> { name?: string; phone?: string; email?: string; shippingAddress?: Api.TypePostAddress; }
  export interface LabeledPrice extends TlObject<'LabeledPrice'> { label: string; amount: bigint; }
  export interface Invoice extends TlObject<'Invoice'> { test?: boolean; nameRequested?: boolean; phoneRequested?: boolean; emailRequested?: boolean; shippingAddressRequested?: boolean; flexible?: boolean; phoneToProvider?: boolean; emailToProvider?: boolean; recurring?: boolean; currency: string; prices: Api.TypeLabeledPrice[]; maxTipAmount?: bigint; suggestedTipAmounts?: bigint[]; termsUrl?: string; }
  export interface ShippingOption extends TlObject<'ShippingOption'> { id: string; title: string; prices: Api.TypeLabeledPrice[]; }
  export interface PaymentSavedCredentialsCard extends TlObject<'PaymentSavedCredentialsCard'> { id: string; title: string; }
  export interface PremiumSubscriptionOption extends TlObject<'PremiumSubscriptionOption'> { current?: boolean; canPurchaseUpgrade?: boolean; months: number; currency: string; amount: bigint; botUrl: string; }
  export interface MyBoost extends TlObject<'MyBoost'> { slot: number; peer?: Api.TypePeer; date: number; expires: number; cooldownUntilDate?: number; }
  export interface Boost extends TlObject<'Boost'> { userId?: bigint; expires: number; }
  export interface BotCommand extends TlObject<'BotCommand'> { command: string; description: string; }
  export interface BotInfo extends TlObject<'BotInfo'> { userId?: bigint; description?: string; descriptionPhoto?: Api.TypePhoto; descriptionDocument?: Api.TypeDocument; commands?: Api.TypeBotCommand[]; menuButton?: Api.TypeBotMenuButton; }
  export interface BotMenuButtonDefault extends TlObject<'BotMenuButtonDefault'> {}
  export interface BotMenuButtonCommands extends TlObject<'BotMenuButtonCommands'> {}
  export interface BotMenuButton extends TlObject<'BotMenuButton'> { text: string; url: string; }
  export interface BotAppNotModified extends TlObject<'BotAppNotModified'> {}
  export interface BotApp extends TlObject<'BotApp'> { id: bigint; accessHash: bigint; shortName: string; title: string; description: string; photo: Api.TypePhoto; document?: Api.TypeDocument; }
  export interface BotInlineResult extends TlObject<'BotInlineResult'> { id: string; type: string; title?: string; description?: string; url?: string; thumb?: Api.TypeWebDocument; }
  export interface BotInlineMediaResult extends TlObject<'BotInlineMediaResult'> { id: string; type: string; photo?: Api.TypePhoto; document?: Api.TypeDocument; title?: string; description?: string; }
  export interface InlineBotSwitchPM extends TlObject<'InlineBotSwitchPM'> { text: string; startParam: string; }
  export interface InlineBotWebView extends TlObject<'InlineBotWebView'> { text: string; url: string; }
  export interface AttachMenuBotIcon extends TlObject<'AttachMenuBotIcon'> { name: string; icon: Api.TypeDocument; }
  export interface AttachMenuBot extends TlObject<'AttachMenuBot'> { inactive?: boolean; requestWriteAccess?: boolean; showInAttachMenu?: boolean; showInSideMenu?: boolean; sideMenuDisclaimerNeeded?: boolean; botId: bigint; shortName: string; peerTypes?: Api.TypeAttachMenuPeerType[]; icons: Api.TypeAttachMenuBotIcon[]; }
  export interface AttachMenuPeerTypeSameBotPM extends TlObject<'AttachMenuPeerTypeSameBotPM'> {}
  export interface AttachMenuPeerTypeBotPM extends TlObject<'AttachMenuPeerTypeBotPM'> {}
  export interface AttachMenuPeerTypePM extends TlObject<'AttachMenuPeerTypePM'> {}
  export interface AttachMenuPeerTypeChat extends TlObject<'AttachMenuPeerTypeChat'> {}
  export interface AttachMenuPeerTypeBroadcast extends TlObject<'AttachMenuPeerTypeBroadcast'> {}
  export interface AttachMenuBotsNotModified extends TlObject<'AttachMenuBotsNotModified'> {}
  export interface AttachMenuBots extends TlObject<'AttachMenuBots'> { hash: bigint; bots: Api.TypeAttachMenuBot[]; users: Api.TypeUser[]; }
  export interface AttachMenuBotsBot extends TlObject<'AttachMenuBotsBot'> { bot: Api.TypeAttachMenuBot; users: Api.TypeUser[]; }
  export interface WebViewResultUrl extends TlObject<'WebViewResultUrl'> { queryId: bigint; url: string; }
  export interface SimpleWebViewResultUrl extends TlObject<'SimpleWebViewResultUrl'> { url: string; }
  export interface AppWebViewResultUrl extends TlObject<'AppWebViewResultUrl'> { url: string; }
  export interface UrlAuthResultRequest extends TlObject<'UrlAuthResultRequest'> { requestWriteAccess?: boolean; bot: Api.TypeUser; domain: string; }
  export interface UrlAuthResultAccepted extends TlObject<'UrlAuthResultAccepted'> { url: string; }
  export interface UrlAuthResultDefault extends TlObject<'UrlAuthResultDefault'> {}
  export interface GroupCallDiscarded extends TlObject<'GroupCallDiscarded'> { id: bigint; accessHash: bigint; duration: number; }
  export interface GroupCall extends TlObject<'GroupCall'> { joinMuted?: boolean; canChangeJoinMuted?: boolean; scheduleStartSubscribed?: boolean; canStartVideo?: boolean; id: bigint; accessHash: bigint; participantsCount: number; title?: string; streamDcId?: number; scheduleDate?: number; version: number; }
  export interface GroupCallParticipant extends TlObject<'GroupCallParticipant'> { muted?: boolean; left?: boolean; canSelfUnmute?: boolean; justJoined?: boolean; versioned?: boolean; min?: boolean; mutedByYou?: boolean; volumeByAdmin?: boolean; self?: boolean; videoJoined?: boolean; peer: Api.TypePeer; date: number; source: number; volume?: number; about?: string; raiseHandRating?: bigint; video?: Api.TypeGroupCallParticipantVideo; presentation?: Api.TypeGroupCallParticipantVideo; }
  export interface GroupCallParticipantVideo extends TlObject<'GroupCallParticipantVideo'> { paused?: boolean; endpoint: string; sourceGroups: Api.TypeGroupCallParticipantVideoSourceGroup[]; audioSource?: number; }
  export interface GroupCallParticipantVideoSourceGroup extends TlObject<'GroupCallParticipantVideoSourceGroup'> { semantics: string; sources: number[]; }
  export interface PhoneCallEmpty extends TlObject<'PhoneCallEmpty'> { id: bigint; }
  export interface PhoneCallWaiting extends TlObject<'PhoneCallWaiting'> { video?: boolean; id: bigint; accessHash: bigint; date: number; adminId: bigint; participantId: bigint; protocol: Api.TypePhoneCallProtocol; receiveDate?: number; }
  export interface PhoneCallRequested extends TlObject<'PhoneCallRequested'> { video?: boolean; id: bigint; accessHash: bigint; date: number; adminId: bigint; participantId: bigint; gAHash: Uint8Array<ArrayBuffer>; protocol: Api.TypePhoneCallProtocol; }
  export interface PhoneCallAccepted extends TlObject<'PhoneCallAccepted'> { video?: boolean; id: bigint; accessHash: bigint; date: number; adminId: bigint; participantId: bigint; gB: Uint8Array<ArrayBuffer>; protocol: Api.TypePhoneCallProtocol; }
  export interface PhoneCall extends TlObject<'PhoneCall'> { p2pAllowed?: boolean; video?: boolean; id: bigint; accessHash: bigint; date: number; adminId: bigint; participantId: bigint; gAOrB: Uint8Array<ArrayBuffer>; keyFingerprint: bigint; protocol: Api.TypePhoneCallProtocol; connections: Api.TypePhoneConnection[]; startDate: number; }
  export interface PhoneCallDiscarded extends TlObject<'PhoneCallDiscarded'> { needRating?: boolean; needDebug?: boolean; video?: boolean; id: bigint; reason?: Api.TypePhoneCallDiscardReason; duration?: number; }
  export interface PhoneCallDiscardReasonMissed extends TlObject<'PhoneCallDiscardReasonMissed'> {}
  export interface PhoneCallDiscardReasonDisconnect extends TlObject<'PhoneCallDiscardReasonDisconnect'> {}
  export interface PhoneCallDiscardReasonHangup extends TlObject<'PhoneCallDiscardReasonHangup'> {}
  export interface PhoneCallDiscardReasonBusy extends TlObject<'PhoneCallDiscardReasonBusy'> {}
  export interface PhoneConnection extends TlObject<'PhoneConnection'> { id: bigint; ip: string; ipv6: string; port: number; peerTag: Uint8Array<ArrayBuffer>; }
  export interface PhoneConnectionWebrtc extends TlObject<'PhoneConnectionWebrtc'> { turn?: boolean; stun?: boolean; id: bigint; ip: string; ipv6: string; port: number; username: string; password: string; }
  export interface PhoneCallProtocol extends TlObject<'PhoneCallProtocol'> { udpP2p?: boolean; udpReflector?: boolean; minLayer: number; maxLayer: number; libraryVersions: string[]; }
  export interface ImportedContact extends TlObject<'ImportedContact'> { userId: bigint; clientId: bigint; }
  export interface PeerBlocked extends TlObject<'PeerBlocked'> { peerId: Api.TypePeer; date: number; }
  export interface TopPeer extends TlObject<'TopPeer'> { peer: Api.TypePeer; rating: number; }
  export interface TopPeerCategoryPeers extends TlObject<'TopPeerCategoryPeers'> { peers: Api.TypeTopPeer[]; }
  export interface NotifyPeer extends TlObject<'NotifyPeer'> { peer: Api.TypePeer; }
  export interface NotifyUsers extends TlObject<'NotifyUsers'> {}
  export interface NotifyChats extends TlObject<'NotifyChats'> {}
  export interface NotifyBroadcasts extends TlObject<'NotifyBroadcasts'> {}
  export interface NotifyForumTopic extends TlObject<'NotifyForumTopic'> { peer: Api.TypePeer; topMsgId: number; }
  export interface InputNotifyPeer extends TlObject<'InputNotifyPeer'> { peer: Api.TypeInputPeer; }
  export interface InputNotifyUsers extends TlObject<'InputNotifyUsers'> {}
  export interface InputNotifyChats extends TlObject<'InputNotifyChats'> {}
  export interface InputNotifyBroadcasts extends TlObject<'InputNotifyBroadcasts'> {}
  export interface InputNotifyForumTopic extends TlObject<'InputNotifyForumTopic'> { peer: Api.TypeInputPeer; topMsgId: number; }
  export interface NotificationSoundDefault extends TlObject<'NotificationSoundDefault'> {}
  export interface NotificationSoundNone extends TlObject<'NotificationSoundNone'> {}
  export interface NotificationSoundRingtone extends TlObject<'NotificationSoundRingtone'> { id: bigint; }
  export interface PeerNotifySettings extends TlObject<'PeerNotifySettings'> { showPreviews?: boolean; silent?: boolean; muteUntil?: number; otherSound?: Api.TypeNotificationSound; }
  export interface InputPeerNotifySettings extends TlObject<'InputPeerNotifySettings'> { showPreviews?: boolean; silent?: boolean; muteUntil?: number; }
  export interface PrivacyKeyStatusTimestamp extends TlObject<'PrivacyKeyStatusTimestamp'> {}
  export interface PrivacyKeyChatInvite extends TlObject<'PrivacyKeyChatInvite'> {}
  export interface PrivacyKeyPhoneCall extends TlObject<'PrivacyKeyPhoneCall'> {}
  export interface PrivacyKeyPhoneP2P extends TlObject<'PrivacyKeyPhoneP2P'> {}
  export interface PrivacyKeyForwards extends TlObject<'PrivacyKeyForwards'> {}
  export interface PrivacyKeyProfilePhoto extends TlObject<'PrivacyKeyProfilePhoto'> {}
  export interface PrivacyKeyPhoneNumber extends TlObject<'PrivacyKeyPhoneNumber'> {}
  export interface PrivacyKeyAddedByPhone extends TlObject<'PrivacyKeyAddedByPhone'> {}
  export interface PrivacyKeyVoiceMessages extends TlObject<'PrivacyKeyVoiceMessages'> {}
  export interface PrivacyKeyAbout extends TlObject<'PrivacyKeyAbout'> {}
  export interface InputPrivacyKeyStatusTimestamp extends TlObject<'InputPrivacyKeyStatusTimestamp'> {}
  export interface InputPrivacyKeyChatInvite extends TlObject<'InputPrivacyKeyChatInvite'> {}
  export interface InputPrivacyKeyPhoneCall extends TlObject<'InputPrivacyKeyPhoneCall'> {}
  export interface InputPrivacyKeyPhoneP2P extends TlObject<'InputPrivacyKeyPhoneP2P'> {}
  export interface InputPrivacyKeyForwards extends TlObject<'InputPrivacyKeyForwards'> {}
  export interface InputPrivacyKeyProfilePhoto extends TlObject<'InputPrivacyKeyProfilePhoto'> {}
  export interface InputPrivacyKeyPhoneNumber extends TlObject<'InputPrivacyKeyPhoneNumber'> {}
  export interface InputPrivacyKeyAddedByPhone extends TlObject<'InputPrivacyKeyAddedByPhone'> {}
  export interface InputPrivacyKeyVoiceMessages extends TlObject<'InputPrivacyKeyVoiceMessages'> {}
  export interface InputPrivacyKeyAbout extends TlObject<'InputPrivacyKeyAbout'> {}
  export interface PrivacyValueAllowContacts extends TlObject<'PrivacyValueAllowContacts'> {}
  export interface PrivacyValueAllowAll extends TlObject<'PrivacyValueAllowAll'> {}
  export interface PrivacyValueAllowUsers extends TlObject<'PrivacyValueAllowUsers'> { users: bigint[]; }
  export interface PrivacyValueDisallowContacts extends TlObject<'PrivacyValueDisallowContacts'> {}
  export interface PrivacyValueDisallowAll extends TlObject<'PrivacyValueDisallowAll'> {}
  export interface PrivacyValueDisallowUsers extends TlObject<'PrivacyValueDisallowUsers'> { users: bigint[]; }
  export interface PrivacyValueAllowChatParticipants extends TlObject<'PrivacyValueAllowChatParticipants'> { chats: bigint[]; }
  export interface PrivacyValueDisallowChatParticipants extends TlObject<'PrivacyValueDisallowChatParticipants'> { chats: bigint[]; }
  export interface PrivacyValueAllowCloseFriends extends TlObject<'PrivacyValueAllowCloseFriends'> {}
  export interface InputPrivacyValueAllowContacts extends TlObject<'InputPrivacyValueAllowContacts'> {}
  export interface InputPrivacyValueAllowAll extends TlObject<'InputPrivacyValueAllowAll'> {}
  export interface InputPrivacyValueAllowUsers extends TlObject<'InputPrivacyValueAllowUsers'> { users: Api.TypeInputUser[]; }
  export interface InputPrivacyValueDisallowContacts extends TlObject<'InputPrivacyValueDisallowContacts'> {}
  export interface InputPrivacyValueDisallowAll extends TlObject<'InputPrivacyValueDisallowAll'> {}
  export interface InputPrivacyValueDisallowUsers extends TlObject<'InputPrivacyValueDisallowUsers'> { users: Api.TypeInputUser[]; }
  export interface InputPrivacyValueAllowChatParticipants extends TlObject<'InputPrivacyValueAllowChatParticipants'> { chats: bigint[]; }
  export interface InputPrivacyValueDisallowChatParticipants extends TlObject<'InputPrivacyValueDisallowChatParticipants'> { chats: bigint[]; }
  export interface InputPrivacyValueAllowCloseFriends extends TlObject<'InputPrivacyValueAllowCloseFriends'> {}
  export interface GlobalPrivacySettings extends TlObject<'GlobalPrivacySettings'> { archiveAndMuteNewNoncontactPeers?: boolean; }
  export interface Authorization extends TlObject<'Authorization'> { current?: boolean; officialApp?: boolean; passwordPending?: boolean; encryptedRequestsDisabled?: boolean; callRequestsDisabled?: boolean; unconfirmed?: boolean; hash: bigint; deviceModel: string; platform: string; systemVersion: string; appName: string; appVersion: string; dateCreated: number; dateActive: number; ip: string; country: string; region: string; }
  export interface WebAuthorization extends TlObject<'WebAuthorization'> { hash: bigint; botId: bigint; domain: string; browser: string; platform: string; dateCreated: number; dateActive: number; ip: string; region: string; }
  export interface WallPaper extends TlObject<'WallPaper'> { pattern?: boolean; slug: string; document: Api.TypeDocument; }
  export interface WallPaperNoFile extends TlObject<'WallPaperNoFile'> { id: bigint; }
  export interface WallPaperSettings extends TlObject<'WallPaperSettings'> {}
  export interface CodeSettings extends TlObject<'CodeSettings'> {}
  export interface PasswordKdfAlgoUnknown extends TlObject<'PasswordKdfAlgoUnknown'> {}
  export interface PasswordKdfAlgoSHA256SHA256PBKDF2HMACSHA512iter100000SHA256ModPow extends TlObject<'PasswordKdfAlgoSHA256SHA256PBKDF2HMACSHA512iter100000SHA256ModPow'> { salt1: Uint8Array<ArrayBuffer>; salt2: Uint8Array<ArrayBuffer>; g: number; p: Uint8Array<ArrayBuffer>; }
  export interface InputCheckPasswordEmpty extends TlObject<'InputCheckPasswordEmpty'> {}
  export interface InputCheckPasswordSRP extends TlObject<'InputCheckPasswordSRP'> { srpId: bigint; A: Uint8Array<ArrayBuffer>; M1: Uint8Array<ArrayBuffer>; }
  export interface Config extends TlObject<'Config'> { expires: number; maxGroupSize: number; gifSearchUsername?: string; defaultReaction?: Api.TypeReaction; autologinToken?: string; }
  export interface NearestDc extends TlObject<'NearestDc'> { country: string; }
  export interface JsonNull extends TlObject<'JsonNull'> {}
  export interface JsonBool extends TlObject<'JsonBool'> { value: boolean; }
  export interface JsonNumber extends TlObject<'JsonNumber'> { value: number; }
  export interface JsonString extends TlObject<'JsonString'> { value: string; }
  export interface JsonArray extends TlObject<'JsonArray'> { value: Api.TypeJSONValue[]; }
  export interface JsonObject extends TlObject<'JsonObject'> { value: Api.TypeJSONObjectValue[]; }
  export interface JsonObjectValue extends TlObject<'JsonObjectValue'> { key: string; value: Api.TypeJSONValue; }
  export interface LangPackString extends TlObject<'LangPackString'> { key: string; value: string; }
  export interface LangPackStringPluralized extends TlObject<'LangPackStringPluralized'> { key: string; zeroValue?: string; oneValue?: string; twoValue?: string; fewValue?: string; manyValue?: string; otherValue: string; }
  export interface LangPackStringDeleted extends TlObject<'LangPackStringDeleted'> { key: string; }
  export interface LangPackDifference extends TlObject<'LangPackDifference'> { langCode: string; strings: Api.TypeLangPackString[]; }
  export interface LangPackLanguage extends TlObject<'LangPackLanguage'> { official?: boolean; rtl?: boolean; beta?: boolean; name: string; nativeName: string; langCode: string; baseLangCode?: string; pluralCode: string; stringsCount: number; translatedCount: number; translationsUrl: string; }
  export interface StatsDateRangeDays extends TlObject<'StatsDateRangeDays'> { minDate: number; maxDate: number; }
  export interface StatsAbsValueAndPrev extends TlObject<'StatsAbsValueAndPrev'> { current: number; previous: number; }
  export interface StatsPercentValue extends TlObject<'StatsPercentValue'> { part: number; total: number; }
  export interface StatsGraphAsync extends TlObject<'StatsGraphAsync'> { token: string; }
  export interface StatsGraphError extends TlObject<'StatsGraphError'> { error: string; }
  export interface StatsGraph extends TlObject<'StatsGraph'> { json: Api.TypeDataJSON; zoomToken?: string; }
  export interface PostInteractionCountersMessage extends TlObject<'PostInteractionCountersMessage'> { msgId: number; views: number; forwards: number; reactions: number; }
  export interface PostInteractionCountersStory extends TlObject<'PostInteractionCountersStory'> { storyId: number; views: number; forwards: number; reactions: number; }
  export interface PublicForwardMessage extends TlObject<'PublicForwardMessage'> { message: Api.TypeMessage; }
  export interface PublicForwardStory extends TlObject<'PublicForwardStory'> { peer: Api.TypePeer; story: Api.TypeStoryItem; }
  export interface ChannelMessagesFilterEmpty extends TlObject<'ChannelMessagesFilterEmpty'> {}
  export interface UpdatesTooLong extends TlObject<'UpdatesTooLong'> {}
  export interface UpdateShortMessage extends TlObject<'UpdateShortMessage'> { out?: boolean; mentioned?: boolean; mediaUnread?: boolean; silent?: boolean; id: number; userId: bigint; message: string; pts: number; ptsCount: number; date: number; fwdFrom?: Api.TypeMessageFwdHeader; viaBotId?: bigint; replyTo?: Api.TypeMessageReplyHeader; entities?: Api.TypeMessageEntity[]; }
  export interface UpdateShortChatMessage extends TlObject<'UpdateShortChatMessage'> { out?: boolean; mentioned?: boolean; mediaUnread?: boolean; silent?: boolean; id: number; fromId: bigint; chatId: bigint; message: string; pts: number; ptsCount: number; date: number; fwdFrom?: Api.TypeMessageFwdHeader; viaBotId?: bigint; replyTo?: Api.TypeMessageReplyHeader; entities?: Api.TypeMessageEntity[]; }
  export interface UpdateShort extends TlObject<'UpdateShort'> { update: Api.TypeUpdate; date: number; }
  export interface UpdatesCombined extends TlObject<'UpdatesCombined'> { updates: Api.TypeUpdate[]; users: Api.TypeUser[]; chats: Api.TypeChat[]; date: number; seqStart: number; seq: number; }
  export interface Updates extends TlObject<'Updates'> { updates: Api.TypeUpdate[]; users: Api.TypeUser[]; chats: Api.TypeChat[]; date: number; seq: number; }
  export interface UpdateShortSentMessage extends TlObject<'UpdateShortSentMessage'> { out?: boolean; id: number; pts: number; ptsCount: number; date: number; media?: Api.TypeMessageMedia; entities?: Api.TypeMessageEntity[]; }
  export interface UpdateNewMessage extends TlObject<'UpdateNewMessage'> { message: Api.TypeMessage; pts: number; ptsCount: number; }
  export interface UpdateNewChannelMessage extends TlObject<'UpdateNewChannelMessage'> { message: Api.TypeMessage; pts: number; ptsCount: number; }
  export interface UpdateNewScheduledMessage extends TlObject<'UpdateNewScheduledMessage'> { message: Api.TypeMessage; }
  export interface UpdateEditMessage extends TlObject<'UpdateEditMessage'> { message: Api.TypeMessage; pts: number; ptsCount: number; }
  export interface UpdateEditChannelMessage extends TlObject<'UpdateEditChannelMessage'> { message: Api.TypeMessage; pts: number; ptsCount: number; }
  export interface UpdateMessageID extends TlObject<'UpdateMessageID'> { id: number; randomId: bigint; }
  export interface UpdateMessageReactions extends TlObject<'UpdateMessageReactions'> { peer: Api.TypePeer; msgId: number; reactions: Api.TypeMessageReactions; }
  export interface UpdateMessageExtendedMedia extends TlObject<'UpdateMessageExtendedMedia'> { peer: Api.TypePeer; msgId: number; extendedMedia: Api.TypeMessageExtendedMedia; }
  export interface UpdateDeleteMessages extends TlObject<'UpdateDeleteMessages'> { messages: number[]; pts: number; ptsCount: number; }
  export interface UpdateDeleteScheduledMessages extends TlObject<'UpdateDeleteScheduledMessages'> { peer: Api.TypePeer; messages: number[]; }
  export interface UpdateDeleteChannelMessages extends TlObject<'UpdateDeleteChannelMessages'> { channelId: bigint; messages: number[]; pts: number; ptsCount: number; }
  export interface UpdateReadMessagesContents extends TlObject<'UpdateReadMessagesContents'> { messages: number[]; pts: number; ptsCount: number; }
  export interface UpdateChannelReadMessagesContents extends TlObject<'UpdateChannelReadMessagesContents'> { channelId: bigint; messages: number[]; }
  export interface UpdateMessagePoll extends TlObject<'UpdateMessagePoll'> { pollId: bigint; poll?: Api.TypePoll; results: Api.TypePollResults; }
  export interface UpdateMessagePollVote extends TlObject<'UpdateMessagePollVote'> { pollId: bigint; peer: Api.TypePeer; options: Uint8Array<ArrayBuffer>[]; }
  export interface UpdateChannelMessageViews extends TlObject<'UpdateChannelMessageViews'> { channelId: bigint; id: number; views: number; }
  export interface UpdatePinnedMessages extends TlObject<'UpdatePinnedMessages'> { pinned?: boolean; peer: Api.TypePeer; messages: number[]; pts: number; ptsCount: number; }
  export interface UpdatePinnedChannelMessages extends TlObject<'UpdatePinnedChannelMessages'> { pinned?: boolean; channelId: bigint; messages: number[]; pts: number; ptsCount: number; }
  export interface UpdateDraftMessage extends TlObject<'UpdateDraftMessage'> { peer: Api.TypePeer; topMsgId?: number; draft: Api.TypeDraftMessage; }
  export interface UpdateTranscribedAudio extends TlObject<'UpdateTranscribedAudio'> { pending?: boolean; transcriptionId: bigint; text: string; }
  export interface UpdateServiceNotification extends TlObject<'UpdateServiceNotification'> { popup?: boolean; inboxDate?: number; type: string; message: string; media: Api.TypeMessageMedia; entities: Api.TypeMessageEntity[]; }
  export interface UpdateReadHistoryInbox extends TlObject<'UpdateReadHistoryInbox'> { peer: Api.TypePeer; maxId: number; stillUnreadCount: number; pts: number; ptsCount: number; }
  export interface UpdateReadHistoryOutbox extends TlObject<'UpdateReadHistoryOutbox'> { peer: Api.TypePeer; maxId: number; pts: number; ptsCount: number; }
  export interface UpdateReadChannelInbox extends TlObject<'UpdateReadChannelInbox'> { channelId: bigint; maxId: number; stillUnreadCount: number; pts: number; }
  export interface UpdateReadChannelOutbox extends TlObject<'UpdateReadChannelOutbox'> { channelId: bigint; maxId: number; }
  export interface UpdateReadChannelDiscussionInbox extends TlObject<'UpdateReadChannelDiscussionInbox'> { channelId: bigint; topMsgId: number; readMaxId: number; }
  export interface UpdateReadChannelDiscussionOutbox extends TlObject<'UpdateReadChannelDiscussionOutbox'> { channelId: bigint; topMsgId: number; readMaxId: number; }
  export interface UpdateChannelTooLong extends TlObject<'UpdateChannelTooLong'> { channelId: bigint; pts?: number; }
  export interface UpdateChannel extends TlObject<'UpdateChannel'> { channelId: bigint; }
  export interface UpdateDialogPinned extends TlObject<'UpdateDialogPinned'> { pinned?: boolean; peer: Api.TypeDialogPeer; }
  export interface UpdatePinnedDialogs extends TlObject<'UpdatePinnedDialogs'> { folderId?: number; order?: Api.TypeDialogPeer[]; }
  export interface UpdateDialogUnreadMark extends TlObject<'UpdateDialogUnreadMark'> { unread?: boolean; peer: Api.TypeDialogPeer; }
  export interface UpdateFolderPeers extends TlObject<'UpdateFolderPeers'> { folderPeers: Api.TypeFolderPeer[]; pts: number; ptsCount: number; }
  export interface UpdateDialogFilter extends TlObject<'UpdateDialogFilter'> { id: number; filter?: Api.TypeDialogFilter; }
  export interface UpdateDialogFilterOrder extends TlObject<'UpdateDialogFilterOrder'> { order: number[]; }
  export interface UpdateChatParticipants extends TlObject<'UpdateChatParticipants'> { participants: Api.TypeChatParticipants; }
  export interface UpdateChatParticipantAdd extends TlObject<'UpdateChatParticipantAdd'> { chatId: bigint; userId: bigint; inviterId: bigint; date: number; }
  export interface UpdateChatParticipantDelete extends TlObject<'UpdateChatParticipantDelete'> { chatId: bigint; userId: bigint; }
  export interface UpdateChatDefaultBannedRights extends TlObject<'UpdateChatDefaultBannedRights'> { peer: Api.TypePeer; defaultBannedRights: Api.TypeChatBannedRights; }
  export interface UpdatePendingJoinRequests extends TlObject<'UpdatePendingJoinRequests'> { peer: Api.TypePeer; requestsPending: number; recentRequesters: bigint[]; }
  export interface UpdateGroupInvitePrivacyForbidden extends TlObject<'UpdateGroupInvitePrivacyForbidden'> { userId: bigint; }
  export interface UpdateChannelPinnedTopic extends TlObject<'UpdateChannelPinnedTopic'> { pinned?: boolean; channelId: bigint; topicId: number; }
  export interface UpdateChannelPinnedTopics extends TlObject<'UpdateChannelPinnedTopics'> { channelId: bigint; order?: number[]; }
  export interface UpdateChannelViewForumAsMessages extends TlObject<'UpdateChannelViewForumAsMessages'> { channelId: bigint; enabled: boolean; }
  export interface UpdateUserTyping extends TlObject<'UpdateUserTyping'> { userId: bigint; action: Api.TypeSendMessageAction; }
  export interface UpdateChatUserTyping extends TlObject<'UpdateChatUserTyping'> { chatId: bigint; fromId: Api.TypePeer; action: Api.TypeSendMessageAction; }
  export interface UpdateChannelUserTyping extends TlObject<'UpdateChannelUserTyping'> { channelId: bigint; topMsgId?: number; fromId: Api.TypePeer; action: Api.TypeSendMessageAction; }
  export interface UpdateNotifySettings extends TlObject<'UpdateNotifySettings'> { peer: Api.TypeNotifyPeer; notifySettings: Api.TypePeerNotifySettings; }
  export interface UpdateUser extends TlObject<'UpdateUser'> { userId: bigint; }
  export interface UpdateUserStatus extends TlObject<'UpdateUserStatus'> { userId: bigint; status: Api.TypeUserStatus; }
  export interface UpdateUserEmojiStatus extends TlObject<'UpdateUserEmojiStatus'> { userId: bigint; emojiStatus: Api.TypeEmojiStatus; }
  export interface UpdateUserName extends TlObject<'UpdateUserName'> { userId: bigint; firstName: string; lastName: string; usernames: Api.TypeUsername[]; }
  export interface UpdateUserPhone extends TlObject<'UpdateUserPhone'> { userId: bigint; phone: string; }
  export interface UpdatePeerSettings extends TlObject<'UpdatePeerSettings'> { peer: Api.TypePeer; settings: Api.TypePeerSettings; }
  export interface UpdatePeerBlocked extends TlObject<'UpdatePeerBlocked'> { blocked?: boolean; blockedMyStoriesFrom?: boolean; peerId: Api.TypePeer; }
  export interface UpdatePrivacy extends TlObject<'UpdatePrivacy'> { key: Api.TypePrivacyKey; rules: Api.TypePrivacyRule[]; }
  export interface UpdateNewAuthorization extends TlObject<'UpdateNewAuthorization'> { unconfirmed?: boolean; hash: bigint; date?: number; device?: string; location?: string; }
  export interface UpdateLoginToken extends TlObject<'UpdateLoginToken'> {}
  export interface UpdateMoveStickerSetToTop extends TlObject<'UpdateMoveStickerSetToTop'> { masks?: boolean; emojis?: boolean; stickerset: bigint; }
  export interface UpdateStickerSetsOrder extends TlObject<'UpdateStickerSetsOrder'> { masks?: boolean; emojis?: boolean; order: bigint[]; }
  export interface UpdateStickerSets extends TlObject<'UpdateStickerSets'> { masks?: boolean; emojis?: boolean; }
  export interface UpdateNewStickerSet extends TlObject<'UpdateNewStickerSet'> { stickerset: Api.messages.TypeStickerSet; }
  export interface UpdateGroupCall extends TlObject<'UpdateGroupCall'> { call: Api.TypeGroupCall; }
  export interface UpdateGroupCallConnection extends TlObject<'UpdateGroupCallConnection'> { presentation?: boolean; params: Api.TypeDataJSON; }
  export interface UpdateGroupCallParticipants extends TlObject<'UpdateGroupCallParticipants'> { call: Api.TypeInputGroupCall; participants: Api.TypeGroupCallParticipant[]; }
  export interface UpdatePhoneCall extends TlObject<'UpdatePhoneCall'> { phoneCall: Api.TypePhoneCall; }
  export interface UpdatePhoneCallSignalingData extends TlObject<'UpdatePhoneCallSignalingData'> { phoneCallId: bigint; data: Uint8Array<ArrayBuffer>; }
  export interface UpdateStory extends TlObject<'UpdateStory'> { peer: Api.TypePeer; story: Api.TypeStoryItem; }
  export interface UpdateReadStories extends TlObject<'UpdateReadStories'> { peer: Api.TypePeer; maxId: number; }
  export interface UpdateSentStoryReaction extends TlObject<'UpdateSentStoryReaction'> { peer: Api.TypePeer; storyId: number; reaction: Api.TypeReaction; }
  export interface UpdateStoriesStealthMode extends TlObject<'UpdateStoriesStealthMode'> { stealthMode: Api.TypeStoriesStealthMode; }
  export interface UpdateWebViewResultSent extends TlObject<'UpdateWebViewResultSent'> { queryId: bigint; }
  export interface UpdateBotMenuButton extends TlObject<'UpdateBotMenuButton'> { botId: bigint; button: Api.TypeBotMenuButton; }
  export interface UpdateConfig extends TlObject<'UpdateConfig'> {}
  export interface UpdateContactsReset extends TlObject<'UpdateContactsReset'> {}
  export interface UpdateFavedStickers extends TlObject<'UpdateFavedStickers'> {}
  export interface UpdateRecentStickers extends TlObject<'UpdateRecentStickers'> {}
  export interface UpdateSavedGifs extends TlObject<'UpdateSavedGifs'> {}
  export interface UpdateRecentReactions extends TlObject<'UpdateRecentReactions'> {}
  export interface UpdateRecentEmojiStatuses extends TlObject<'UpdateRecentEmojiStatuses'> {}
  export interface UpdateAttachMenuBots extends TlObject<'UpdateAttachMenuBots'> {}
  export interface InvokeAfterMsg extends TlRequest<unknown, 'InvokeAfterMsg'> { msgId: bigint; query: TlObject; }
  export interface InitConnection extends TlRequest<unknown, 'InitConnection'> { apiId: number; deviceModel: string; systemVersion: string; appVersion: string; systemLangCode: string; langPack: string; langCode: string; query: TlObject; }
  export interface InvokeWithLayer extends TlRequest<unknown, 'InvokeWithLayer'> { layer: number; query: TlObject; }
  export type TypeResPQ = ResPQ;
  export type TypePQInnerData = PQInnerData | PQInnerDataDc | PQInnerDataTemp | PQInnerDataTempDc;
  export type TypeServerDHParams = ServerDHParamsFail | ServerDHParamsOk;
  export type TypeServerDHInnerData = ServerDHInnerData;
  export type TypeClientDHInnerData = ClientDHInnerData;
  export type TypeSetClientDHParamsAnswer = DhGenOk | DhGenRetry | DhGenFail;
  export type TypeDestroyAuthKeyRes = DestroyAuthKeyOk | DestroyAuthKeyNone | DestroyAuthKeyFail;
  export type TypeMsgsAck = MsgsAck;
  export type TypeBadMsgNotification = BadMsgNotification | BadServerSalt;
  export type TypeMsgsStateReq = MsgsStateReq;
  export type TypeMsgsStateInfo = MsgsStateInfo;
  export type TypeMsgsAllInfo = MsgsAllInfo;
  export type TypeMsgDetailedInfo = MsgDetailedInfo | MsgNewDetailedInfo;
  export type TypeMsgResendReq = MsgResendReq;
  export type TypeRpcError = RpcError;
  export type TypeRpcDropAnswer = RpcAnswerUnknown | RpcAnswerDroppedRunning | RpcAnswerDropped;
  export type TypeFutureSalt = FutureSalt;
  export type TypeFutureSalts = FutureSalts;
  export type TypePong = Pong;
  export type TypeDestroySessionRes = DestroySessionOk | DestroySessionNone;
  export type TypeNewSession = NewSessionCreated;
  export type TypeHttpWait = HttpWait;
  export type TypeIpPort = IpPort | IpPortSecret;
  export type TypeAccessPointRule = AccessPointRule;
  export type TypeTlsClientHello = TlsClientHello;
  export type TypeTlsBlock = TlsBlockString | TlsBlockRandom | TlsBlockZero | TlsBlockDomain | TlsBlockGrease | TlsBlockScope;
  export type TypeInputPeer = InputPeerEmpty | InputPeerSelf | InputPeerChat | InputPeerUser | InputPeerChannel;
  export type TypeInputUser = InputUserEmpty | InputUserSelf | InputUser;
  export type TypeInputChannel = InputChannelEmpty | InputChannel;
  export type TypeInputPhoto = InputPhotoEmpty | InputPhoto;
  export type TypeInputDocument = InputDocumentEmpty | InputDocument;
  export type TypeInputGeoPoint = InputGeoPointEmpty | InputGeoPoint;
  export type TypeInputFile = InputFile | InputFileBig;
  export type TypeInputFileLocation = InputPhotoFileLocation | InputDocumentFileLocation | InputPeerPhotoFileLocation | InputStickerSetThumb;
  export type TypeInputWebFileLocation = InputWebFileLocation | InputWebFileGeoPointLocation;
  export type TypeInputMessage = InputMessageID;
  export type TypeInputDialogPeer = InputDialogPeer;
  export type TypeInputFolderPeer = InputFolderPeer;
  export type TypeInputContact = InputPhoneContact;
  export type TypeInputChatPhoto = InputChatUploadedPhoto | InputChatPhoto | InputChatPhotoEmpty;
  export type TypeInputStickerSet = InputStickerSetEmpty | InputStickerSetID | InputStickerSetShortName | InputStickerSetAnimatedEmoji | InputStickerSetAnimatedEmojiAnimations | InputStickerSetEmojiGenericAnimations | InputStickerSetPremiumGifts | InputStickerSetEmojiDefaultTopicIcons | InputStickerSetEmojiDefaultStatuses;
  export type TypeInputGroupCall = InputGroupCall;
  export type TypeInputPhoneCall = InputPhoneCall;
  export type TypeInputBotApp = InputBotAppID | InputBotAppShortName;
  export type TypeInputInvoice = InputInvoiceMessage | InputInvoiceSlug;
  export type TypeInputPaymentCredentials = InputPaymentCredentials | InputPaymentCredentialsSaved;
  export type TypeInputChatlist = InputChatlistDialogFilter;
  export type TypeInputMedia = InputMediaUploadedPhoto | InputMediaPhoto | InputMediaUploadedDocument | InputMediaDocument | InputMediaContact | InputMediaPoll | InputMediaStory;
  export type TypeInputSingleMedia = InputSingleMedia;
  export type TypeInputReplyTo = InputReplyToMessage | InputReplyToStory;
  export type TypePeer = PeerUser | PeerChat | PeerChannel;
  export type TypeUser = UserEmpty | User;
  export type TypeUserProfilePhoto = UserProfilePhotoEmpty | UserProfilePhoto;
  export type TypeUserStatus = UserStatusEmpty | UserStatusOnline | UserStatusOffline | UserStatusRecently | UserStatusLastWeek | UserStatusLastMonth;
  export type TypeUsername = Username;
  export type TypeRestrictionReason = RestrictionReason;
  export type TypeEmojiStatus = EmojiStatusEmpty | EmojiStatus | EmojiStatusUntil;
  export type TypePeerColor = PeerColor;
  export type TypeChat = ChatEmpty | Chat | ChatForbidden | Channel | ChannelForbidden;
  export type TypeChatPhoto = ChatPhotoEmpty | ChatPhoto;
  export type TypeChatAdminRights = ChatAdminRights;
  export type TypeChatBannedRights = ChatBannedRights;
  export type TypeChatParticipants = ChatParticipantsForbidden | ChatParticipants;
  export type TypeChatParticipant = ChatParticipant | ChatParticipantCreator | ChatParticipantAdmin;
  export type TypeChannelParticipant = ChannelParticipant | ChannelParticipantSelf | ChannelParticipantCreator | ChannelParticipantAdmin | ChannelParticipantBanned | ChannelParticipantLeft;
  export type TypeChannelParticipantsFilter = ChannelParticipantsRecent | ChannelParticipantsAdmins | ChannelParticipantsKicked;
  export type TypeSendAsPeer = SendAsPeer;
  export type TypeChatFull = ChatFull | ChannelFull;
  export type TypeUserFull = UserFull;
  export type TypePremiumGiftOption = PremiumGiftOption;
  export type TypePeerSettings = PeerSettings;
  export type TypeMessage = MessageEmpty | Message | MessageService;
  export type TypeMessageFwdHeader = MessageFwdHeader;
  export type TypeMessageReplyHeader = MessageReplyHeader | MessageReplyStoryHeader;
  export type TypeMessageReplies = MessageReplies;
  export type TypeMessageViews = MessageViews;
  export type TypeDraftMessage = DraftMessageEmpty | DraftMessage;
  export type TypeTextWithEntities = TextWithEntities;
  export type TypeDataJSON = DataJSON;
  export type TypeMessageEntity = MessageEntityUnknown | MessageEntityMention | MessageEntityHashtag | MessageEntityBotCommand | MessageEntityUrl | MessageEntityEmail | MessageEntityBold | MessageEntityItalic | MessageEntityCode | MessageEntityPre | MessageEntityTextUrl | MessageEntityMentionName | InputMessageEntityMentionName | MessageEntityPhone | MessageEntityCashtag | MessageEntityUnderline | MessageEntityStrike | MessageEntityBlockquote | MessageEntitySpoiler | MessageEntityCustomEmoji;
  export type TypeMessageAction = MessageActionEmpty | MessageActionChatCreate | MessageActionChatEditTitle | MessageActionChatEditPhoto | MessageActionChatDeletePhoto | MessageActionChatAddUser | MessageActionChatDeleteUser | MessageActionChatJoinedByLink | MessageActionChatJoinedByRequest | MessageActionChannelCreate | MessageActionChatMigrateTo | MessageActionChannelMigrateFrom | MessageActionPinMessage | MessageActionHistoryClear | MessageActionGameScore | MessageActionPaymentSent | MessageActionPhoneCall | MessageActionScreenshotTaken | MessageActionCustomAction | MessageActionBotAllowed | MessageActionContactSignUp | MessageActionGroupCall | MessageActionInviteToGroupCall | MessageActionWebViewDataSent | MessageActionGiftPremium | MessageActionTopicCreate | MessageActionTopicEdit | MessageActionSuggestProfilePhoto | MessageActionGiveawayLaunch | MessageActionGiftCode | MessageActionGiveawayResults;
  export type TypeMessageMedia = MessageMediaEmpty | MessageMediaPhoto | MessageMediaDocument | MessageMediaWebPage | MessageMediaGeo | MessageMediaGeoLive | MessageMediaVenue | MessageMediaContact | MessageMediaPoll | MessageMediaGame | MessageMediaInvoice | MessageMediaStory | MessageMediaGiveaway | MessageMediaGiveawayResults | MessageMediaUnsupported;
  export type TypeMessageExtendedMedia = MessageExtendedMediaPreview | MessageExtendedMedia;
  export type TypeWebPage = WebPageEmpty | WebPagePending | WebPage;
  export type TypeWebPageAttribute = WebPageAttributeStory;
  export type TypeGeoPoint = GeoPointEmpty | GeoPoint;
  export type TypeGame = Game;
  export type TypePoll = Poll;
  export type TypePollAnswer = PollAnswer;
  export type TypePollResults = PollResults;
  export type TypePollAnswerVoters = PollAnswerVoters;
  export type TypeReplyMarkup = ReplyKeyboardHide | ReplyKeyboardForceReply | ReplyKeyboardMarkup | ReplyInlineMarkup;
  export type TypeKeyboardButtonRow = KeyboardButtonRow;
  export type TypeKeyboardButton = KeyboardButton | KeyboardButtonUrl | KeyboardButtonCallback | KeyboardButtonRequestPhone | KeyboardButtonRequestGeoLocation | KeyboardButtonRequestPoll | KeyboardButtonSwitchInline | KeyboardButtonGame | KeyboardButtonBuy | KeyboardButtonUrlAuth | KeyboardButtonUserProfile | KeyboardButtonWebView | KeyboardButtonSimpleWebView;
  export type TypeMessagePeerVote = MessagePeerVote;
  export type TypeReadParticipantDate = ReadParticipantDate;
  export type TypeSponsoredMessage = SponsoredMessage;
  export type TypeSponsoredWebPage = SponsoredWebPage;
  export type TypeMessagesFilter = InputMessagesFilterEmpty | InputMessagesFilterPhotoVideo | InputMessagesFilterDocument | InputMessagesFilterUrl | InputMessagesFilterMusic | InputMessagesFilterRoundVoice | InputMessagesFilterChatPhotos | InputMessagesFilterPinned;
  export type TypeSendMessageAction = SendMessageTypingAction | SendMessageCancelAction | SendMessageRecordVideoAction | SendMessageUploadVideoAction | SendMessageRecordAudioAction | SendMessageUploadAudioAction | SendMessageUploadPhotoAction | SendMessageUploadDocumentAction | SendMessageGeoLocationAction | SendMessageChooseContactAction | SendMessageGamePlayAction | SendMessageRecordRoundAction | SendMessageUploadRoundAction | SpeakingInGroupCallAction | SendMessageChooseStickerAction | SendMessageEmojiInteraction | SendMessageEmojiInteractionSeen;
  export type TypeReportReason = InputReportReasonSpam | InputReportReasonViolence | InputReportReasonPornography | InputReportReasonChildAbuse | InputReportReasonOther | InputReportReasonCopyright | InputReportReasonGeoIrrelevant | InputReportReasonFake | InputReportReasonIllegalDrugs | InputReportReasonPersonalDetails;
  export type TypePhoto = PhotoEmpty | Photo;
  export type TypePhotoSize = PhotoSizeEmpty | PhotoSize | PhotoCachedSize | PhotoStrippedSize | PhotoSizeProgressive | PhotoPathSize;
  export type TypeVideoSize = VideoSize | VideoSizeEmojiMarkup;
  export type TypeDocument = DocumentEmpty | Document;
  export type TypeDocumentAttribute = DocumentAttributeImageSize | DocumentAttributeAnimated | DocumentAttributeSticker | DocumentAttributeVideo | DocumentAttributeAudio | DocumentAttributeFilename | DocumentAttributeCustomEmoji;
  export type TypeWebDocument = WebDocument | WebDocumentNoProxy;
  export type TypeStickerSet = StickerSet;
  export type TypeStickerPack = StickerPack;
  export type TypeStickerSetCovered = StickerSetCovered | StickerSetMultiCovered | StickerSetFullCovered | StickerSetNoCovered;
  export type TypeEmojiKeyword = EmojiKeyword | EmojiKeywordDeleted;
  export type TypeEmojiKeywordsDifference = EmojiKeywordsDifference;
  export type TypeReaction = ReactionEmpty | ReactionEmoji | ReactionCustomEmoji;
  export type TypeReactionCount = ReactionCount;
  export type TypeMessageReactions = MessageReactions;
  export type TypeMessagePeerReaction = MessagePeerReaction;
  export type TypeAvailableReaction = AvailableReaction;
  export type TypeChatReactions = ChatReactionsNone | ChatReactionsAll | ChatReactionsSome;
  export type TypeDialog = Dialog | DialogFolder;
  export type TypeFolder = Folder;
  export type TypeDialogPeer = DialogPeer | DialogPeerFolder;
  export type TypeFolderPeer = FolderPeer;
  export type TypeDialogFilter = DialogFilter | DialogFilterDefault | DialogFilterChatlist;
  export type TypeDialogFilterSuggested = DialogFilterSuggested;
  export type TypeExportedChatlistInvite = ExportedChatlistInvite;
  export type TypeForumTopic = ForumTopicDeleted | ForumTopic;
  export type TypeExportedChatInvite = ChatInviteExported | ChatInvitePublicJoinRequests;
  export type TypeChatInvite = ChatInviteAlready | ChatInvite | ChatInvitePeek;
  export type TypeChatInviteImporter = ChatInviteImporter;
  export type TypeStoryItem = StoryItemDeleted | StoryItemSkipped | StoryItem;
  export type TypeStoryFwdHeader = StoryFwdHeader;
  export type TypeStoryViews = StoryViews;
  export type TypeStoryView = StoryView | StoryViewPublicForward | StoryViewPublicRepost;
  export type TypeMediaAreaCoordinates = MediaAreaCoordinates;
  export type TypeMediaArea = MediaAreaVenue | MediaAreaGeoPoint | MediaAreaSuggestedReaction | MediaAreaChannelPost;
  export type TypeStoriesStealthMode = StoriesStealthMode;
  export type TypePeerStories = PeerStories;
  export type TypeExportedStoryLink = ExportedStoryLink;
  export type TypePostAddress = PostAddress;
  export type TypePaymentRequestedInfo = PaymentRequestedInfo;
  export type TypeLabeledPrice = LabeledPrice;
  export type TypeInvoice = Invoice;
  export type TypeShippingOption = ShippingOption;
  export type TypePaymentSavedCredentials = PaymentSavedCredentialsCard;
  export type TypePremiumSubscriptionOption = PremiumSubscriptionOption;
  export type TypeMyBoost = MyBoost;
  export type TypeBoost = Boost;
  export type TypeBotCommand = BotCommand;
  export type TypeBotInfo = BotInfo;
  export type TypeBotMenuButton = BotMenuButtonDefault | BotMenuButtonCommands | BotMenuButton;
  export type TypeBotApp = BotAppNotModified | BotApp;
  export type TypeBotInlineResult = BotInlineResult | BotInlineMediaResult;
  export type TypeInlineBotSwitchPM = InlineBotSwitchPM;
  export type TypeInlineBotWebView = InlineBotWebView;
  export type TypeAttachMenuBotIcon = AttachMenuBotIcon;
  export type TypeAttachMenuBot = AttachMenuBot;
  export type TypeAttachMenuPeerType = AttachMenuPeerTypeSameBotPM | AttachMenuPeerTypeBotPM | AttachMenuPeerTypePM | AttachMenuPeerTypeChat | AttachMenuPeerTypeBroadcast;
  export type TypeAttachMenuBots = AttachMenuBotsNotModified | AttachMenuBots;
  export type TypeAttachMenuBotsBot = AttachMenuBotsBot;
  export type TypeWebViewResult = WebViewResultUrl;
  export type TypeSimpleWebViewResult = SimpleWebViewResultUrl;
  export type TypeAppWebViewResult = AppWebViewResultUrl;
  export type TypeUrlAuthResult = UrlAuthResultRequest | UrlAuthResultAccepted | UrlAuthResultDefault;
  export type TypeGroupCall = GroupCallDiscarded | GroupCall;
  export type TypeGroupCallParticipant = GroupCallParticipant;
  export type TypeGroupCallParticipantVideo = GroupCallParticipantVideo;
  export type TypeGroupCallParticipantVideoSourceGroup = GroupCallParticipantVideoSourceGroup;
  export type TypePhoneCall = PhoneCallEmpty | PhoneCallWaiting | PhoneCallRequested | PhoneCallAccepted | PhoneCall | PhoneCallDiscarded;
  export type TypePhoneCallDiscardReason = PhoneCallDiscardReasonMissed | PhoneCallDiscardReasonDisconnect | PhoneCallDiscardReasonHangup | PhoneCallDiscardReasonBusy;
  export type TypePhoneConnection = PhoneConnection | PhoneConnectionWebrtc;
  export type TypePhoneCallProtocol = PhoneCallProtocol;
  export type TypeImportedContact = ImportedContact;
  export type TypePeerBlocked = PeerBlocked;
  export type TypeTopPeer = TopPeer;
  export type TypeTopPeerCategoryPeers = TopPeerCategoryPeers;
  export type TypeNotifyPeer = NotifyPeer | NotifyUsers | NotifyChats | NotifyBroadcasts | NotifyForumTopic;
  export type TypeInputNotifyPeer = InputNotifyPeer | InputNotifyUsers | InputNotifyChats | InputNotifyBroadcasts | InputNotifyForumTopic;
  export type TypeNotificationSound = NotificationSoundDefault | NotificationSoundNone | NotificationSoundRingtone;
  export type TypePeerNotifySettings = PeerNotifySettings;
  export type TypeInputPeerNotifySettings = InputPeerNotifySettings;
  export type TypePrivacyKey = PrivacyKeyStatusTimestamp | PrivacyKeyChatInvite | PrivacyKeyPhoneCall | PrivacyKeyPhoneP2P | PrivacyKeyForwards | PrivacyKeyProfilePhoto | PrivacyKeyPhoneNumber | PrivacyKeyAddedByPhone | PrivacyKeyVoiceMessages | PrivacyKeyAbout;
  export type TypeInputPrivacyKey = InputPrivacyKeyStatusTimestamp | InputPrivacyKeyChatInvite | InputPrivacyKeyPhoneCall | InputPrivacyKeyPhoneP2P | InputPrivacyKeyForwards | InputPrivacyKeyProfilePhoto | InputPrivacyKeyPhoneNumber | InputPrivacyKeyAddedByPhone | InputPrivacyKeyVoiceMessages | InputPrivacyKeyAbout;
  export type TypePrivacyRule = PrivacyValueAllowContacts | PrivacyValueAllowAll | PrivacyValueAllowUsers | PrivacyValueDisallowContacts | PrivacyValueDisallowAll | PrivacyValueDisallowUsers | PrivacyValueAllowChatParticipants | PrivacyValueDisallowChatParticipants | PrivacyValueAllowCloseFriends;
  export type TypeInputPrivacyRule = InputPrivacyValueAllowContacts | InputPrivacyValueAllowAll | InputPrivacyValueAllowUsers | InputPrivacyValueDisallowContacts | InputPrivacyValueDisallowAll | InputPrivacyValueDisallowUsers | InputPrivacyValueAllowChatParticipants | InputPrivacyValueDisallowChatParticipants | InputPrivacyValueAllowCloseFriends;
  export type TypeGlobalPrivacySettings = GlobalPrivacySettings;
  export type TypeAuthorization = Authorization;
  export type TypeWebAuthorization = WebAuthorization;
  export type TypeWallPaper = WallPaper | WallPaperNoFile;
  export type TypeWallPaperSettings = WallPaperSettings;
  export type TypeCodeSettings = CodeSettings;
  export type TypePasswordKdfAlgo = PasswordKdfAlgoUnknown | PasswordKdfAlgoSHA256SHA256PBKDF2HMACSHA512iter100000SHA256ModPow;
  export type TypeInputCheckPasswordSRP = InputCheckPasswordEmpty | InputCheckPasswordSRP;
  export type TypeConfig = Config;
  export type TypeNearestDc = NearestDc;
  export type TypeJSONValue = JsonNull | JsonBool | JsonNumber | JsonString | JsonArray | JsonObject;
  export type TypeJSONObjectValue = JsonObjectValue;
  export type TypeLangPackString = LangPackString | LangPackStringPluralized | LangPackStringDeleted;
  export type TypeLangPackDifference = LangPackDifference;
  export type TypeLangPackLanguage = LangPackLanguage;
  export type TypeStatsDateRangeDays = StatsDateRangeDays;
  export type TypeStatsAbsValueAndPrev = StatsAbsValueAndPrev;
  export type TypeStatsPercentValue = StatsPercentValue;
  export type TypeStatsGraph = StatsGraphAsync | StatsGraphError | StatsGraph;
  export type TypePostInteractionCounters = PostInteractionCountersMessage | PostInteractionCountersStory;
  export type TypePublicForward = PublicForwardMessage | PublicForwardStory;
  export type TypeChannelMessagesFilter = ChannelMessagesFilterEmpty;
  export type TypeUpdates = UpdatesTooLong | UpdateShortMessage | UpdateShortChatMessage | UpdateShort | UpdatesCombined | Updates | UpdateShortSentMessage;
  export type TypeUpdate = UpdateNewMessage | UpdateNewChannelMessage | UpdateNewScheduledMessage | UpdateEditMessage | UpdateEditChannelMessage | UpdateMessageID | UpdateMessageReactions | UpdateMessageExtendedMedia | UpdateDeleteMessages | UpdateDeleteScheduledMessages | UpdateDeleteChannelMessages | UpdateReadMessagesContents | UpdateChannelReadMessagesContents | UpdateMessagePoll | UpdateMessagePollVote | UpdateChannelMessageViews | UpdatePinnedMessages | UpdatePinnedChannelMessages | UpdateDraftMessage | UpdateTranscribedAudio | UpdateServiceNotification | UpdateReadHistoryInbox | UpdateReadHistoryOutbox | UpdateReadChannelInbox | UpdateReadChannelOutbox | UpdateReadChannelDiscussionInbox | UpdateReadChannelDiscussionOutbox | UpdateChannelTooLong | UpdateChannel | UpdateDialogPinned | UpdatePinnedDialogs | UpdateDialogUnreadMark | UpdateFolderPeers | UpdateDialogFilter | UpdateDialogFilterOrder | UpdateChatParticipants | UpdateChatParticipantAdd | UpdateChatParticipantDelete | UpdateChatDefaultBannedRights | UpdatePendingJoinRequests | UpdateGroupInvitePrivacyForbidden | UpdateChannelPinnedTopic | UpdateChannelPinnedTopics | UpdateChannelViewForumAsMessages | UpdateUserTyping | UpdateChatUserTyping | UpdateChannelUserTyping | UpdateNotifySettings | UpdateUser | UpdateUserStatus | UpdateUserEmojiStatus | UpdateUserName | UpdateUserPhone | UpdatePeerSettings | UpdatePeerBlocked | UpdatePrivacy | UpdateNewAuthorization | UpdateLoginToken | UpdateMoveStickerSetToTop | UpdateStickerSetsOrder | UpdateStickerSets | UpdateNewStickerSet | UpdateGroupCall | UpdateGroupCallConnection | UpdateGroupCallParticipants | UpdatePhoneCall | UpdatePhoneCallSignalingData | UpdateStory | UpdateReadStories | UpdateSentStoryReaction | UpdateStoriesStealthMode | UpdateWebViewResultSent | UpdateBotMenuButton | UpdateConfig | UpdateContactsReset | UpdateFavedStickers | UpdateRecentStickers | UpdateSavedGifs | UpdateRecentReactions | UpdateRecentEmojiStatuses | UpdateAttachMenuBots;
  export namespace account {
    export interface EmojiStatusesNotModified extends TlObject<'account.EmojiStatusesNotModified'> {}
    export interface EmojiStatuses extends TlObject<'account.EmojiStatuses'> { hash: bigint; statuses: Api.TypeEmojiStatus[]; }
    export interface PrivacyRules extends TlObject<'account.PrivacyRules'> { rules: Api.TypePrivacyRule[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ContentSettings extends TlObject<'account.ContentSettings'> { sensitiveEnabled?: boolean; sensitiveCanChange?: boolean; }
    export interface Authorizations extends TlObject<'account.Authorizations'> { authorizationTtlDays: number; authorizations: Api.TypeAuthorization[]; }
    export interface WebAuthorizations extends TlObject<'account.WebAuthorizations'> { authorizations: Api.TypeWebAuthorization[]; users: Api.TypeUser[]; }
    export interface WallPapersNotModified extends TlObject<'account.WallPapersNotModified'> {}
    export interface WallPapers extends TlObject<'account.WallPapers'> { hash: bigint; wallpapers: Api.TypeWallPaper[]; }
    export interface Password extends TlObject<'account.Password'> { hasPassword?: boolean; currentAlgo?: Api.TypePasswordKdfAlgo; srp_B?: Uint8Array<ArrayBuffer>; srpId?: bigint; hint?: string; newAlgo: Api.TypePasswordKdfAlgo; }
    export interface PasswordInputSettings extends TlObject<'account.PasswordInputSettings'> { newAlgo?: Api.TypePasswordKdfAlgo; newPasswordHash?: Uint8Array<ArrayBuffer>; hint?: string; email?: string; }
    export interface TmpPassword extends TlObject<'account.TmpPassword'> { tmpPassword: Uint8Array<ArrayBuffer>; validUntil: number; }
    export interface GetPassword extends TlRequest<Api.account.TypePassword, 'account.GetPassword'> {}
    export interface UpdatePasswordSettings extends TlRequest<boolean, 'account.UpdatePasswordSettings'> { password: Api.TypeInputCheckPasswordSRP; newSettings: Api.account.TypePasswordInputSettings; }
    export interface ConfirmPasswordEmail extends TlRequest<boolean, 'account.ConfirmPasswordEmail'> { code: string; }
    export interface GetTmpPassword extends TlRequest<Api.account.TypeTmpPassword, 'account.GetTmpPassword'> { password: Api.TypeInputCheckPasswordSRP; period: number; }
    export interface RegisterDevice extends TlRequest<boolean, 'account.RegisterDevice'> { tokenType: number; token: string; appSandbox: boolean; secret: Uint8Array<ArrayBuffer>; otherUids: bigint[]; }
    export interface UnregisterDevice extends TlRequest<boolean, 'account.UnregisterDevice'> { tokenType: number; token: string; otherUids: bigint[]; }
    export interface UpdateNotifySettings extends TlRequest<boolean, 'account.UpdateNotifySettings'> { peer: Api.TypeInputNotifyPeer; settings: Api.TypeInputPeerNotifySettings; }
    export interface GetNotifySettings extends TlRequest<Api.TypePeerNotifySettings, 'account.GetNotifySettings'> { peer: Api.TypeInputNotifyPeer; }
    export interface GetNotifyExceptions extends TlRequest<Api.TypeUpdates, 'account.GetNotifyExceptions'> { compareSound?: boolean; }
    export interface GetContactSignUpNotification extends TlRequest<boolean, 'account.GetContactSignUpNotification'> {}
    export interface SetContactSignUpNotification extends TlRequest<boolean, 'account.SetContactSignUpNotification'> { silent: boolean; }
    export interface UpdateProfile extends TlRequest<Api.TypeUser, 'account.UpdateProfile'> { firstName?: string; lastName?: string; about?: string; }
    export interface UpdateStatus extends TlRequest<boolean, 'account.UpdateStatus'> { offline: boolean; }
    export interface UpdateEmojiStatus extends TlRequest<boolean, 'account.UpdateEmojiStatus'> { emojiStatus: Api.TypeEmojiStatus; }
    export interface GetRecentEmojiStatuses extends TlRequest<Api.account.TypeEmojiStatuses, 'account.GetRecentEmojiStatuses'> { hash: bigint; }
    export interface CheckUsername extends TlRequest<boolean, 'account.CheckUsername'> { username: string; }
    export interface UpdateUsername extends TlRequest<Api.TypeUser, 'account.UpdateUsername'> { username: string; }
    export interface ToggleUsername extends TlRequest<boolean, 'account.ToggleUsername'> { username: string; active: boolean; }
    export interface ReorderUsernames extends TlRequest<boolean, 'account.ReorderUsernames'> { order: string[]; }
    export interface GetWallPapers extends TlRequest<Api.account.TypeWallPapers, 'account.GetWallPapers'> { hash: bigint; }
    export interface UploadWallPaper extends TlRequest<Api.TypeWallPaper, 'account.UploadWallPaper'> { file: Api.TypeInputFile; mimeType: string; settings: Api.TypeWallPaperSettings; }
    export interface ReportPeer extends TlRequest<boolean, 'account.ReportPeer'> { peer: Api.TypeInputPeer; reason: Api.TypeReportReason; message: string; }
    export interface ReportProfilePhoto extends TlRequest<boolean, 'account.ReportProfilePhoto'> { peer: Api.TypeInputPeer; photoId: Api.TypeInputPhoto; reason: Api.TypeReportReason; message: string; }
    export interface GetPrivacy extends TlRequest<Api.account.TypePrivacyRules, 'account.GetPrivacy'> { key: Api.TypeInputPrivacyKey; }
    export interface SetPrivacy extends TlRequest<Api.account.TypePrivacyRules, 'account.SetPrivacy'> { key: Api.TypeInputPrivacyKey; rules: Api.TypeInputPrivacyRule[]; }
    export interface GetContentSettings extends TlRequest<Api.account.TypeContentSettings, 'account.GetContentSettings'> {}
    export interface SetContentSettings extends TlRequest<boolean, 'account.SetContentSettings'> { sensitiveEnabled?: boolean; }
    export interface GetGlobalPrivacySettings extends TlRequest<Api.TypeGlobalPrivacySettings, 'account.GetGlobalPrivacySettings'> {}
    export interface SetGlobalPrivacySettings extends TlRequest<Api.TypeGlobalPrivacySettings, 'account.SetGlobalPrivacySettings'> { settings: Api.TypeGlobalPrivacySettings; }
    export interface GetAuthorizations extends TlRequest<Api.account.TypeAuthorizations, 'account.GetAuthorizations'> {}
    export interface ResetAuthorization extends TlRequest<boolean, 'account.ResetAuthorization'> { hash: bigint; }
    export interface ChangeAuthorizationSettings extends TlRequest<boolean, 'account.ChangeAuthorizationSettings'> { confirmed?: boolean; hash: bigint; encryptedRequestsDisabled?: boolean; callRequestsDisabled?: boolean; }
    export interface SetAuthorizationTTL extends TlRequest<boolean, 'account.SetAuthorizationTTL'> { authorizationTtlDays: number; }
    export interface GetWebAuthorizations extends TlRequest<Api.account.TypeWebAuthorizations, 'account.GetWebAuthorizations'> {}
    export interface ResetWebAuthorization extends TlRequest<boolean, 'account.ResetWebAuthorization'> { hash: bigint; }
    export interface ResetWebAuthorizations extends TlRequest<boolean, 'account.ResetWebAuthorizations'> {}
    export type TypeEmojiStatuses = EmojiStatusesNotModified | EmojiStatuses;
    export type TypePrivacyRules = PrivacyRules;
    export type TypeContentSettings = ContentSettings;
    export type TypeAuthorizations = Authorizations;
    export type TypeWebAuthorizations = WebAuthorizations;
    export type TypeWallPapers = WallPapersNotModified | WallPapers;
    export type TypePassword = Password;
    export type TypePasswordInputSettings = PasswordInputSettings;
    export type TypeTmpPassword = TmpPassword;
  }
  export namespace auth {
    export interface SentCode extends TlObject<'auth.SentCode'> { type: Api.auth.TypeSentCodeType; phoneCodeHash: string; }
    export interface SentCodeTypeApp extends TlObject<'auth.SentCodeTypeApp'> {}
    export interface SentCodeTypeSms extends TlObject<'auth.SentCodeTypeSms'> {}
    export interface SentCodeTypeCall extends TlObject<'auth.SentCodeTypeCall'> {}
    export interface Authorization extends TlObject<'auth.Authorization'> { user: Api.TypeUser; }
    export interface AuthorizationSignUpRequired extends TlObject<'auth.AuthorizationSignUpRequired'> { termsOfService?: Api.help.TypeTermsOfService; }
    export interface ExportedAuthorization extends TlObject<'auth.ExportedAuthorization'> { id: bigint; bytes: Uint8Array<ArrayBuffer>; }
    export interface LoginToken extends TlObject<'auth.LoginToken'> { expires: number; token: Uint8Array<ArrayBuffer>; }
    export interface LoginTokenMigrateTo extends TlObject<'auth.LoginTokenMigrateTo'> { dcId: number; token: Uint8Array<ArrayBuffer>; }
    export interface LoginTokenSuccess extends TlObject<'auth.LoginTokenSuccess'> { authorization: Api.auth.TypeAuthorization; }
    export interface LoggedOut extends TlObject<'auth.LoggedOut'> {}
    export interface SendCode extends TlRequest<Api.auth.TypeSentCode, 'auth.SendCode'> { phoneNumber: string; apiId: number; apiHash: string; settings: Api.TypeCodeSettings; }
    export interface ResendCode extends TlRequest<Api.auth.TypeSentCode, 'auth.ResendCode'> { phoneNumber: string; phoneCodeHash: string; }
    export interface SignIn extends TlRequest<Api.auth.TypeAuthorization, 'auth.SignIn'> { phoneNumber: string; phoneCodeHash: string; phoneCode: string; }
    export interface SignUp extends TlRequest<Api.auth.TypeAuthorization, 'auth.SignUp'> { phoneNumber: string; phoneCodeHash: string; firstName: string; lastName: string; }
    export interface LogOut extends TlRequest<Api.auth.TypeLoggedOut, 'auth.LogOut'> {}
    export interface ResetAuthorizations extends TlRequest<boolean, 'auth.ResetAuthorizations'> {}
    export interface ExportAuthorization extends TlRequest<Api.auth.TypeExportedAuthorization, 'auth.ExportAuthorization'> { dcId: number; }
    export interface ImportAuthorization extends TlRequest<Api.auth.TypeAuthorization, 'auth.ImportAuthorization'> { id: bigint; bytes: Uint8Array<ArrayBuffer>; }
    export interface ImportBotAuthorization extends TlRequest<Api.auth.TypeAuthorization, 'auth.ImportBotAuthorization'> { apiId: number; apiHash: string; botAuthToken: string; }
    export interface ImportWebTokenAuthorization extends TlRequest<Api.auth.TypeAuthorization, 'auth.ImportWebTokenAuthorization'> { apiId: number; apiHash: string; webAuthToken: string; }
    export interface CheckPassword extends TlRequest<Api.auth.TypeAuthorization, 'auth.CheckPassword'> { password: Api.TypeInputCheckPasswordSRP; }
    export interface ExportLoginToken extends TlRequest<Api.auth.TypeLoginToken, 'auth.ExportLoginToken'> { apiId: number; apiHash: string; exceptIds: bigint[]; }
    export interface ImportLoginToken extends TlRequest<Api.auth.TypeLoginToken, 'auth.ImportLoginToken'> { token: Uint8Array<ArrayBuffer>; }
    export type TypeSentCode = SentCode;
    export type TypeSentCodeType = SentCodeTypeApp | SentCodeTypeSms | SentCodeTypeCall;
    export type TypeAuthorization = Authorization | AuthorizationSignUpRequired;
    export type TypeExportedAuthorization = ExportedAuthorization;
    export type TypeLoginToken = LoginToken | LoginTokenMigrateTo | LoginTokenSuccess;
    export type TypeLoggedOut = LoggedOut;
  }
  export namespace bots {
    export interface CanSendMessage extends TlRequest<boolean, 'bots.CanSendMessage'> { bot: Api.TypeInputUser; }
    export interface AllowSendMessage extends TlRequest<Api.TypeUpdates, 'bots.AllowSendMessage'> { bot: Api.TypeInputUser; }
    export interface InvokeWebViewCustomMethod extends TlRequest<Api.TypeDataJSON, 'bots.InvokeWebViewCustomMethod'> { bot: Api.TypeInputUser; customMethod: string; params: Api.TypeDataJSON; }
  }
  export namespace channels {
    export interface ChannelParticipants extends TlObject<'channels.ChannelParticipants'> { count: number; participants: Api.TypeChannelParticipant[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ChannelParticipantsNotModified extends TlObject<'channels.ChannelParticipantsNotModified'> {}
    export interface SendAsPeers extends TlObject<'channels.SendAsPeers'> { peers: Api.TypeSendAsPeer[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface GetMessages extends TlRequest<Api.messages.TypeMessages, 'channels.GetMessages'> { channel: Api.TypeInputChannel; id: Api.TypeInputMessage[]; }
    export interface ReadHistory extends TlRequest<boolean, 'channels.ReadHistory'> { channel: Api.TypeInputChannel; maxId: number; }
    export interface ReadMessageContents extends TlRequest<boolean, 'channels.ReadMessageContents'> { channel: Api.TypeInputChannel; id: number[]; }
    export interface DeleteHistory extends TlRequest<Api.TypeUpdates, 'channels.DeleteHistory'> { channel: Api.TypeInputChannel; }
    export interface DeleteMessages extends TlRequest<Api.messages.TypeAffectedMessages, 'channels.DeleteMessages'> { channel: Api.TypeInputChannel; id: number[]; }
    export interface GetParticipants extends TlRequest<Api.channels.TypeChannelParticipants, 'channels.GetParticipants'> { channel: Api.TypeInputChannel; filter: Api.TypeChannelParticipantsFilter; offset: number; limit: number; hash: bigint; }
    export interface GetFullChannel extends TlRequest<Api.messages.TypeChatFull, 'channels.GetFullChannel'> { channel: Api.TypeInputChannel; }
    export interface CreateChannel extends TlRequest<Api.TypeUpdates, 'channels.CreateChannel'> { broadcast?: boolean; megagroup?: boolean; title: string; about: string; }
    export interface DeleteChannel extends TlRequest<Api.TypeUpdates, 'channels.DeleteChannel'> { channel: Api.TypeInputChannel; }
    export interface JoinChannel extends TlRequest<Api.TypeUpdates, 'channels.JoinChannel'> { channel: Api.TypeInputChannel; }
    export interface LeaveChannel extends TlRequest<Api.TypeUpdates, 'channels.LeaveChannel'> { channel: Api.TypeInputChannel; }
    export interface InviteToChannel extends TlRequest<Api.TypeUpdates, 'channels.InviteToChannel'> { channel: Api.TypeInputChannel; users: Api.TypeInputUser[]; }
    export interface EditAdmin extends TlRequest<Api.TypeUpdates, 'channels.EditAdmin'> { channel: Api.TypeInputChannel; userId: Api.TypeInputUser; adminRights: Api.TypeChatAdminRights; rank: string; }
    export interface EditBanned extends TlRequest<Api.TypeUpdates, 'channels.EditBanned'> { channel: Api.TypeInputChannel; participant: Api.TypeInputPeer; bannedRights: Api.TypeChatBannedRights; }
    export interface EditTitle extends TlRequest<Api.TypeUpdates, 'channels.EditTitle'> { channel: Api.TypeInputChannel; title: string; }
    export interface EditPhoto extends TlRequest<Api.TypeUpdates, 'channels.EditPhoto'> { channel: Api.TypeInputChannel; photo: Api.TypeInputChatPhoto; }
    export interface CheckUsername extends TlRequest<boolean, 'channels.CheckUsername'> { channel: Api.TypeInputChannel; username: string; }
    export interface UpdateUsername extends TlRequest<boolean, 'channels.UpdateUsername'> { channel: Api.TypeInputChannel; username: string; }
    export interface ToggleUsername extends TlRequest<boolean, 'channels.ToggleUsername'> { channel: Api.TypeInputChannel; username: string; active: boolean; }
    export interface ReorderUsernames extends TlRequest<boolean, 'channels.ReorderUsernames'> { channel: Api.TypeInputChannel; order: string[]; }
    export interface DeactivateAllUsernames extends TlRequest<boolean, 'channels.DeactivateAllUsernames'> { channel: Api.TypeInputChannel; }
    export interface ToggleSignatures extends TlRequest<Api.TypeUpdates, 'channels.ToggleSignatures'> { channel: Api.TypeInputChannel; enabled: boolean; }
    export interface TogglePreHistoryHidden extends TlRequest<Api.TypeUpdates, 'channels.TogglePreHistoryHidden'> { channel: Api.TypeInputChannel; enabled: boolean; }
    export interface ToggleJoinToSend extends TlRequest<Api.TypeUpdates, 'channels.ToggleJoinToSend'> { channel: Api.TypeInputChannel; enabled: boolean; }
    export interface ToggleJoinRequest extends TlRequest<Api.TypeUpdates, 'channels.ToggleJoinRequest'> { channel: Api.TypeInputChannel; enabled: boolean; }
    export interface ToggleParticipantsHidden extends TlRequest<Api.TypeUpdates, 'channels.ToggleParticipantsHidden'> { channel: Api.TypeInputChannel; enabled: boolean; }
    export interface ToggleForum extends TlRequest<Api.TypeUpdates, 'channels.ToggleForum'> { channel: Api.TypeInputChannel; enabled: boolean; }
    export interface ToggleViewForumAsMessages extends TlRequest<Api.TypeUpdates, 'channels.ToggleViewForumAsMessages'> { channel: Api.TypeInputChannel; enabled: boolean; }
    export interface GetGroupsForDiscussion extends TlRequest<Api.messages.TypeChats, 'channels.GetGroupsForDiscussion'> {}
    export interface SetDiscussionGroup extends TlRequest<boolean, 'channels.SetDiscussionGroup'> { broadcast: Api.TypeInputChannel; group: Api.TypeInputChannel; }
    export interface GetChannelRecommendations extends TlRequest<Api.messages.TypeChats, 'channels.GetChannelRecommendations'> { channel: Api.TypeInputChannel; }
    export interface GetSendAs extends TlRequest<Api.channels.TypeSendAsPeers, 'channels.GetSendAs'> { peer: Api.TypeInputPeer; }
    export interface GetSponsoredMessages extends TlRequest<Api.messages.TypeSponsoredMessages, 'channels.GetSponsoredMessages'> { channel: Api.TypeInputChannel; }
    export interface ViewSponsoredMessage extends TlRequest<boolean, 'channels.ViewSponsoredMessage'> { channel: Api.TypeInputChannel; randomId: Uint8Array<ArrayBuffer>; }
    export interface ClickSponsoredMessage extends TlRequest<boolean, 'channels.ClickSponsoredMessage'> { channel: Api.TypeInputChannel; randomId: Uint8Array<ArrayBuffer>; }
    export interface CreateForumTopic extends TlRequest<Api.TypeUpdates, 'channels.CreateForumTopic'> { channel: Api.TypeInputChannel; title: string; iconColor?: number; iconEmojiId?: bigint; randomId: bigint; sendAs?: Api.TypeInputPeer; }
    export interface GetForumTopics extends TlRequest<Api.messages.TypeForumTopics, 'channels.GetForumTopics'> { channel: Api.TypeInputChannel; q?: string; offsetDate: number; offsetId: number; offsetTopic: number; limit: number; }
    export interface GetForumTopicsByID extends TlRequest<Api.messages.TypeForumTopics, 'channels.GetForumTopicsByID'> { channel: Api.TypeInputChannel; topics: number[]; }
    export interface EditForumTopic extends TlRequest<Api.TypeUpdates, 'channels.EditForumTopic'> { channel: Api.TypeInputChannel; topicId: number; title?: string; iconEmojiId?: bigint; closed?: boolean; hidden?: boolean; }
    export interface UpdatePinnedForumTopic extends TlRequest<Api.TypeUpdates, 'channels.UpdatePinnedForumTopic'> { channel: Api.TypeInputChannel; topicId: number; pinned: boolean; }
    export interface DeleteTopicHistory extends TlRequest<Api.messages.TypeAffectedHistory, 'channels.DeleteTopicHistory'> { channel: Api.TypeInputChannel; topMsgId: number; }
    export type TypeChannelParticipants = ChannelParticipants | ChannelParticipantsNotModified;
    export type TypeSendAsPeers = SendAsPeers;
  }
  export namespace chatlists {
    export interface ExportedChatlistInvite extends TlObject<'chatlists.ExportedChatlistInvite'> { filter: Api.TypeDialogFilter; invite: Api.TypeExportedChatlistInvite; }
    export interface ExportedInvites extends TlObject<'chatlists.ExportedInvites'> { invites: Api.TypeExportedChatlistInvite[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ChatlistInvite extends TlObject<'chatlists.ChatlistInvite'> { title: string; emoticon?: string; peers: Api.TypePeer[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ChatlistInviteAlready extends TlObject<'chatlists.ChatlistInviteAlready'> { filterId: number; missingPeers: Api.TypePeer[]; alreadyPeers: Api.TypePeer[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ExportChatlistInvite extends TlRequest<Api.chatlists.TypeExportedChatlistInvite, 'chatlists.ExportChatlistInvite'> { chatlist: Api.TypeInputChatlist; title: string; peers: Api.TypeInputPeer[]; }
    export interface DeleteExportedInvite extends TlRequest<boolean, 'chatlists.DeleteExportedInvite'> { chatlist: Api.TypeInputChatlist; slug: string; }
    export interface EditExportedInvite extends TlRequest<Api.TypeExportedChatlistInvite, 'chatlists.EditExportedInvite'> { chatlist: Api.TypeInputChatlist; slug: string; title?: string; peers?: Api.TypeInputPeer[]; }
    export interface GetExportedInvites extends TlRequest<Api.chatlists.TypeExportedInvites, 'chatlists.GetExportedInvites'> { chatlist: Api.TypeInputChatlist; }
    export interface CheckChatlistInvite extends TlRequest<Api.chatlists.TypeChatlistInvite, 'chatlists.CheckChatlistInvite'> { slug: string; }
    export interface JoinChatlistInvite extends TlRequest<Api.TypeUpdates, 'chatlists.JoinChatlistInvite'> { slug: string; peers: Api.TypeInputPeer[]; }
    export interface GetLeaveChatlistSuggestions extends TlRequest<Api.TypePeer[], 'chatlists.GetLeaveChatlistSuggestions'> { chatlist: Api.TypeInputChatlist; }
    export interface LeaveChatlist extends TlRequest<Api.TypeUpdates, 'chatlists.LeaveChatlist'> { chatlist: Api.TypeInputChatlist; peers: Api.TypeInputPeer[]; }
    export type TypeExportedChatlistInvite = ExportedChatlistInvite;
    export type TypeExportedInvites = ExportedInvites;
    export type TypeChatlistInvite = ChatlistInvite | ChatlistInviteAlready;
  }
  export namespace contacts {
    export interface Found extends TlObject<'contacts.Found'> { myResults: Api.TypePeer[]; results: Api.TypePeer[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ResolvedPeer extends TlObject<'contacts.ResolvedPeer'> { peer: Api.TypePeer; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ContactsNotModified extends TlObject<'contacts.ContactsNotModified'> {}
    export interface Contacts extends TlObject<'contacts.Contacts'> { users: Api.TypeUser[]; }
    export interface ImportedContacts extends TlObject<'contacts.ImportedContacts'> { imported: Api.TypeImportedContact[]; users: Api.TypeUser[]; }
    export interface Blocked extends TlObject<'contacts.Blocked'> { blocked: Api.TypePeerBlocked[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface BlockedSlice extends TlObject<'contacts.BlockedSlice'> { count: number; blocked: Api.TypePeerBlocked[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface TopPeersNotModified extends TlObject<'contacts.TopPeersNotModified'> {}
    export interface TopPeers extends TlObject<'contacts.TopPeers'> { categories: Api.TypeTopPeerCategoryPeers[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface TopPeersDisabled extends TlObject<'contacts.TopPeersDisabled'> {}
    export interface GetContacts extends TlRequest<Api.contacts.TypeContacts, 'contacts.GetContacts'> { hash: bigint; }
    export interface ImportContacts extends TlRequest<Api.contacts.TypeImportedContacts, 'contacts.ImportContacts'> { contacts: Api.TypeInputContact[]; }
    export interface AddContact extends TlRequest<Api.TypeUpdates, 'contacts.AddContact'> { addPhonePrivacyException?: boolean; id: Api.TypeInputUser; firstName: string; lastName: string; phone: string; }
    export interface DeleteContacts extends TlRequest<Api.TypeUpdates, 'contacts.DeleteContacts'> { id: Api.TypeInputUser[]; }
    export interface EditCloseFriends extends TlRequest<boolean, 'contacts.EditCloseFriends'> { id: bigint[]; }
    export interface Block extends TlRequest<boolean, 'contacts.Block'> { myStoriesFrom?: boolean; id: Api.TypeInputPeer; }
    export interface Unblock extends TlRequest<boolean, 'contacts.Unblock'> { myStoriesFrom?: boolean; id: Api.TypeInputPeer; }
    export interface GetBlocked extends TlRequest<Api.contacts.TypeBlocked, 'contacts.GetBlocked'> { myStoriesFrom?: boolean; offset: number; limit: number; }
    export interface Search extends TlRequest<Api.contacts.TypeFound, 'contacts.Search'> { q: string; limit: number; }
    export interface ResolveUsername extends TlRequest<Api.contacts.TypeResolvedPeer, 'contacts.ResolveUsername'> { username: string; }
    export interface ResolvePhone extends TlRequest<Api.contacts.TypeResolvedPeer, 'contacts.ResolvePhone'> { phone: string; }
    export interface GetTopPeers extends TlRequest<Api.contacts.TypeTopPeers, 'contacts.GetTopPeers'> { correspondents?: boolean; botsInline?: boolean; offset: number; limit: number; hash: bigint; }
    export type TypeFound = Found;
    export type TypeResolvedPeer = ResolvedPeer;
    export type TypeContacts = ContactsNotModified | Contacts;
    export type TypeImportedContacts = ImportedContacts;
    export type TypeBlocked = Blocked | BlockedSlice;
    export type TypeTopPeers = TopPeersNotModified | TopPeers | TopPeersDisabled;
  }
  export namespace folders {
    export interface EditPeerFolders extends TlRequest<Api.TypeUpdates, 'folders.EditPeerFolders'> { folderPeers: Api.TypeInputFolderPeer[]; }
  }
  export namespace help {
    export interface ConfigSimple extends TlObject<'help.ConfigSimple'> { date: number; expires: number; rules: Api.TypeAccessPointRule[]; }
    export interface PremiumPromo extends TlObject<'help.PremiumPromo'> { statusText: string; statusEntities: Api.TypeMessageEntity[]; videoSections: string[]; videos: Api.TypeDocument[]; options: Api.TypePremiumSubscriptionOption[]; users: Api.TypeUser[]; }
    export interface TermsOfService extends TlObject<'help.TermsOfService'> { id: Api.TypeDataJSON; }
    export interface Support extends TlObject<'help.Support'> { user: Api.TypeUser; }
    export interface AppConfigNotModified extends TlObject<'help.AppConfigNotModified'> {}
    export interface AppConfig extends TlObject<'help.AppConfig'> { hash: number; config: Api.TypeJSONValue; }
    export interface CountryCode extends TlObject<'help.CountryCode'> { countryCode: string; prefixes?: string[]; patterns?: string[]; }
    export interface Country extends TlObject<'help.Country'> { hidden?: boolean; iso2: string; defaultName: string; name?: string; countryCodes: Api.help.TypeCountryCode[]; }
    export interface CountriesListNotModified extends TlObject<'help.CountriesListNotModified'> {}
    export interface CountriesList extends TlObject<'help.CountriesList'> { countries: Api.help.TypeCountry[]; hash: number; }
    export interface PeerColorSet extends TlObject<'help.PeerColorSet'> { colors: number[]; }
    export interface PeerColorProfileSet extends TlObject<'help.PeerColorProfileSet'> { paletteColors: number[]; bgColors: number[]; storyColors: number[]; }
    export interface PeerColorOption extends TlObject<'help.PeerColorOption'> { hidden?: boolean; colorId: number; colors?: Api.help.TypePeerColorSet; darkColors?: Api.help.TypePeerColorSet; }
    export interface PeerColorsNotModified extends TlObject<'help.PeerColorsNotModified'> {}
    export interface PeerColors extends TlObject<'help.PeerColors'> { hash: number; colors: Api.help.TypePeerColorOption[]; }
    export interface GetConfig extends TlRequest<Api.TypeConfig, 'help.GetConfig'> {}
    export interface GetNearestDc extends TlRequest<Api.TypeNearestDc, 'help.GetNearestDc'> {}
    export interface GetSupport extends TlRequest<Api.help.TypeSupport, 'help.GetSupport'> {}
    export interface AcceptTermsOfService extends TlRequest<boolean, 'help.AcceptTermsOfService'> { id: Api.TypeDataJSON; }
    export interface GetAppConfig extends TlRequest<Api.help.TypeAppConfig, 'help.GetAppConfig'> { hash: number; }
    export interface GetCountriesList extends TlRequest<Api.help.TypeCountriesList, 'help.GetCountriesList'> { langCode: string; hash: number; }
    export interface GetPeerColors extends TlRequest<Api.help.TypePeerColors, 'help.GetPeerColors'> { hash: number; }
    export interface GetPremiumPromo extends TlRequest<Api.help.TypePremiumPromo, 'help.GetPremiumPromo'> {}
    export type TypeConfigSimple = ConfigSimple;
    export type TypePremiumPromo = PremiumPromo;
    export type TypeTermsOfService = TermsOfService;
    export type TypeSupport = Support;
    export type TypeAppConfig = AppConfigNotModified | AppConfig;
    export type TypeCountryCode = CountryCode;
    export type TypeCountry = Country;
    export type TypeCountriesList = CountriesListNotModified | CountriesList;
    export type TypePeerColorSet = PeerColorSet | PeerColorProfileSet;
    export type TypePeerColorOption = PeerColorOption;
    export type TypePeerColors = PeerColorsNotModified | PeerColors;
  }
  export namespace langpack {
    export interface GetLangPack extends TlRequest<Api.TypeLangPackDifference, 'langpack.GetLangPack'> { langPack: string; langCode: string; }
    export interface GetStrings extends TlRequest<Api.TypeLangPackString[], 'langpack.GetStrings'> { langPack: string; langCode: string; keys: string[]; }
    export interface GetLanguages extends TlRequest<Api.TypeLangPackLanguage[], 'langpack.GetLanguages'> { langPack: string; }
  }
  export namespace messages {
    export interface ChatFull extends TlObject<'messages.ChatFull'> { fullChat: Api.TypeChatFull; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface Chats extends TlObject<'messages.Chats'> { chats: Api.TypeChat[]; }
    export interface ChatsSlice extends TlObject<'messages.ChatsSlice'> { count: number; chats: Api.TypeChat[]; }
    export interface PeerSettings extends TlObject<'messages.PeerSettings'> { settings: Api.TypePeerSettings; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface Messages extends TlObject<'messages.Messages'> { messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface MessagesSlice extends TlObject<'messages.MessagesSlice'> { count: number; nextRate?: number; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ChannelMessages extends TlObject<'messages.ChannelMessages'> { pts: number; count: number; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface MessagesNotModified extends TlObject<'messages.MessagesNotModified'> { count: number; }
    export interface AffectedMessages extends TlObject<'messages.AffectedMessages'> { pts: number; ptsCount: number; }
    export interface AffectedHistory extends TlObject<'messages.AffectedHistory'> { pts: number; ptsCount: number; offset: number; }
    export interface MessageViews extends TlObject<'messages.MessageViews'> { views: Api.TypeMessageViews[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface DiscussionMessage extends TlObject<'messages.DiscussionMessage'> { messages: Api.TypeMessage[]; maxId?: number; readInboxMaxId?: number; readOutboxMaxId?: number; unreadCount: number; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface VotesList extends TlObject<'messages.VotesList'> { count: number; votes: Api.TypeMessagePeerVote[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; nextOffset?: string; }
    export interface TranslateResult extends TlObject<'messages.TranslateResult'> { result: Api.TypeTextWithEntities[]; }
    export interface TranscribedAudio extends TlObject<'messages.TranscribedAudio'> { pending?: boolean; transcriptionId: bigint; text: string; }
    export interface SponsoredMessages extends TlObject<'messages.SponsoredMessages'> { messages: Api.TypeSponsoredMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface SponsoredMessagesEmpty extends TlObject<'messages.SponsoredMessagesEmpty'> {}
    export interface StickerSet extends TlObject<'messages.StickerSet'> { set: Api.TypeStickerSet; packs: Api.TypeStickerPack[]; documents: Api.TypeDocument[]; }
    export interface StickerSetNotModified extends TlObject<'messages.StickerSetNotModified'> {}
    export interface AllStickersNotModified extends TlObject<'messages.AllStickersNotModified'> {}
    export interface AllStickers extends TlObject<'messages.AllStickers'> { hash: bigint; sets: Api.TypeStickerSet[]; }
    export interface RecentStickersNotModified extends TlObject<'messages.RecentStickersNotModified'> {}
    export interface RecentStickers extends TlObject<'messages.RecentStickers'> { hash: bigint; stickers: Api.TypeDocument[]; }
    export interface FavedStickersNotModified extends TlObject<'messages.FavedStickersNotModified'> {}
    export interface FavedStickers extends TlObject<'messages.FavedStickers'> { hash: bigint; stickers: Api.TypeDocument[]; }
    export interface StickersNotModified extends TlObject<'messages.StickersNotModified'> {}
    export interface Stickers extends TlObject<'messages.Stickers'> { hash: bigint; stickers: Api.TypeDocument[]; }
    export interface FeaturedStickersNotModified extends TlObject<'messages.FeaturedStickersNotModified'> {}
    export interface FeaturedStickers extends TlObject<'messages.FeaturedStickers'> { premium?: boolean; hash: bigint; sets: Api.TypeStickerSetCovered[]; }
    export interface FoundStickerSetsNotModified extends TlObject<'messages.FoundStickerSetsNotModified'> {}
    export interface FoundStickerSets extends TlObject<'messages.FoundStickerSets'> { hash: bigint; sets: Api.TypeStickerSetCovered[]; }
    export interface StickerSetInstallResultSuccess extends TlObject<'messages.StickerSetInstallResultSuccess'> {}
    export interface SavedGifsNotModified extends TlObject<'messages.SavedGifsNotModified'> {}
    export interface SavedGifs extends TlObject<'messages.SavedGifs'> { hash: bigint; gifs: Api.TypeDocument[]; }
    export interface MessageReactionsList extends TlObject<'messages.MessageReactionsList'> { count: number; reactions: Api.TypeMessagePeerReaction[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; nextOffset?: string; }
    export interface AvailableReactionsNotModified extends TlObject<'messages.AvailableReactionsNotModified'> {}
    export interface AvailableReactions extends TlObject<'messages.AvailableReactions'> { hash: number; reactions: Api.TypeAvailableReaction[]; }
    export interface ReactionsNotModified extends TlObject<'messages.ReactionsNotModified'> {}
    export interface Reactions extends TlObject<'messages.Reactions'> { hash: bigint; reactions: Api.TypeReaction[]; }
    export interface Dialogs extends TlObject<'messages.Dialogs'> { dialogs: Api.TypeDialog[]; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface DialogsSlice extends TlObject<'messages.DialogsSlice'> { count: number; dialogs: Api.TypeDialog[]; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface DialogsNotModified extends TlObject<'messages.DialogsNotModified'> { count: number; }
    export interface PeerDialogs extends TlObject<'messages.PeerDialogs'> { dialogs: Api.TypeDialog[]; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; state: Api.updates.TypeState; }
    export interface ForumTopics extends TlObject<'messages.ForumTopics'> { orderByCreateDate?: boolean; count: number; topics: Api.TypeForumTopic[]; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ExportedChatInvites extends TlObject<'messages.ExportedChatInvites'> { invites: Api.TypeExportedChatInvite[]; users: Api.TypeUser[]; }
    export interface ExportedChatInvite extends TlObject<'messages.ExportedChatInvite'> { invite: Api.TypeExportedChatInvite; users: Api.TypeUser[]; }
    export interface ExportedChatInviteReplaced extends TlObject<'messages.ExportedChatInviteReplaced'> { invite: Api.TypeExportedChatInvite; newInvite: Api.TypeExportedChatInvite; users: Api.TypeUser[]; }
    export interface ChatInviteImporters extends TlObject<'messages.ChatInviteImporters'> { importers: Api.TypeChatInviteImporter[]; users: Api.TypeUser[]; }
    export interface BotApp extends TlObject<'messages.BotApp'> { inactive?: boolean; requestWriteAccess?: boolean; app: Api.TypeBotApp; }
    export interface BotCallbackAnswer extends TlObject<'messages.BotCallbackAnswer'> { alert?: boolean; hasUrl?: boolean; nativeUi?: boolean; message?: string; url?: string; cacheTime: number; }
    export interface BotResults extends TlObject<'messages.BotResults'> { gallery?: boolean; queryId: bigint; nextOffset?: string; switchPm?: Api.TypeInlineBotSwitchPM; switchWebview?: Api.TypeInlineBotWebView; results: Api.TypeBotInlineResult[]; cacheTime: number; users: Api.TypeUser[]; }
    export interface DhConfigNotModified extends TlObject<'messages.DhConfigNotModified'> { random: Uint8Array<ArrayBuffer>; }
    export interface DhConfig extends TlObject<'messages.DhConfig'> { g: number; p: Uint8Array<ArrayBuffer>; random: Uint8Array<ArrayBuffer>; }
    export interface GetMessages extends TlRequest<Api.messages.TypeMessages, 'messages.GetMessages'> { id: Api.TypeInputMessage[]; }
    export interface GetHistory extends TlRequest<Api.messages.TypeMessages, 'messages.GetHistory'> { peer: Api.TypeInputPeer; offsetId: number; offsetDate: number; addOffset: number; limit: number; maxId: number; minId: number; hash: bigint; }
    export interface GetReplies extends TlRequest<Api.messages.TypeMessages, 'messages.GetReplies'> { peer: Api.TypeInputPeer; msgId: number; offsetId: number; offsetDate: number; addOffset: number; limit: number; maxId: number; minId: number; hash: bigint; }
    export interface GetDiscussionMessage extends TlRequest<Api.messages.TypeDiscussionMessage, 'messages.GetDiscussionMessage'> { peer: Api.TypeInputPeer; msgId: number; }
    export interface GetScheduledHistory extends TlRequest<Api.messages.TypeMessages, 'messages.GetScheduledHistory'> { peer: Api.TypeInputPeer; hash: bigint; }
    export interface Search extends TlRequest<Api.messages.TypeMessages, 'messages.Search'> { peer: Api.TypeInputPeer; q: string; topMsgId?: number; filter: Api.TypeMessagesFilter; minDate: number; maxDate: number; offsetId: number; addOffset: number; limit: number; maxId: number; minId: number; hash: bigint; }
    export interface SearchGlobal extends TlRequest<Api.messages.TypeMessages, 'messages.SearchGlobal'> { folderId?: number; q: string; filter: Api.TypeMessagesFilter; minDate: number; maxDate: number; offsetRate: number; offsetPeer: Api.TypeInputPeer; offsetId: number; limit: number; }
    export interface GetUnreadMentions extends TlRequest<Api.messages.TypeMessages, 'messages.GetUnreadMentions'> { peer: Api.TypeInputPeer; offsetId: number; addOffset: number; limit: number; maxId: number; minId: number; }
    export interface GetUnreadReactions extends TlRequest<Api.messages.TypeMessages, 'messages.GetUnreadReactions'> { peer: Api.TypeInputPeer; offsetId: number; addOffset: number; limit: number; maxId: number; minId: number; }
    export interface ReadMentions extends TlRequest<Api.messages.TypeAffectedHistory, 'messages.ReadMentions'> { peer: Api.TypeInputPeer; }
    export interface ReadReactions extends TlRequest<Api.messages.TypeAffectedHistory, 'messages.ReadReactions'> { peer: Api.TypeInputPeer; }
    export interface ReadHistory extends TlRequest<Api.messages.TypeAffectedMessages, 'messages.ReadHistory'> { peer: Api.TypeInputPeer; maxId: number; }
    export interface ReadDiscussion extends TlRequest<boolean, 'messages.ReadDiscussion'> { peer: Api.TypeInputPeer; msgId: number; readMaxId: number; }
    export interface ReadMessageContents extends TlRequest<Api.messages.TypeAffectedMessages, 'messages.ReadMessageContents'> { id: number[]; }
    export interface DeleteHistory extends TlRequest<Api.messages.TypeAffectedHistory, 'messages.DeleteHistory'> { revoke?: boolean; peer: Api.TypeInputPeer; }
    export interface DeleteMessages extends TlRequest<Api.messages.TypeAffectedMessages, 'messages.DeleteMessages'> { revoke?: boolean; id: number[]; }
    export interface SendMessage extends TlRequest<Api.TypeUpdates, 'messages.SendMessage'> { noWebpage?: boolean; silent?: boolean; clearDraft?: boolean; updateStickersetsOrder?: boolean; peer: Api.TypeInputPeer; replyTo?: Api.TypeInputReplyTo; message: string; randomId: bigint; entities?: Api.TypeMessageEntity[]; scheduleDate?: number; sendAs?: Api.TypeInputPeer; }
    export interface SendMedia extends TlRequest<Api.TypeUpdates, 'messages.SendMedia'> { noWebpage?: boolean; silent?: boolean; clearDraft?: boolean; updateStickersetsOrder?: boolean; peer: Api.TypeInputPeer; replyTo?: Api.TypeInputReplyTo; media: Api.TypeInputMedia; message: string; randomId: bigint; entities?: Api.TypeMessageEntity[]; scheduleDate?: number; sendAs?: Api.TypeInputPeer; }
    export interface UploadMedia extends TlRequest<Api.TypeMessageMedia, 'messages.UploadMedia'> { peer: Api.TypeInputPeer; media: Api.TypeInputMedia; }
    export interface SendMultiMedia extends TlRequest<Api.TypeUpdates, 'messages.SendMultiMedia'> { silent?: boolean; clearDraft?: boolean; peer: Api.TypeInputPeer; replyTo?: Api.TypeInputReplyTo; multiMedia: Api.TypeInputSingleMedia[]; scheduleDate?: number; sendAs?: Api.TypeInputPeer; }
    export interface ForwardMessages extends TlRequest<Api.TypeUpdates, 'messages.ForwardMessages'> { silent?: boolean; withMyScore?: boolean; dropAuthor?: boolean; dropMediaCaptions?: boolean; fromPeer: Api.TypeInputPeer; id: number[]; randomId: bigint[]; toPeer: Api.TypeInputPeer; topMsgId?: number; scheduleDate?: number; sendAs?: Api.TypeInputPeer; }
    export interface EditMessage extends TlRequest<Api.TypeUpdates, 'messages.EditMessage'> { noWebpage?: boolean; peer: Api.TypeInputPeer; id: number; message?: string; media?: Api.TypeInputMedia; entities?: Api.TypeMessageEntity[]; scheduleDate?: number; }
    export interface SendScheduledMessages extends TlRequest<Api.TypeUpdates, 'messages.SendScheduledMessages'> { peer: Api.TypeInputPeer; id: number[]; }
    export interface DeleteScheduledMessages extends TlRequest<Api.TypeUpdates, 'messages.DeleteScheduledMessages'> { peer: Api.TypeInputPeer; id: number[]; }
    export interface SetTyping extends TlRequest<boolean, 'messages.SetTyping'> { peer: Api.TypeInputPeer; topMsgId?: number; action: Api.TypeSendMessageAction; }
    export interface GetMessagesViews extends TlRequest<Api.messages.TypeMessageViews, 'messages.GetMessagesViews'> { peer: Api.TypeInputPeer; id: number[]; increment: boolean; }
    export interface GetMessageReadParticipants extends TlRequest<Api.TypeReadParticipantDate[], 'messages.GetMessageReadParticipants'> { peer: Api.TypeInputPeer; msgId: number; }
    export interface GetExtendedMedia extends TlRequest<Api.TypeUpdates, 'messages.GetExtendedMedia'> { peer: Api.TypeInputPeer; id: number[]; }
    export interface GetWebPagePreview extends TlRequest<Api.TypeMessageMedia, 'messages.GetWebPagePreview'> { message: string; entities?: Api.TypeMessageEntity[]; }
    export interface GetPollVotes extends TlRequest<Api.messages.TypeVotesList, 'messages.GetPollVotes'> { peer: Api.TypeInputPeer; id: number; option?: Uint8Array<ArrayBuffer>; offset?: string; limit: number; }
    export interface SendVote extends TlRequest<Api.TypeUpdates, 'messages.SendVote'> { peer: Api.TypeInputPeer; msgId: number; options: Uint8Array<ArrayBuffer>[]; }
    export interface UpdatePinnedMessage extends TlRequest<Api.TypeUpdates, 'messages.UpdatePinnedMessage'> { silent?: boolean; unpin?: boolean; pmOneside?: boolean; peer: Api.TypeInputPeer; id: number; }
    export interface UnpinAllMessages extends TlRequest<Api.messages.TypeAffectedHistory, 'messages.UnpinAllMessages'> { peer: Api.TypeInputPeer; topMsgId?: number; }
    export interface TranslateText extends TlRequest<Api.messages.TypeTranslatedText, 'messages.TranslateText'> { peer?: Api.TypeInputPeer; id?: number[]; text?: Api.TypeTextWithEntities[]; toLang: string; }
    export interface TranscribeAudio extends TlRequest<Api.messages.TypeTranscribedAudio, 'messages.TranscribeAudio'> { peer: Api.TypeInputPeer; msgId: number; }
    export interface Report extends TlRequest<boolean, 'messages.Report'> { peer: Api.TypeInputPeer; id: number[]; reason: Api.TypeReportReason; message: string; }
    export interface ReportSpam extends TlRequest<boolean, 'messages.ReportSpam'> { peer: Api.TypeInputPeer; }
    export interface SaveDefaultSendAs extends TlRequest<boolean, 'messages.SaveDefaultSendAs'> { peer: Api.TypeInputPeer; sendAs: Api.TypeInputPeer; }
    export interface SaveDraft extends TlRequest<boolean, 'messages.SaveDraft'> { replyTo?: Api.TypeInputReplyTo; peer: Api.TypeInputPeer; message: string; entities?: Api.TypeMessageEntity[]; }
    export interface GetDialogs extends TlRequest<Api.messages.TypeDialogs, 'messages.GetDialogs'> { excludePinned?: boolean; folderId?: number; offsetDate: number; offsetId: number; offsetPeer: Api.TypeInputPeer; limit: number; hash: bigint; }
    export interface GetPinnedDialogs extends TlRequest<Api.messages.TypePeerDialogs, 'messages.GetPinnedDialogs'> { folderId: number; }
    export interface GetPeerDialogs extends TlRequest<Api.messages.TypePeerDialogs, 'messages.GetPeerDialogs'> { peers: Api.TypeInputDialogPeer[]; }
    export interface ToggleDialogPin extends TlRequest<boolean, 'messages.ToggleDialogPin'> { pinned?: boolean; peer: Api.TypeInputDialogPeer; }
    export interface MarkDialogUnread extends TlRequest<boolean, 'messages.MarkDialogUnread'> { unread?: boolean; peer: Api.TypeInputDialogPeer; }
    export interface GetPeerSettings extends TlRequest<Api.messages.TypePeerSettings, 'messages.GetPeerSettings'> { peer: Api.TypeInputPeer; }
    export interface HidePeerSettingsBar extends TlRequest<boolean, 'messages.HidePeerSettingsBar'> { peer: Api.TypeInputPeer; }
    export interface TogglePeerTranslations extends TlRequest<boolean, 'messages.TogglePeerTranslations'> { disabled?: boolean; peer: Api.TypeInputPeer; }
    export interface GetDialogFilters extends TlRequest<Api.TypeDialogFilter[], 'messages.GetDialogFilters'> {}
    export interface GetSuggestedDialogFilters extends TlRequest<Api.TypeDialogFilterSuggested[], 'messages.GetSuggestedDialogFilters'> {}
    export interface UpdateDialogFilter extends TlRequest<boolean, 'messages.UpdateDialogFilter'> { id: number; filter?: Api.TypeDialogFilter; }
    export interface UpdateDialogFiltersOrder extends TlRequest<boolean, 'messages.UpdateDialogFiltersOrder'> { order: number[]; }
    export interface GetCommonChats extends TlRequest<Api.messages.TypeChats, 'messages.GetCommonChats'> { userId: Api.TypeInputUser; maxId: bigint; limit: number; }
    export interface GetFullChat extends TlRequest<Api.messages.TypeChatFull, 'messages.GetFullChat'> { chatId: bigint; }
    export interface CreateChat extends TlRequest<Api.TypeUpdates, 'messages.CreateChat'> { users: Api.TypeInputUser[]; title: string; }
    export interface AddChatUser extends TlRequest<Api.TypeUpdates, 'messages.AddChatUser'> { chatId: bigint; userId: Api.TypeInputUser; }
    export interface DeleteChatUser extends TlRequest<Api.TypeUpdates, 'messages.DeleteChatUser'> { chatId: bigint; userId: Api.TypeInputUser; }
    export interface DeleteChat extends TlRequest<boolean, 'messages.DeleteChat'> { chatId: bigint; }
    export interface MigrateChat extends TlRequest<Api.TypeUpdates, 'messages.MigrateChat'> { chatId: bigint; }
    export interface EditChatTitle extends TlRequest<Api.TypeUpdates, 'messages.EditChatTitle'> { chatId: bigint; title: string; }
    export interface EditChatPhoto extends TlRequest<Api.TypeUpdates, 'messages.EditChatPhoto'> { chatId: bigint; photo: Api.TypeInputChatPhoto; }
    export interface EditChatAbout extends TlRequest<boolean, 'messages.EditChatAbout'> { peer: Api.TypeInputPeer; about: string; }
    export interface EditChatDefaultBannedRights extends TlRequest<Api.TypeUpdates, 'messages.EditChatDefaultBannedRights'> { peer: Api.TypeInputPeer; bannedRights: Api.TypeChatBannedRights; }
    export interface ToggleNoForwards extends TlRequest<Api.TypeUpdates, 'messages.ToggleNoForwards'> { peer: Api.TypeInputPeer; enabled: boolean; }
    export interface SetChatAvailableReactions extends TlRequest<Api.TypeUpdates, 'messages.SetChatAvailableReactions'> { peer: Api.TypeInputPeer; availableReactions: Api.TypeChatReactions; }
    export interface CheckChatInvite extends TlRequest<Api.TypeChatInvite, 'messages.CheckChatInvite'> { hash: string; }
    export interface ImportChatInvite extends TlRequest<Api.TypeUpdates, 'messages.ImportChatInvite'> { hash: string; }
    export interface ExportChatInvite extends TlRequest<Api.TypeExportedChatInvite, 'messages.ExportChatInvite'> { requestNeeded?: boolean; peer: Api.TypeInputPeer; expireDate?: number; usageLimit?: number; title?: string; }
    export interface EditExportedChatInvite extends TlRequest<Api.messages.TypeExportedChatInvite, 'messages.EditExportedChatInvite'> { revoked?: boolean; peer: Api.TypeInputPeer; link: string; expireDate?: number; usageLimit?: number; requestNeeded?: boolean; title?: string; }
    export interface DeleteExportedChatInvite extends TlRequest<boolean, 'messages.DeleteExportedChatInvite'> { peer: Api.TypeInputPeer; link: string; }
    export interface DeleteRevokedExportedChatInvites extends TlRequest<boolean, 'messages.DeleteRevokedExportedChatInvites'> { peer: Api.TypeInputPeer; adminId: Api.TypeInputUser; }
    export interface GetExportedChatInvites extends TlRequest<Api.messages.TypeExportedChatInvites, 'messages.GetExportedChatInvites'> { revoked?: boolean; peer: Api.TypeInputPeer; adminId: Api.TypeInputUser; limit: number; }
    export interface GetChatInviteImporters extends TlRequest<Api.messages.TypeChatInviteImporters, 'messages.GetChatInviteImporters'> { requested?: boolean; peer: Api.TypeInputPeer; link?: string; offsetDate: number; offsetUser: Api.TypeInputUser; limit: number; }
    export interface HideChatJoinRequest extends TlRequest<Api.TypeUpdates, 'messages.HideChatJoinRequest'> { approved?: boolean; peer: Api.TypeInputPeer; userId: Api.TypeInputUser; }
    export interface HideAllChatJoinRequests extends TlRequest<Api.TypeUpdates, 'messages.HideAllChatJoinRequests'> { approved?: boolean; peer: Api.TypeInputPeer; link?: string; }
    export interface GetStickerSet extends TlRequest<Api.messages.TypeStickerSet, 'messages.GetStickerSet'> { stickerset: Api.TypeInputStickerSet; hash: number; }
    export interface GetAllStickers extends TlRequest<Api.messages.TypeAllStickers, 'messages.GetAllStickers'> { hash: bigint; }
    export interface GetEmojiStickers extends TlRequest<Api.messages.TypeAllStickers, 'messages.GetEmojiStickers'> { hash: bigint; }
    export interface GetRecentStickers extends TlRequest<Api.messages.TypeRecentStickers, 'messages.GetRecentStickers'> { hash: bigint; }
    export interface GetFavedStickers extends TlRequest<Api.messages.TypeFavedStickers, 'messages.GetFavedStickers'> { hash: bigint; }
    export interface GetStickers extends TlRequest<Api.messages.TypeStickers, 'messages.GetStickers'> { emoticon: string; hash: bigint; }
    export interface GetFeaturedStickers extends TlRequest<Api.messages.TypeFeaturedStickers, 'messages.GetFeaturedStickers'> { hash: bigint; }
    export interface GetFeaturedEmojiStickers extends TlRequest<Api.messages.TypeFeaturedStickers, 'messages.GetFeaturedEmojiStickers'> { hash: bigint; }
    export interface SearchStickerSets extends TlRequest<Api.messages.TypeFoundStickerSets, 'messages.SearchStickerSets'> { q: string; hash: bigint; }
    export interface InstallStickerSet extends TlRequest<Api.messages.TypeStickerSetInstallResult, 'messages.InstallStickerSet'> { stickerset: Api.TypeInputStickerSet; archived: boolean; }
    export interface UninstallStickerSet extends TlRequest<boolean, 'messages.UninstallStickerSet'> { stickerset: Api.TypeInputStickerSet; }
    export interface FaveSticker extends TlRequest<boolean, 'messages.FaveSticker'> { id: Api.TypeInputDocument; unfave: boolean; }
    export interface SaveRecentSticker extends TlRequest<boolean, 'messages.SaveRecentSticker'> { id: Api.TypeInputDocument; unsave: boolean; }
    export interface ClearRecentStickers extends TlRequest<boolean, 'messages.ClearRecentStickers'> {}
    export interface GetCustomEmojiDocuments extends TlRequest<Api.TypeDocument[], 'messages.GetCustomEmojiDocuments'> { documentId: bigint[]; }
    export interface GetEmojiKeywordsDifference extends TlRequest<Api.TypeEmojiKeywordsDifference, 'messages.GetEmojiKeywordsDifference'> { langCode: string; fromVersion: number; }
    export interface GetSavedGifs extends TlRequest<Api.messages.TypeSavedGifs, 'messages.GetSavedGifs'> { hash: bigint; }
    export interface SaveGif extends TlRequest<boolean, 'messages.SaveGif'> { id: Api.TypeInputDocument; unsave: boolean; }
    export interface GetAvailableReactions extends TlRequest<Api.messages.TypeAvailableReactions, 'messages.GetAvailableReactions'> { hash: number; }
    export interface SendReaction extends TlRequest<Api.TypeUpdates, 'messages.SendReaction'> { addToRecent?: boolean; peer: Api.TypeInputPeer; msgId: number; reaction?: Api.TypeReaction[]; }
    export interface GetMessagesReactions extends TlRequest<Api.TypeUpdates, 'messages.GetMessagesReactions'> { peer: Api.TypeInputPeer; id: number[]; }
    export interface GetMessageReactionsList extends TlRequest<Api.messages.TypeMessageReactionsList, 'messages.GetMessageReactionsList'> { peer: Api.TypeInputPeer; id: number; reaction?: Api.TypeReaction; offset?: string; limit: number; }
    export interface SetDefaultReaction extends TlRequest<boolean, 'messages.SetDefaultReaction'> { reaction: Api.TypeReaction; }
    export interface GetTopReactions extends TlRequest<Api.messages.TypeReactions, 'messages.GetTopReactions'> { limit: number; hash: bigint; }
    export interface GetRecentReactions extends TlRequest<Api.messages.TypeReactions, 'messages.GetRecentReactions'> { limit: number; hash: bigint; }
    export interface ClearRecentReactions extends TlRequest<boolean, 'messages.ClearRecentReactions'> {}
    export interface GetBotCallbackAnswer extends TlRequest<Api.messages.TypeBotCallbackAnswer, 'messages.GetBotCallbackAnswer'> { game?: boolean; peer: Api.TypeInputPeer; msgId: number; data?: Uint8Array<ArrayBuffer>; }
    export interface GetInlineBotResults extends TlRequest<Api.messages.TypeBotResults, 'messages.GetInlineBotResults'> { bot: Api.TypeInputUser; peer: Api.TypeInputPeer; query: string; offset: string; }
    export interface SendInlineBotResult extends TlRequest<Api.TypeUpdates, 'messages.SendInlineBotResult'> { silent?: boolean; clearDraft?: boolean; peer: Api.TypeInputPeer; replyTo?: Api.TypeInputReplyTo; randomId: bigint; queryId: bigint; id: string; scheduleDate?: number; sendAs?: Api.TypeInputPeer; }
    export interface StartBot extends TlRequest<Api.TypeUpdates, 'messages.StartBot'> { bot: Api.TypeInputUser; peer: Api.TypeInputPeer; randomId: bigint; startParam: string; }
    export interface RequestWebView extends TlRequest<Api.TypeWebViewResult, 'messages.RequestWebView'> { fromBotMenu?: boolean; silent?: boolean; peer: Api.TypeInputPeer; bot: Api.TypeInputUser; url?: string; startParam?: string; themeParams?: Api.TypeDataJSON; platform: string; replyTo?: Api.TypeInputReplyTo; sendAs?: Api.TypeInputPeer; }
    export interface ProlongWebView extends TlRequest<boolean, 'messages.ProlongWebView'> { silent?: boolean; peer: Api.TypeInputPeer; bot: Api.TypeInputUser; queryId: bigint; replyTo?: Api.TypeInputReplyTo; sendAs?: Api.TypeInputPeer; }
    export interface RequestSimpleWebView extends TlRequest<Api.TypeSimpleWebViewResult, 'messages.RequestSimpleWebView'> { fromSwitchWebview?: boolean; fromSideMenu?: boolean; bot: Api.TypeInputUser; url?: string; startParam?: string; themeParams?: Api.TypeDataJSON; platform: string; }
    export interface RequestAppWebView extends TlRequest<Api.TypeAppWebViewResult, 'messages.RequestAppWebView'> { writeAllowed?: boolean; peer: Api.TypeInputPeer; app: Api.TypeInputBotApp; startParam?: string; themeParams?: Api.TypeDataJSON; platform: string; }
    export interface SendWebViewData extends TlRequest<Api.TypeUpdates, 'messages.SendWebViewData'> { bot: Api.TypeInputUser; randomId: bigint; buttonText: string; data: string; }
    export interface GetBotApp extends TlRequest<Api.messages.TypeBotApp, 'messages.GetBotApp'> { app: Api.TypeInputBotApp; hash: bigint; }
    export interface GetAttachMenuBots extends TlRequest<Api.TypeAttachMenuBots, 'messages.GetAttachMenuBots'> { hash: bigint; }
    export interface GetAttachMenuBot extends TlRequest<Api.TypeAttachMenuBotsBot, 'messages.GetAttachMenuBot'> { bot: Api.TypeInputUser; }
    export interface ToggleBotInAttachMenu extends TlRequest<boolean, 'messages.ToggleBotInAttachMenu'> { writeAllowed?: boolean; bot: Api.TypeInputUser; enabled: boolean; }
    export interface RequestUrlAuth extends TlRequest<Api.TypeUrlAuthResult, 'messages.RequestUrlAuth'> { peer?: Api.TypeInputPeer; msgId?: number; buttonId?: number; url?: string; }
    export interface AcceptUrlAuth extends TlRequest<Api.TypeUrlAuthResult, 'messages.AcceptUrlAuth'> { writeAllowed?: boolean; peer?: Api.TypeInputPeer; msgId?: number; buttonId?: number; url?: string; }
    export interface GetDhConfig extends TlRequest<Api.messages.TypeDhConfig, 'messages.GetDhConfig'> { version: number; randomLength: number; }
    export type TypeChatFull = ChatFull;
    export type TypeChats = Chats | ChatsSlice;
    export type TypePeerSettings = PeerSettings;
    export type TypeMessages = Messages | MessagesSlice | ChannelMessages | MessagesNotModified;
    export type TypeAffectedMessages = AffectedMessages;
    export type TypeAffectedHistory = AffectedHistory;
    export type TypeMessageViews = MessageViews;
    export type TypeDiscussionMessage = DiscussionMessage;
    export type TypeVotesList = VotesList;
    export type TypeTranslatedText = TranslateResult;
    export type TypeTranscribedAudio = TranscribedAudio;
    export type TypeSponsoredMessages = SponsoredMessages | SponsoredMessagesEmpty;
    export type TypeStickerSet = StickerSet | StickerSetNotModified;
    export type TypeAllStickers = AllStickersNotModified | AllStickers;
    export type TypeRecentStickers = RecentStickersNotModified | RecentStickers;
    export type TypeFavedStickers = FavedStickersNotModified | FavedStickers;
    export type TypeStickers = StickersNotModified | Stickers;
    export type TypeFeaturedStickers = FeaturedStickersNotModified | FeaturedStickers;
    export type TypeFoundStickerSets = FoundStickerSetsNotModified | FoundStickerSets;
    export type TypeStickerSetInstallResult = StickerSetInstallResultSuccess;
    export type TypeSavedGifs = SavedGifsNotModified | SavedGifs;
    export type TypeMessageReactionsList = MessageReactionsList;
    export type TypeAvailableReactions = AvailableReactionsNotModified | AvailableReactions;
    export type TypeReactions = ReactionsNotModified | Reactions;
    export type TypeDialogs = Dialogs | DialogsSlice | DialogsNotModified;
    export type TypePeerDialogs = PeerDialogs;
    export type TypeForumTopics = ForumTopics;
    export type TypeExportedChatInvites = ExportedChatInvites;
    export type TypeExportedChatInvite = ExportedChatInvite | ExportedChatInviteReplaced;
    export type TypeChatInviteImporters = ChatInviteImporters;
    export type TypeBotApp = BotApp;
    export type TypeBotCallbackAnswer = BotCallbackAnswer;
    export type TypeBotResults = BotResults;
    export type TypeDhConfig = DhConfigNotModified | DhConfig;
  }
  export namespace payments {
    export interface PaymentForm extends TlObject<'payments.PaymentForm'> { canSaveCredentials?: boolean; passwordMissing?: boolean; formId: bigint; title: string; description: string; photo?: Api.TypeWebDocument; invoice: Api.TypeInvoice; providerId: bigint; url: string; nativeProvider?: string; nativeParams?: Api.TypeDataJSON; savedInfo?: Api.TypePaymentRequestedInfo; savedCredentials?: Api.TypePaymentSavedCredentials[]; users: Api.TypeUser[]; }
    export interface ValidatedRequestedInfo extends TlObject<'payments.ValidatedRequestedInfo'> { id?: string; shippingOptions?: Api.TypeShippingOption[]; }
    export interface PaymentResult extends TlObject<'payments.PaymentResult'> { updates: Api.TypeUpdates; }
    export interface PaymentVerificationNeeded extends TlObject<'payments.PaymentVerificationNeeded'> { url: string; }
    export interface PaymentReceipt extends TlObject<'payments.PaymentReceipt'> { invoice: Api.TypeInvoice; info?: Api.TypePaymentRequestedInfo; shipping?: Api.TypeShippingOption; tipAmount?: bigint; currency: string; totalAmount: bigint; credentialsTitle: string; users: Api.TypeUser[]; }
    export interface GiveawayInfo extends TlObject<'payments.GiveawayInfo'> { participating?: boolean; preparingResults?: boolean; startDate: number; joinedTooEarlyDate?: number; adminDisallowedChatId?: bigint; disallowedCountry?: string; }
    export interface GiveawayInfoResults extends TlObject<'payments.GiveawayInfoResults'> { winner?: boolean; refunded?: boolean; startDate: number; giftCodeSlug?: string; finishDate: number; winnersCount: number; activatedCount: number; }
    export interface CheckedGiftCode extends TlObject<'payments.CheckedGiftCode'> { viaGiveaway?: boolean; fromId?: Api.TypePeer; giveawayMsgId?: number; toId?: bigint; date: number; months: number; usedDate?: number; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface GetPaymentForm extends TlRequest<Api.payments.TypePaymentForm, 'payments.GetPaymentForm'> { invoice: Api.TypeInputInvoice; }
    export interface GetPaymentReceipt extends TlRequest<Api.payments.TypePaymentReceipt, 'payments.GetPaymentReceipt'> { peer: Api.TypeInputPeer; msgId: number; }
    export interface ValidateRequestedInfo extends TlRequest<Api.payments.TypeValidatedRequestedInfo, 'payments.ValidateRequestedInfo'> { save?: boolean; invoice: Api.TypeInputInvoice; info: Api.TypePaymentRequestedInfo; }
    export interface SendPaymentForm extends TlRequest<Api.payments.TypePaymentResult, 'payments.SendPaymentForm'> { formId: bigint; invoice: Api.TypeInputInvoice; requestedInfoId?: string; shippingOptionId?: string; credentials: Api.TypeInputPaymentCredentials; tipAmount?: bigint; }
    export interface CheckGiftCode extends TlRequest<Api.payments.TypeCheckedGiftCode, 'payments.CheckGiftCode'> { slug: string; }
    export interface ApplyGiftCode extends TlRequest<Api.TypeUpdates, 'payments.ApplyGiftCode'> { slug: string; }
    export interface GetGiveawayInfo extends TlRequest<Api.payments.TypeGiveawayInfo, 'payments.GetGiveawayInfo'> { peer: Api.TypeInputPeer; msgId: number; }
    export type TypePaymentForm = PaymentForm;
    export type TypeValidatedRequestedInfo = ValidatedRequestedInfo;
    export type TypePaymentResult = PaymentResult | PaymentVerificationNeeded;
    export type TypePaymentReceipt = PaymentReceipt;
    export type TypeGiveawayInfo = GiveawayInfo | GiveawayInfoResults;
    export type TypeCheckedGiftCode = CheckedGiftCode;
  }
  export namespace phone {
    export interface GroupCall extends TlObject<'phone.GroupCall'> { call: Api.TypeGroupCall; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface GroupParticipants extends TlObject<'phone.GroupParticipants'> { participants: Api.TypeGroupCallParticipant[]; nextOffset: string; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ExportedGroupCallInvite extends TlObject<'phone.ExportedGroupCallInvite'> { link: string; }
    export interface PhoneCall extends TlObject<'phone.PhoneCall'> { phoneCall: Api.TypePhoneCall; users: Api.TypeUser[]; }
    export interface RequestCall extends TlRequest<Api.phone.TypePhoneCall, 'phone.RequestCall'> { video?: boolean; userId: Api.TypeInputUser; randomId: number; gAHash: Uint8Array<ArrayBuffer>; protocol: Api.TypePhoneCallProtocol; }
    export interface AcceptCall extends TlRequest<Api.phone.TypePhoneCall, 'phone.AcceptCall'> { peer: Api.TypeInputPhoneCall; gB: Uint8Array<ArrayBuffer>; protocol: Api.TypePhoneCallProtocol; }
    export interface ConfirmCall extends TlRequest<Api.phone.TypePhoneCall, 'phone.ConfirmCall'> { peer: Api.TypeInputPhoneCall; gA: Uint8Array<ArrayBuffer>; keyFingerprint: bigint; protocol: Api.TypePhoneCallProtocol; }
    export interface ReceivedCall extends TlRequest<boolean, 'phone.ReceivedCall'> { peer: Api.TypeInputPhoneCall; }
    export interface DiscardCall extends TlRequest<Api.TypeUpdates, 'phone.DiscardCall'> { video?: boolean; peer: Api.TypeInputPhoneCall; duration: number; reason: Api.TypePhoneCallDiscardReason; connectionId: bigint; }
    export interface SetCallRating extends TlRequest<Api.TypeUpdates, 'phone.SetCallRating'> { peer: Api.TypeInputPhoneCall; rating: number; comment: string; }
    export interface SendSignalingData extends TlRequest<boolean, 'phone.SendSignalingData'> { peer: Api.TypeInputPhoneCall; data: Uint8Array<ArrayBuffer>; }
    export interface CreateGroupCall extends TlRequest<Api.TypeUpdates, 'phone.CreateGroupCall'> { peer: Api.TypeInputPeer; randomId: number; }
    export interface JoinGroupCall extends TlRequest<Api.TypeUpdates, 'phone.JoinGroupCall'> { muted?: boolean; videoStopped?: boolean; call: Api.TypeInputGroupCall; joinAs: Api.TypeInputPeer; inviteHash?: string; params: Api.TypeDataJSON; }
    export interface LeaveGroupCall extends TlRequest<Api.TypeUpdates, 'phone.LeaveGroupCall'> { call: Api.TypeInputGroupCall; source: number; }
    export interface DiscardGroupCall extends TlRequest<Api.TypeUpdates, 'phone.DiscardGroupCall'> { call: Api.TypeInputGroupCall; }
    export interface GetGroupCall extends TlRequest<Api.phone.TypeGroupCall, 'phone.GetGroupCall'> { call: Api.TypeInputGroupCall; limit: number; }
    export interface GetGroupParticipants extends TlRequest<Api.phone.TypeGroupParticipants, 'phone.GetGroupParticipants'> { call: Api.TypeInputGroupCall; ids: Api.TypeInputPeer[]; sources: number[]; offset: string; limit: number; }
    export interface ExportGroupCallInvite extends TlRequest<Api.phone.TypeExportedGroupCallInvite, 'phone.ExportGroupCallInvite'> { canSelfUnmute?: boolean; call: Api.TypeInputGroupCall; }
    export interface ToggleGroupCallStartSubscription extends TlRequest<Api.TypeUpdates, 'phone.ToggleGroupCallStartSubscription'> { call: Api.TypeInputGroupCall; subscribed: boolean; }
    export interface EditGroupCallTitle extends TlRequest<Api.TypeUpdates, 'phone.EditGroupCallTitle'> { call: Api.TypeInputGroupCall; title: string; }
    export interface EditGroupCallParticipant extends TlRequest<Api.TypeUpdates, 'phone.EditGroupCallParticipant'> { call: Api.TypeInputGroupCall; participant: Api.TypeInputPeer; muted?: boolean; volume?: number; raiseHand?: boolean; videoStopped?: boolean; videoPaused?: boolean; presentationPaused?: boolean; }
    export interface JoinGroupCallPresentation extends TlRequest<Api.TypeUpdates, 'phone.JoinGroupCallPresentation'> { call: Api.TypeInputGroupCall; params: Api.TypeDataJSON; }
    export interface LeaveGroupCallPresentation extends TlRequest<Api.TypeUpdates, 'phone.LeaveGroupCallPresentation'> { call: Api.TypeInputGroupCall; }
    export type TypeGroupCall = GroupCall;
    export type TypeGroupParticipants = GroupParticipants;
    export type TypeExportedGroupCallInvite = ExportedGroupCallInvite;
    export type TypePhoneCall = PhoneCall;
  }
  export namespace photos {
    export interface Photos extends TlObject<'photos.Photos'> { photos: Api.TypePhoto[]; users: Api.TypeUser[]; }
    export interface PhotosSlice extends TlObject<'photos.PhotosSlice'> { count: number; photos: Api.TypePhoto[]; users: Api.TypeUser[]; }
    export interface Photo extends TlObject<'photos.Photo'> { photo: Api.TypePhoto; users: Api.TypeUser[]; }
    export interface GetUserPhotos extends TlRequest<Api.photos.TypePhotos, 'photos.GetUserPhotos'> { userId: Api.TypeInputUser; offset: number; maxId: bigint; limit: number; }
    export interface UploadProfilePhoto extends TlRequest<Api.photos.TypePhoto, 'photos.UploadProfilePhoto'> { fallback?: boolean; file?: Api.TypeInputFile; video?: Api.TypeInputFile; videoStartTs?: number; }
    export interface UpdateProfilePhoto extends TlRequest<Api.photos.TypePhoto, 'photos.UpdateProfilePhoto'> { fallback?: boolean; id: Api.TypeInputPhoto; }
    export interface DeletePhotos extends TlRequest<bigint[], 'photos.DeletePhotos'> { id: Api.TypeInputPhoto[]; }
    export interface UploadContactProfilePhoto extends TlRequest<Api.photos.TypePhoto, 'photos.UploadContactProfilePhoto'> { suggest?: boolean; save?: boolean; userId: Api.TypeInputUser; file?: Api.TypeInputFile; }
    export type TypePhotos = Photos | PhotosSlice;
    export type TypePhoto = Photo;
  }
  export namespace premium {
    export interface MyBoosts extends TlObject<'premium.MyBoosts'> { boosts: Api.TypeMyBoost[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface BoostsStatus extends TlObject<'premium.BoostsStatus'> { myBoost?: boolean; level: number; currentLevelBoosts: number; boosts: number; nextLevelBoosts?: number; audience?: Api.TypeStatsPercentValue; boostUrl: string; }
    export interface BoostsList extends TlObject<'premium.BoostsList'> { count: number; boosts: Api.TypeBoost[]; nextOffset?: string; users: Api.TypeUser[]; }
    export interface GetBoostsList extends TlRequest<Api.premium.TypeBoostsList, 'premium.GetBoostsList'> { peer: Api.TypeInputPeer; offset: string; limit: number; }
    export interface GetMyBoosts extends TlRequest<Api.premium.TypeMyBoosts, 'premium.GetMyBoosts'> {}
    export interface ApplyBoost extends TlRequest<Api.premium.TypeMyBoosts, 'premium.ApplyBoost'> { slots: number[]; peer: Api.TypeInputPeer; }
    export interface GetBoostsStatus extends TlRequest<Api.premium.TypeBoostsStatus, 'premium.GetBoostsStatus'> { peer: Api.TypeInputPeer; }
    export type TypeMyBoosts = MyBoosts;
    export type TypeBoostsStatus = BoostsStatus;
    export type TypeBoostsList = BoostsList;
  }
  export namespace stats {
    export interface BroadcastStats extends TlObject<'stats.BroadcastStats'> { period: Api.TypeStatsDateRangeDays; followers: Api.TypeStatsAbsValueAndPrev; viewsPerPost: Api.TypeStatsAbsValueAndPrev; sharesPerPost: Api.TypeStatsAbsValueAndPrev; reactionsPerPost: Api.TypeStatsAbsValueAndPrev; viewsPerStory: Api.TypeStatsAbsValueAndPrev; sharesPerStory: Api.TypeStatsAbsValueAndPrev; reactionsPerStory: Api.TypeStatsAbsValueAndPrev; enabledNotifications: Api.TypeStatsPercentValue; growthGraph: Api.TypeStatsGraph; followersGraph: Api.TypeStatsGraph; muteGraph: Api.TypeStatsGraph; topHoursGraph: Api.TypeStatsGraph; interactionsGraph: Api.TypeStatsGraph; viewsBySourceGraph: Api.TypeStatsGraph; newFollowersBySourceGraph: Api.TypeStatsGraph; languagesGraph: Api.TypeStatsGraph; reactionsByEmotionGraph: Api.TypeStatsGraph; storyInteractionsGraph: Api.TypeStatsGraph; storyReactionsByEmotionGraph: Api.TypeStatsGraph; recentPosts: Api.TypePostInteractionCounters[]; }
    export interface MegagroupStats extends TlObject<'stats.MegagroupStats'> { period: Api.TypeStatsDateRangeDays; members: Api.TypeStatsAbsValueAndPrev; messages: Api.TypeStatsAbsValueAndPrev; viewers: Api.TypeStatsAbsValueAndPrev; posters: Api.TypeStatsAbsValueAndPrev; growthGraph: Api.TypeStatsGraph; membersGraph: Api.TypeStatsGraph; topHoursGraph: Api.TypeStatsGraph; languagesGraph: Api.TypeStatsGraph; messagesGraph: Api.TypeStatsGraph; actionsGraph: Api.TypeStatsGraph; users: Api.TypeUser[]; }
    export interface MessageStats extends TlObject<'stats.MessageStats'> { viewsGraph: Api.TypeStatsGraph; reactionsByEmotionGraph: Api.TypeStatsGraph; }
    export interface StoryStats extends TlObject<'stats.StoryStats'> { viewsGraph: Api.TypeStatsGraph; reactionsByEmotionGraph: Api.TypeStatsGraph; }
    export interface PublicForwards extends TlObject<'stats.PublicForwards'> { count: number; forwards: Api.TypePublicForward[]; nextOffset?: string; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface GetBroadcastStats extends TlRequest<Api.stats.TypeBroadcastStats, 'stats.GetBroadcastStats'> { channel: Api.TypeInputChannel; }
    export interface GetMegagroupStats extends TlRequest<Api.stats.TypeMegagroupStats, 'stats.GetMegagroupStats'> { channel: Api.TypeInputChannel; }
    export interface GetMessageStats extends TlRequest<Api.stats.TypeMessageStats, 'stats.GetMessageStats'> { channel: Api.TypeInputChannel; msgId: number; }
    export interface GetStoryStats extends TlRequest<Api.stats.TypeStoryStats, 'stats.GetStoryStats'> { peer: Api.TypeInputPeer; id: number; }
    export interface GetMessagePublicForwards extends TlRequest<Api.stats.TypePublicForwards, 'stats.GetMessagePublicForwards'> { channel: Api.TypeInputChannel; msgId: number; offset: string; limit: number; }
    export interface GetStoryPublicForwards extends TlRequest<Api.stats.TypePublicForwards, 'stats.GetStoryPublicForwards'> { peer: Api.TypeInputPeer; id: number; offset: string; limit: number; }
    export interface LoadAsyncGraph extends TlRequest<Api.TypeStatsGraph, 'stats.LoadAsyncGraph'> { token: string; x?: bigint; }
    export type TypeBroadcastStats = BroadcastStats;
    export type TypeMegagroupStats = MegagroupStats;
    export type TypeMessageStats = MessageStats;
    export type TypeStoryStats = StoryStats;
    export type TypePublicForwards = PublicForwards;
  }
  export namespace stories {
    export interface AllStoriesNotModified extends TlObject<'stories.AllStoriesNotModified'> { state: string; stealthMode: Api.TypeStoriesStealthMode; }
    export interface AllStories extends TlObject<'stories.AllStories'> { hasMore?: boolean; state: string; peerStories: Api.TypePeerStories[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; stealthMode: Api.TypeStoriesStealthMode; }
    export interface PeerStories extends TlObject<'stories.PeerStories'> { stories: Api.TypePeerStories; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface Stories extends TlObject<'stories.Stories'> { count: number; stories: Api.TypeStoryItem[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface StoryViewsList extends TlObject<'stories.StoryViewsList'> { count: number; reactionsCount: number; views: Api.TypeStoryView[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; nextOffset?: string; }
    export interface GetAllStories extends TlRequest<Api.stories.TypeAllStories, 'stories.GetAllStories'> { next?: boolean; hidden?: boolean; state?: string; }
    export interface GetPeerStories extends TlRequest<Api.stories.TypePeerStories, 'stories.GetPeerStories'> { peer: Api.TypeInputPeer; }
    export interface GetStoriesByID extends TlRequest<Api.stories.TypeStories, 'stories.GetStoriesByID'> { peer: Api.TypeInputPeer; id: number[]; }
    export interface GetPinnedStories extends TlRequest<Api.stories.TypeStories, 'stories.GetPinnedStories'> { peer: Api.TypeInputPeer; offsetId: number; limit: number; }
    export interface GetStoriesArchive extends TlRequest<Api.stories.TypeStories, 'stories.GetStoriesArchive'> { peer: Api.TypeInputPeer; offsetId: number; limit: number; }
    export interface GetStoryViewsList extends TlRequest<Api.stories.TypeStoryViewsList, 'stories.GetStoryViewsList'> { justContacts?: boolean; reactionsFirst?: boolean; peer: Api.TypeInputPeer; q?: string; id: number; offset: string; limit: number; }
    export interface IncrementStoryViews extends TlRequest<boolean, 'stories.IncrementStoryViews'> { peer: Api.TypeInputPeer; id: number[]; }
    export interface ReadStories extends TlRequest<number[], 'stories.ReadStories'> { peer: Api.TypeInputPeer; maxId: number; }
    export interface DeleteStories extends TlRequest<number[], 'stories.DeleteStories'> { peer: Api.TypeInputPeer; id: number[]; }
    export interface TogglePinned extends TlRequest<number[], 'stories.TogglePinned'> { peer: Api.TypeInputPeer; id: number[]; pinned: boolean; }
    export interface GetPeerMaxIDs extends TlRequest<number[], 'stories.GetPeerMaxIDs'> { id: Api.TypeInputPeer[]; }
    export interface ExportStoryLink extends TlRequest<Api.TypeExportedStoryLink, 'stories.ExportStoryLink'> { peer: Api.TypeInputPeer; id: number; }
    export interface Report extends TlRequest<boolean, 'stories.Report'> { peer: Api.TypeInputPeer; id: number[]; reason: Api.TypeReportReason; message: string; }
    export interface TogglePeerStoriesHidden extends TlRequest<boolean, 'stories.TogglePeerStoriesHidden'> { peer: Api.TypeInputPeer; hidden: boolean; }
    export interface EditStory extends TlRequest<Api.TypeUpdates, 'stories.EditStory'> { peer: Api.TypeInputPeer; id: number; privacyRules?: Api.TypeInputPrivacyRule[]; }
    export interface SendReaction extends TlRequest<Api.TypeUpdates, 'stories.SendReaction'> { addToRecent?: boolean; peer: Api.TypeInputPeer; storyId: number; reaction: Api.TypeReaction; }
    export interface ActivateStealthMode extends TlRequest<Api.TypeUpdates, 'stories.ActivateStealthMode'> { past?: boolean; future?: boolean; }
    export type TypeAllStories = AllStoriesNotModified | AllStories;
    export type TypePeerStories = PeerStories;
    export type TypeStories = Stories;
    export type TypeStoryViewsList = StoryViewsList;
  }
  export namespace updates {
    export interface State extends TlObject<'updates.State'> { pts: number; qts: number; date: number; seq: number; }
    export interface DifferenceEmpty extends TlObject<'updates.DifferenceEmpty'> { date: number; seq: number; }
    export interface Difference extends TlObject<'updates.Difference'> { newMessages: Api.TypeMessage[]; otherUpdates: Api.TypeUpdate[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; state: Api.updates.TypeState; }
    export interface DifferenceSlice extends TlObject<'updates.DifferenceSlice'> { newMessages: Api.TypeMessage[]; otherUpdates: Api.TypeUpdate[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; intermediateState: Api.updates.TypeState; }
    export interface DifferenceTooLong extends TlObject<'updates.DifferenceTooLong'> { pts: number; }
    export interface ChannelDifferenceEmpty extends TlObject<'updates.ChannelDifferenceEmpty'> { final?: boolean; pts: number; timeout?: number; }
    export interface ChannelDifferenceTooLong extends TlObject<'updates.ChannelDifferenceTooLong'> { final?: boolean; timeout?: number; dialog: Api.TypeDialog; messages: Api.TypeMessage[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface ChannelDifference extends TlObject<'updates.ChannelDifference'> { final?: boolean; pts: number; timeout?: number; newMessages: Api.TypeMessage[]; otherUpdates: Api.TypeUpdate[]; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface GetState extends TlRequest<Api.updates.TypeState, 'updates.GetState'> {}
    export interface GetDifference extends TlRequest<Api.updates.TypeDifference, 'updates.GetDifference'> { pts: number; date: number; qts: number; }
    export interface GetChannelDifference extends TlRequest<Api.updates.TypeChannelDifference, 'updates.GetChannelDifference'> { force?: boolean; channel: Api.TypeInputChannel; filter: Api.TypeChannelMessagesFilter; pts: number; limit: number; }
    export type TypeState = State;
    export type TypeDifference = DifferenceEmpty | Difference | DifferenceSlice | DifferenceTooLong;
    export type TypeChannelDifference = ChannelDifferenceEmpty | ChannelDifferenceTooLong | ChannelDifference;
  }
  export namespace upload {
    export interface File extends TlObject<'upload.File'> { bytes: Uint8Array<ArrayBuffer>; }
    export interface WebFile extends TlObject<'upload.WebFile'> { size: number; mimeType: string; bytes: Uint8Array<ArrayBuffer>; }
    export interface SaveFilePart extends TlRequest<boolean, 'upload.SaveFilePart'> { fileId: bigint; filePart: number; bytes: Uint8Array<ArrayBuffer>; }
    export interface SaveBigFilePart extends TlRequest<boolean, 'upload.SaveBigFilePart'> { fileId: bigint; filePart: number; fileTotalParts: number; bytes: Uint8Array<ArrayBuffer>; }
    export interface GetFile extends TlRequest<Api.upload.TypeFile, 'upload.GetFile'> { precise?: boolean; location: Api.TypeInputFileLocation; offset: bigint; limit: number; }
    export interface GetWebFile extends TlRequest<Api.upload.TypeWebFile, 'upload.GetWebFile'> { location: Api.TypeInputWebFileLocation; offset: number; limit: number; }
    export type TypeFile = File;
    export type TypeWebFile = WebFile;
  }
  export namespace users {
    export interface UserFull extends TlObject<'users.UserFull'> { fullUser: Api.TypeUserFull; chats: Api.TypeChat[]; users: Api.TypeUser[]; }
    export interface GetUsers extends TlRequest<Api.TypeUser[], 'users.GetUsers'> { id: Api.TypeInputUser[]; }
    export interface GetFullUser extends TlRequest<Api.users.TypeUserFull, 'users.GetFullUser'> { id: Api.TypeInputUser; }
    export type TypeUserFull = UserFull;
  }
}

/** Every request by its class name, for servers that answer requests. */
export interface RequestsByName {
  'ReqPq': Api.ReqPq;
  'ReqPqMulti': Api.ReqPqMulti;
  'ReqPqMultiNew': Api.ReqPqMultiNew;
  'ReqDHParams': Api.ReqDHParams;
  'SetClientDHParams': Api.SetClientDHParams;
  'DestroyAuthKey': Api.DestroyAuthKey;
  'Ping': Api.Ping;
  'PingDelayDisconnect': Api.PingDelayDisconnect;
  'InvokeAfterMsg': Api.InvokeAfterMsg;
  'InitConnection': Api.InitConnection;
  'InvokeWithLayer': Api.InvokeWithLayer;
  'auth.SendCode': Api.auth.SendCode;
  'auth.ResendCode': Api.auth.ResendCode;
  'auth.SignIn': Api.auth.SignIn;
  'auth.SignUp': Api.auth.SignUp;
  'auth.LogOut': Api.auth.LogOut;
  'auth.ResetAuthorizations': Api.auth.ResetAuthorizations;
  'auth.ExportAuthorization': Api.auth.ExportAuthorization;
  'auth.ImportAuthorization': Api.auth.ImportAuthorization;
  'auth.ImportBotAuthorization': Api.auth.ImportBotAuthorization;
  'auth.ImportWebTokenAuthorization': Api.auth.ImportWebTokenAuthorization;
  'auth.CheckPassword': Api.auth.CheckPassword;
  'auth.ExportLoginToken': Api.auth.ExportLoginToken;
  'auth.ImportLoginToken': Api.auth.ImportLoginToken;
  'account.GetPassword': Api.account.GetPassword;
  'account.UpdatePasswordSettings': Api.account.UpdatePasswordSettings;
  'account.ConfirmPasswordEmail': Api.account.ConfirmPasswordEmail;
  'account.GetTmpPassword': Api.account.GetTmpPassword;
  'account.RegisterDevice': Api.account.RegisterDevice;
  'account.UnregisterDevice': Api.account.UnregisterDevice;
  'account.UpdateNotifySettings': Api.account.UpdateNotifySettings;
  'account.GetNotifySettings': Api.account.GetNotifySettings;
  'account.GetNotifyExceptions': Api.account.GetNotifyExceptions;
  'account.GetContactSignUpNotification': Api.account.GetContactSignUpNotification;
  'account.SetContactSignUpNotification': Api.account.SetContactSignUpNotification;
  'account.UpdateProfile': Api.account.UpdateProfile;
  'account.UpdateStatus': Api.account.UpdateStatus;
  'account.UpdateEmojiStatus': Api.account.UpdateEmojiStatus;
  'account.GetRecentEmojiStatuses': Api.account.GetRecentEmojiStatuses;
  'account.CheckUsername': Api.account.CheckUsername;
  'account.UpdateUsername': Api.account.UpdateUsername;
  'account.ToggleUsername': Api.account.ToggleUsername;
  'account.ReorderUsernames': Api.account.ReorderUsernames;
  'account.GetWallPapers': Api.account.GetWallPapers;
  'account.UploadWallPaper': Api.account.UploadWallPaper;
  'account.ReportPeer': Api.account.ReportPeer;
  'account.ReportProfilePhoto': Api.account.ReportProfilePhoto;
  'account.GetPrivacy': Api.account.GetPrivacy;
  'account.SetPrivacy': Api.account.SetPrivacy;
  'account.GetContentSettings': Api.account.GetContentSettings;
  'account.SetContentSettings': Api.account.SetContentSettings;
  'account.GetGlobalPrivacySettings': Api.account.GetGlobalPrivacySettings;
  'account.SetGlobalPrivacySettings': Api.account.SetGlobalPrivacySettings;
  'account.GetAuthorizations': Api.account.GetAuthorizations;
  'account.ResetAuthorization': Api.account.ResetAuthorization;
  'account.ChangeAuthorizationSettings': Api.account.ChangeAuthorizationSettings;
  'account.SetAuthorizationTTL': Api.account.SetAuthorizationTTL;
  'account.GetWebAuthorizations': Api.account.GetWebAuthorizations;
  'account.ResetWebAuthorization': Api.account.ResetWebAuthorization;
  'account.ResetWebAuthorizations': Api.account.ResetWebAuthorizations;
  'users.GetUsers': Api.users.GetUsers;
  'users.GetFullUser': Api.users.GetFullUser;
  'contacts.GetContacts': Api.contacts.GetContacts;
  'contacts.ImportContacts': Api.contacts.ImportContacts;
  'contacts.AddContact': Api.contacts.AddContact;
  'contacts.DeleteContacts': Api.contacts.DeleteContacts;
  'contacts.EditCloseFriends': Api.contacts.EditCloseFriends;
  'contacts.Block': Api.contacts.Block;
  'contacts.Unblock': Api.contacts.Unblock;
  'contacts.GetBlocked': Api.contacts.GetBlocked;
  'contacts.Search': Api.contacts.Search;
  'contacts.ResolveUsername': Api.contacts.ResolveUsername;
  'contacts.ResolvePhone': Api.contacts.ResolvePhone;
  'contacts.GetTopPeers': Api.contacts.GetTopPeers;
  'messages.GetMessages': Api.messages.GetMessages;
  'messages.GetHistory': Api.messages.GetHistory;
  'messages.GetReplies': Api.messages.GetReplies;
  'messages.GetDiscussionMessage': Api.messages.GetDiscussionMessage;
  'messages.GetScheduledHistory': Api.messages.GetScheduledHistory;
  'messages.Search': Api.messages.Search;
  'messages.SearchGlobal': Api.messages.SearchGlobal;
  'messages.GetUnreadMentions': Api.messages.GetUnreadMentions;
  'messages.GetUnreadReactions': Api.messages.GetUnreadReactions;
  'messages.ReadMentions': Api.messages.ReadMentions;
  'messages.ReadReactions': Api.messages.ReadReactions;
  'messages.ReadHistory': Api.messages.ReadHistory;
  'messages.ReadDiscussion': Api.messages.ReadDiscussion;
  'messages.ReadMessageContents': Api.messages.ReadMessageContents;
  'messages.DeleteHistory': Api.messages.DeleteHistory;
  'messages.DeleteMessages': Api.messages.DeleteMessages;
  'messages.SendMessage': Api.messages.SendMessage;
  'messages.SendMedia': Api.messages.SendMedia;
  'messages.UploadMedia': Api.messages.UploadMedia;
  'messages.SendMultiMedia': Api.messages.SendMultiMedia;
  'messages.ForwardMessages': Api.messages.ForwardMessages;
  'messages.EditMessage': Api.messages.EditMessage;
  'messages.SendScheduledMessages': Api.messages.SendScheduledMessages;
  'messages.DeleteScheduledMessages': Api.messages.DeleteScheduledMessages;
  'messages.SetTyping': Api.messages.SetTyping;
  'messages.GetMessagesViews': Api.messages.GetMessagesViews;
  'messages.GetMessageReadParticipants': Api.messages.GetMessageReadParticipants;
  'messages.GetExtendedMedia': Api.messages.GetExtendedMedia;
  'messages.GetWebPagePreview': Api.messages.GetWebPagePreview;
  'messages.GetPollVotes': Api.messages.GetPollVotes;
  'messages.SendVote': Api.messages.SendVote;
  'messages.UpdatePinnedMessage': Api.messages.UpdatePinnedMessage;
  'messages.UnpinAllMessages': Api.messages.UnpinAllMessages;
  'messages.TranslateText': Api.messages.TranslateText;
  'messages.TranscribeAudio': Api.messages.TranscribeAudio;
  'messages.Report': Api.messages.Report;
  'messages.ReportSpam': Api.messages.ReportSpam;
  'messages.SaveDefaultSendAs': Api.messages.SaveDefaultSendAs;
  'messages.SaveDraft': Api.messages.SaveDraft;
  'messages.GetDialogs': Api.messages.GetDialogs;
  'messages.GetPinnedDialogs': Api.messages.GetPinnedDialogs;
  'messages.GetPeerDialogs': Api.messages.GetPeerDialogs;
  'messages.ToggleDialogPin': Api.messages.ToggleDialogPin;
  'messages.MarkDialogUnread': Api.messages.MarkDialogUnread;
  'messages.GetPeerSettings': Api.messages.GetPeerSettings;
  'messages.HidePeerSettingsBar': Api.messages.HidePeerSettingsBar;
  'messages.TogglePeerTranslations': Api.messages.TogglePeerTranslations;
  'messages.GetDialogFilters': Api.messages.GetDialogFilters;
  'messages.GetSuggestedDialogFilters': Api.messages.GetSuggestedDialogFilters;
  'messages.UpdateDialogFilter': Api.messages.UpdateDialogFilter;
  'messages.UpdateDialogFiltersOrder': Api.messages.UpdateDialogFiltersOrder;
  'messages.GetCommonChats': Api.messages.GetCommonChats;
  'messages.GetFullChat': Api.messages.GetFullChat;
  'messages.CreateChat': Api.messages.CreateChat;
  'messages.AddChatUser': Api.messages.AddChatUser;
  'messages.DeleteChatUser': Api.messages.DeleteChatUser;
  'messages.DeleteChat': Api.messages.DeleteChat;
  'messages.MigrateChat': Api.messages.MigrateChat;
  'messages.EditChatTitle': Api.messages.EditChatTitle;
  'messages.EditChatPhoto': Api.messages.EditChatPhoto;
  'messages.EditChatAbout': Api.messages.EditChatAbout;
  'messages.EditChatDefaultBannedRights': Api.messages.EditChatDefaultBannedRights;
  'messages.ToggleNoForwards': Api.messages.ToggleNoForwards;
  'messages.SetChatAvailableReactions': Api.messages.SetChatAvailableReactions;
  'messages.CheckChatInvite': Api.messages.CheckChatInvite;
  'messages.ImportChatInvite': Api.messages.ImportChatInvite;
  'messages.ExportChatInvite': Api.messages.ExportChatInvite;
  'messages.EditExportedChatInvite': Api.messages.EditExportedChatInvite;
  'messages.DeleteExportedChatInvite': Api.messages.DeleteExportedChatInvite;
  'messages.DeleteRevokedExportedChatInvites': Api.messages.DeleteRevokedExportedChatInvites;
  'messages.GetExportedChatInvites': Api.messages.GetExportedChatInvites;
  'messages.GetChatInviteImporters': Api.messages.GetChatInviteImporters;
  'messages.HideChatJoinRequest': Api.messages.HideChatJoinRequest;
  'messages.HideAllChatJoinRequests': Api.messages.HideAllChatJoinRequests;
  'messages.GetStickerSet': Api.messages.GetStickerSet;
  'messages.GetAllStickers': Api.messages.GetAllStickers;
  'messages.GetEmojiStickers': Api.messages.GetEmojiStickers;
  'messages.GetRecentStickers': Api.messages.GetRecentStickers;
  'messages.GetFavedStickers': Api.messages.GetFavedStickers;
  'messages.GetStickers': Api.messages.GetStickers;
  'messages.GetFeaturedStickers': Api.messages.GetFeaturedStickers;
  'messages.GetFeaturedEmojiStickers': Api.messages.GetFeaturedEmojiStickers;
  'messages.SearchStickerSets': Api.messages.SearchStickerSets;
  'messages.InstallStickerSet': Api.messages.InstallStickerSet;
  'messages.UninstallStickerSet': Api.messages.UninstallStickerSet;
  'messages.FaveSticker': Api.messages.FaveSticker;
  'messages.SaveRecentSticker': Api.messages.SaveRecentSticker;
  'messages.ClearRecentStickers': Api.messages.ClearRecentStickers;
  'messages.GetCustomEmojiDocuments': Api.messages.GetCustomEmojiDocuments;
  'messages.GetEmojiKeywordsDifference': Api.messages.GetEmojiKeywordsDifference;
  'messages.GetSavedGifs': Api.messages.GetSavedGifs;
  'messages.SaveGif': Api.messages.SaveGif;
  'messages.GetAvailableReactions': Api.messages.GetAvailableReactions;
  'messages.SendReaction': Api.messages.SendReaction;
  'messages.GetMessagesReactions': Api.messages.GetMessagesReactions;
  'messages.GetMessageReactionsList': Api.messages.GetMessageReactionsList;
  'messages.SetDefaultReaction': Api.messages.SetDefaultReaction;
  'messages.GetTopReactions': Api.messages.GetTopReactions;
  'messages.GetRecentReactions': Api.messages.GetRecentReactions;
  'messages.ClearRecentReactions': Api.messages.ClearRecentReactions;
  'messages.GetBotCallbackAnswer': Api.messages.GetBotCallbackAnswer;
  'messages.GetInlineBotResults': Api.messages.GetInlineBotResults;
  'messages.SendInlineBotResult': Api.messages.SendInlineBotResult;
  'messages.StartBot': Api.messages.StartBot;
  'messages.RequestWebView': Api.messages.RequestWebView;
  'messages.ProlongWebView': Api.messages.ProlongWebView;
  'messages.RequestSimpleWebView': Api.messages.RequestSimpleWebView;
  'messages.RequestAppWebView': Api.messages.RequestAppWebView;
  'messages.SendWebViewData': Api.messages.SendWebViewData;
  'messages.GetBotApp': Api.messages.GetBotApp;
  'messages.GetAttachMenuBots': Api.messages.GetAttachMenuBots;
  'messages.GetAttachMenuBot': Api.messages.GetAttachMenuBot;
  'messages.ToggleBotInAttachMenu': Api.messages.ToggleBotInAttachMenu;
  'messages.RequestUrlAuth': Api.messages.RequestUrlAuth;
  'messages.AcceptUrlAuth': Api.messages.AcceptUrlAuth;
  'messages.GetDhConfig': Api.messages.GetDhConfig;
  'updates.GetState': Api.updates.GetState;
  'updates.GetDifference': Api.updates.GetDifference;
  'updates.GetChannelDifference': Api.updates.GetChannelDifference;
  'photos.GetUserPhotos': Api.photos.GetUserPhotos;
  'photos.UploadProfilePhoto': Api.photos.UploadProfilePhoto;
  'photos.UpdateProfilePhoto': Api.photos.UpdateProfilePhoto;
  'photos.DeletePhotos': Api.photos.DeletePhotos;
  'photos.UploadContactProfilePhoto': Api.photos.UploadContactProfilePhoto;
  'upload.SaveFilePart': Api.upload.SaveFilePart;
  'upload.SaveBigFilePart': Api.upload.SaveBigFilePart;
  'upload.GetFile': Api.upload.GetFile;
  'upload.GetWebFile': Api.upload.GetWebFile;
  'help.GetConfig': Api.help.GetConfig;
  'help.GetNearestDc': Api.help.GetNearestDc;
  'help.GetSupport': Api.help.GetSupport;
  'help.AcceptTermsOfService': Api.help.AcceptTermsOfService;
  'help.GetAppConfig': Api.help.GetAppConfig;
  'help.GetCountriesList': Api.help.GetCountriesList;
  'help.GetPeerColors': Api.help.GetPeerColors;
  'help.GetPremiumPromo': Api.help.GetPremiumPromo;
  'channels.GetMessages': Api.channels.GetMessages;
  'channels.ReadHistory': Api.channels.ReadHistory;
  'channels.ReadMessageContents': Api.channels.ReadMessageContents;
  'channels.DeleteHistory': Api.channels.DeleteHistory;
  'channels.DeleteMessages': Api.channels.DeleteMessages;
  'channels.GetParticipants': Api.channels.GetParticipants;
  'channels.GetFullChannel': Api.channels.GetFullChannel;
  'channels.CreateChannel': Api.channels.CreateChannel;
  'channels.DeleteChannel': Api.channels.DeleteChannel;
  'channels.JoinChannel': Api.channels.JoinChannel;
  'channels.LeaveChannel': Api.channels.LeaveChannel;
  'channels.InviteToChannel': Api.channels.InviteToChannel;
  'channels.EditAdmin': Api.channels.EditAdmin;
  'channels.EditBanned': Api.channels.EditBanned;
  'channels.EditTitle': Api.channels.EditTitle;
  'channels.EditPhoto': Api.channels.EditPhoto;
  'channels.CheckUsername': Api.channels.CheckUsername;
  'channels.UpdateUsername': Api.channels.UpdateUsername;
  'channels.ToggleUsername': Api.channels.ToggleUsername;
  'channels.ReorderUsernames': Api.channels.ReorderUsernames;
  'channels.DeactivateAllUsernames': Api.channels.DeactivateAllUsernames;
  'channels.ToggleSignatures': Api.channels.ToggleSignatures;
  'channels.TogglePreHistoryHidden': Api.channels.TogglePreHistoryHidden;
  'channels.ToggleJoinToSend': Api.channels.ToggleJoinToSend;
  'channels.ToggleJoinRequest': Api.channels.ToggleJoinRequest;
  'channels.ToggleParticipantsHidden': Api.channels.ToggleParticipantsHidden;
  'channels.ToggleForum': Api.channels.ToggleForum;
  'channels.ToggleViewForumAsMessages': Api.channels.ToggleViewForumAsMessages;
  'channels.GetGroupsForDiscussion': Api.channels.GetGroupsForDiscussion;
  'channels.SetDiscussionGroup': Api.channels.SetDiscussionGroup;
  'channels.GetChannelRecommendations': Api.channels.GetChannelRecommendations;
  'channels.GetSendAs': Api.channels.GetSendAs;
  'channels.GetSponsoredMessages': Api.channels.GetSponsoredMessages;
  'channels.ViewSponsoredMessage': Api.channels.ViewSponsoredMessage;
  'channels.ClickSponsoredMessage': Api.channels.ClickSponsoredMessage;
  'channels.CreateForumTopic': Api.channels.CreateForumTopic;
  'channels.GetForumTopics': Api.channels.GetForumTopics;
  'channels.GetForumTopicsByID': Api.channels.GetForumTopicsByID;
  'channels.EditForumTopic': Api.channels.EditForumTopic;
  'channels.UpdatePinnedForumTopic': Api.channels.UpdatePinnedForumTopic;
  'channels.DeleteTopicHistory': Api.channels.DeleteTopicHistory;
  'bots.CanSendMessage': Api.bots.CanSendMessage;
  'bots.AllowSendMessage': Api.bots.AllowSendMessage;
  'bots.InvokeWebViewCustomMethod': Api.bots.InvokeWebViewCustomMethod;
  'payments.GetPaymentForm': Api.payments.GetPaymentForm;
  'payments.GetPaymentReceipt': Api.payments.GetPaymentReceipt;
  'payments.ValidateRequestedInfo': Api.payments.ValidateRequestedInfo;
  'payments.SendPaymentForm': Api.payments.SendPaymentForm;
  'payments.CheckGiftCode': Api.payments.CheckGiftCode;
  'payments.ApplyGiftCode': Api.payments.ApplyGiftCode;
  'payments.GetGiveawayInfo': Api.payments.GetGiveawayInfo;
  'phone.RequestCall': Api.phone.RequestCall;
  'phone.AcceptCall': Api.phone.AcceptCall;
  'phone.ConfirmCall': Api.phone.ConfirmCall;
  'phone.ReceivedCall': Api.phone.ReceivedCall;
  'phone.DiscardCall': Api.phone.DiscardCall;
  'phone.SetCallRating': Api.phone.SetCallRating;
  'phone.SendSignalingData': Api.phone.SendSignalingData;
  'phone.CreateGroupCall': Api.phone.CreateGroupCall;
  'phone.JoinGroupCall': Api.phone.JoinGroupCall;
  'phone.LeaveGroupCall': Api.phone.LeaveGroupCall;
  'phone.DiscardGroupCall': Api.phone.DiscardGroupCall;
  'phone.GetGroupCall': Api.phone.GetGroupCall;
  'phone.GetGroupParticipants': Api.phone.GetGroupParticipants;
  'phone.ExportGroupCallInvite': Api.phone.ExportGroupCallInvite;
  'phone.ToggleGroupCallStartSubscription': Api.phone.ToggleGroupCallStartSubscription;
  'phone.EditGroupCallTitle': Api.phone.EditGroupCallTitle;
  'phone.EditGroupCallParticipant': Api.phone.EditGroupCallParticipant;
  'phone.JoinGroupCallPresentation': Api.phone.JoinGroupCallPresentation;
  'phone.LeaveGroupCallPresentation': Api.phone.LeaveGroupCallPresentation;
  'langpack.GetLangPack': Api.langpack.GetLangPack;
  'langpack.GetStrings': Api.langpack.GetStrings;
  'langpack.GetLanguages': Api.langpack.GetLanguages;
  'folders.EditPeerFolders': Api.folders.EditPeerFolders;
  'stats.GetBroadcastStats': Api.stats.GetBroadcastStats;
  'stats.GetMegagroupStats': Api.stats.GetMegagroupStats;
  'stats.GetMessageStats': Api.stats.GetMessageStats;
  'stats.GetStoryStats': Api.stats.GetStoryStats;
  'stats.GetMessagePublicForwards': Api.stats.GetMessagePublicForwards;
  'stats.GetStoryPublicForwards': Api.stats.GetStoryPublicForwards;
  'stats.LoadAsyncGraph': Api.stats.LoadAsyncGraph;
  'chatlists.ExportChatlistInvite': Api.chatlists.ExportChatlistInvite;
  'chatlists.DeleteExportedInvite': Api.chatlists.DeleteExportedInvite;
  'chatlists.EditExportedInvite': Api.chatlists.EditExportedInvite;
  'chatlists.GetExportedInvites': Api.chatlists.GetExportedInvites;
  'chatlists.CheckChatlistInvite': Api.chatlists.CheckChatlistInvite;
  'chatlists.JoinChatlistInvite': Api.chatlists.JoinChatlistInvite;
  'chatlists.GetLeaveChatlistSuggestions': Api.chatlists.GetLeaveChatlistSuggestions;
  'chatlists.LeaveChatlist': Api.chatlists.LeaveChatlist;
  'stories.GetAllStories': Api.stories.GetAllStories;
  'stories.GetPeerStories': Api.stories.GetPeerStories;
  'stories.GetStoriesByID': Api.stories.GetStoriesByID;
  'stories.GetPinnedStories': Api.stories.GetPinnedStories;
  'stories.GetStoriesArchive': Api.stories.GetStoriesArchive;
  'stories.GetStoryViewsList': Api.stories.GetStoryViewsList;
  'stories.IncrementStoryViews': Api.stories.IncrementStoryViews;
  'stories.ReadStories': Api.stories.ReadStories;
  'stories.DeleteStories': Api.stories.DeleteStories;
  'stories.TogglePinned': Api.stories.TogglePinned;
  'stories.GetPeerMaxIDs': Api.stories.GetPeerMaxIDs;
  'stories.ExportStoryLink': Api.stories.ExportStoryLink;
  'stories.Report': Api.stories.Report;
  'stories.TogglePeerStoriesHidden': Api.stories.TogglePeerStoriesHidden;
  'stories.EditStory': Api.stories.EditStory;
  'stories.SendReaction': Api.stories.SendReaction;
  'stories.ActivateStealthMode': Api.stories.ActivateStealthMode;
  'premium.GetBoostsList': Api.premium.GetBoostsList;
  'premium.GetMyBoosts': Api.premium.GetMyBoosts;
  'premium.ApplyBoost': Api.premium.ApplyBoost;
  'premium.GetBoostsStatus': Api.premium.GetBoostsStatus;
}
