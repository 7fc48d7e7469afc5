/*
 * Converts bot records of the protocol to the app's own types. Ids become texts, names pass
 * through `toAppName`, and media go through the media builders. Attach menu icons and the photo of
 * a bot app are also put into `localDb` as protocol objects, so those conversions have a side
 * effect. Commands are given the id of their bot on the way, which lets lists of several bots be
 * joined.
 */
import { dropFalsy } from '../../../shared/collections';
import type {
  AppAttachBot,
  AppAttachBotIcon,
  AppAttachMenuPeerType,
  AppBotApp,
  AppBotCommand,
  AppBotInfo,
  AppBotMenuButton,
} from '../../../shared/types';
import { Api } from '../../kordex';
import { addDocumentToLocalDb, addPhotoToLocalDb } from '../localDb';
import { peerIdOf } from '../peerIds';
import { toAppDocument, toAppPhoto, toAppVideo } from './media';
import { toAppName } from './names';

/**
 * Peer types and icons that can't be converted come back undefined and are dropped, so both lists
 * may be shorter than the server's. A missing list of peer types stays missing.
 */
export function toAppAttachBot(bot: Api.AttachMenuBot): AppAttachBot {
  return {
    id: peerIdOf(bot.botId, 'user'),
    shouldRequestWriteAccess: bot.requestWriteAccess,
    shortName: toAppName(bot.shortName),
    isForAttachMenu: bot.showInAttachMenu,
    isForSideMenu: bot.showInSideMenu,
    attachMenuPeerTypes: bot.peerTypes && dropFalsy(bot.peerTypes.map(toAttachMenuPeerType)),
    icons: dropFalsy(bot.icons.map(toAppAttachBotIcon)),
    isInactive: bot.inactive,
    isDisclaimerNeeded: bot.sideMenuDisclaimerNeeded,
  };
}

/**
 * Returns undefined for a type that isn't known here, which the caller filters out.
 */
function toAttachMenuPeerType(type: Api.TypeAttachMenuPeerType): AppAttachMenuPeerType | undefined {
  if (type instanceof Api.AttachMenuPeerTypeBotPM) return 'bots';
  if (type instanceof Api.AttachMenuPeerTypePM) return 'users';
  if (type instanceof Api.AttachMenuPeerTypeChat) return 'chats';
  if (type instanceof Api.AttachMenuPeerTypeBroadcast) return 'channels';
  return type instanceof Api.AttachMenuPeerTypeSameBotPM ? 'self' : undefined;
}

function toAppAttachBotIcon({ name, icon }: Api.AttachMenuBotIcon): AppAttachBotIcon | undefined {
  const document = toAppDocument(icon);
  // The protocol object is registered because a later download needs it; the returned icon holds
  // only the converted document.
  addDocumentToLocalDb(icon);
  return document && { name, document };
}

/**
 * Empty and missing commands are treated alike: spreading 0 or undefined adds no key, so
 * `commands` is either absent or has entries.
 */
export function toAppBotInfo(info: Api.BotInfo, botId: string): AppBotInfo {
  const { userId, description, descriptionDocument, descriptionPhoto, commands } = info;
  // The id in the record goes first. `botId` only fills in when the record has none.
  const ownId = userId === undefined ? botId : peerIdOf(userId, 'user');
  return {
    botId: ownId,
    description,
    gif: descriptionDocument && toAppVideo(descriptionDocument),
    photo: toAppPhoto(descriptionPhoto),
    menuButton: toAppMenuButton(info.menuButton),
    ...(commands?.length && { commands: toAppBotCommands(commands, ownId) }),
  };
}

function toAppBotCommands(commands: readonly Api.BotCommand[], botId: string): AppBotCommand[] {
  return commands.map(({ command, description }) => ({ botId, command, description }));
}

/**
 * There is no fallback id here, so a record without `userId` is left out along with its commands.
 */
export function toAppChatBotCommands(infos: readonly Api.BotInfo[]): AppBotCommand[] {
  return infos.flatMap(({ userId, commands }) =>
    commands && userId !== undefined ? toAppBotCommands(commands, peerIdOf(userId, 'user')) : [],
  );
}

/**
 * A missing button, like any type other than `BotMenuButton`, means the ordinary list of commands.
 */
export function toAppMenuButton(button: Api.TypeBotMenuButton | undefined): AppBotMenuButton {
  return button instanceof Api.BotMenuButton
    ? { type: 'webApp', text: toAppName(button.text), url: button.url }
    : { type: 'commands' };
}

/**
 * Undefined tells the caller that the server sent no new data, not that the app doesn't exist.
 */
export function toAppBotApp(app: Api.TypeBotApp): AppBotApp | undefined {
  if (app instanceof Api.BotAppNotModified) return undefined;

  const { id, accessHash, title, description, shortName, photo, document } = app;
  // Stores the photo in its protocol form, as the result contains only a converted one.
  addPhotoToLocalDb(photo);
  return {
    id: id.toString(),
    accessHash: accessHash.toString(),
    title: toAppName(title),
    description,
    shortName,
    photo: toAppPhoto(photo),
    document: document && toAppDocument(document),
  };
}
