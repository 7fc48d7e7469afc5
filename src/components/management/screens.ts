import { ManagementScreens } from '../../shared/enums';
import type { ScreenProps, ScreenTable } from '../common/screens/screenTable';
import ContactEditor from './ContactEditor';

/** Whom or what the screens change. */
type ManagedChat = {
  chatId: string;
  /** The member that was picked in a list, for the screens about a single one. */
  selectedChatMemberId?: string;
  isPromotedByCurrentUser?: boolean;
  onChatMemberSelect: (userId: string, isPromotedByCurrentUser?: boolean) => void;
};
export type ManagementScreenProps = ScreenProps<ManagementScreens> & ManagedChat;

export const MANAGEMENT_SCREENS: ScreenTable<ManagementScreens, ManagedChat> = {
  [ManagementScreens.Initial]: { title: 'Edit', component: ContactEditor },
};
