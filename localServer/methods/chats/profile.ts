/*
 * Changes the title, photo and description of groups and channels. Basic groups and channels have
 * separate requests for title and photo, but both kinds end in the same editTitle and editPhoto
 * once their input is resolved to a GroupRow. Each edit checks the right to change the info first,
 * then alters the row and calls groupChanged; title and photo edits also post a service message.
 */
import { copyPhoto } from '../../files/media';
import { Api } from '../../schema';
import { serviceMessage } from '../../world/posting';
import type { GroupRow } from '../../world/types';
import { badRequest } from '../failure';
import { channelOf, chatOf, groupOf } from '../inputs';
import { storeUploadedPhoto } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { groupChanged, requireRight } from './groups';

export function addChatProfileMethods(on: On): void {
  on(Api.messages.EditChatTitle, ({ chatId, title }, call) => editTitle(call, chatOf(call, chatId), title));

  on(Api.channels.EditTitle, ({ channel, title }, call) => editTitle(call, channelOf(call, channel), title));

  on(Api.messages.EditChatPhoto, ({ chatId, photo }, call) => editPhoto(call, chatOf(call, chatId), photo));

  on(Api.channels.EditPhoto, ({ channel, photo }, call) => editPhoto(call, channelOf(call, channel), photo));

  on(Api.messages.EditChatAbout, ({ peer, about }, call) => {
    const group = groupOf(call, peer);
    requireRight(call, group, 'changeInfo');
    group.about = about;
    groupChanged(call, group);
    return true;
  });
}

/**
 * Returns the title without outer spaces, so "  News " becomes "News". A title of nothing but
 * spaces is refused.
 */
export function checkedTitle(title: string): string {
  if (!title.trim()) throw badRequest('CHAT_TITLE_EMPTY');
  return title.trim();
}

function editTitle(call: Call, group: GroupRow, title: string): Api.Updates {
  requireRight(call, group, 'changeInfo');
  // checkedTitle throws before the assignment, so a refused title leaves the old one in place. The
  // message below uses the trimmed title from the row.
  group.title = checkedTitle(title);
  groupChanged(call, group);
  serviceMessage(call, group.key, new Api.MessageActionChatEditTitle({ title: group.title }));
  return call.news.answer(call.userId);
}

function editPhoto(call: Call, group: GroupRow, input: Api.TypeInputChatPhoto): Api.Updates {
  requireRight(call, group, 'changeInfo');
  // Stays undefined when the input names no photo at all, which below means that the group's photo
  // is removed.
  let photo: Api.Photo | undefined;
  if (input instanceof Api.InputChatUploadedPhoto) photo = storeUploadedPhoto(call, input.file, ['a', 'c']);
  else if (input instanceof Api.InputChatPhoto && input.id instanceof Api.InputPhoto) {
    const former = call.world.photos.get(input.id.id);
    photo = former && copyPhoto(call.server, former);
  }
  // The newest photo comes first, and index 0 is the one shown: adding 9 to [7, 3] gives [9, 7,
  // 3]. Removing clears the whole list, as otherwise the next older photo would take its place.
  group.photoIds = photo ? [photo.id, ...group.photoIds] : [];
  groupChanged(call, group);
  const action = photo ? new Api.MessageActionChatEditPhoto({ photo }) : new Api.MessageActionChatDeletePhoto();
  serviceMessage(call, group.key, action);
  return call.news.answer(call.userId);
}
