import type { SharedMediaType } from './search';

export type ProfileTabType =
  SharedMediaType | 'stories' | 'storiesArchive' | 'members' | 'commonChats' | 'similarChannels';

/** The column beside the chat. */
export interface ProfileTabState {
  isChatInfoShown: boolean;
  nextProfileTab?: ProfileTabType;
}
