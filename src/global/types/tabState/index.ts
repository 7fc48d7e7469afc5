import type { ActionCall } from '../../actionPayloads';
import type { BotsTabState } from './bots';
import type { CallsTabState } from './calls';
import type { ChatsTabState } from './chats';
import type { ManagementTabState } from './management';
import type { MediaTabState } from './media';
import type { MessagesTabState } from './messages';
import type { PaymentsTabState } from './payments';
import type { PremiumTabState } from './premium';
import type { ProfileTabState } from './profile';
import type { ReactionsTabState } from './reactions';
import type { SearchTabState } from './search';
import type { SettingsTabState } from './settings';
import type { StatisticsTabState } from './statistics';
import type { StickersTabState } from './stickers';
import type { StoriesTabState } from './stories';
import type { UiTabState } from './ui';

export type * from './bots';
export type * from './calls';
export type * from './chats';
export type * from './management';
export type * from './media';
export type * from './messages';
export type * from './payments';
export type * from './premium';
export type * from './profile';
export type * from './reactions';
export type * from './search';
export type * from './settings';
export type * from './statistics';
export type * from './stickers';
export type * from './stories';
export type * from './ui';

/** The state of a single browser tab or window. */
export interface TabState
  extends BotsTabState,
    CallsTabState,
    ChatsTabState,
    ManagementTabState,
    MediaTabState,
    MessagesTabState,
    PaymentsTabState,
    PremiumTabState,
    ProfileTabState,
    ReactionsTabState,
    SearchTabState,
    SettingsTabState,
    StatisticsTabState,
    StickersTabState,
    StoriesTabState,
    UiTabState {
  id: number;
  /** The master tab is the one that is connected to the server. */
  isMasterTab: boolean;
  isInactive?: boolean;
  isBlurred?: boolean;
  shouldInit: boolean;
  canInstall?: boolean;
  uiReadyState: 0 | 1 | 2;
  /** The action that runs as soon as this tab has become the master. */
  multitabNextAction?: ActionCall;
}
