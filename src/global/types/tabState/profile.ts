import type { SharedMediaType } from './search';

export type ProfileTabType =
  SharedMediaType | 'stories' | 'storiesArchive' | 'members' | 'commonChats' | 'similarChannels';

/** The state of the column next to the chat. */
export interface ProfileTabState {
  isChatInfoShown: boolean;
  nextProfileTab?: ProfileTabType;
}
