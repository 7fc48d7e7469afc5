/*
 * Shows rows of tabs: folders with badges, a menu and a blocked entry, and a big variant with
 * plain titles. `Tabs` holds the active tab, and the list reports a switch through the setter.
 */
import TabList, { type TabItem } from '../../../../src/components/ui/tabs/TabList';
import Vexel, { useState } from '../../../../src/framework';
import type { KitSection } from '../section';

const FOLDERS: TabItem[] = [
  { id: 0, title: 'FilterAllChats', badgeCount: 12, isBadgeActive: true },
  { id: 2, title: 'Family', badgeCount: 3 },
  {
    id: 3,
    title: 'Work',
    // A function, so the actions are only made when asked for.
    getContextActions: () => [
      { title: 'Edit folder', icon: 'edit', handler: () => undefined },
      { title: 'Remove', icon: 'delete', destructive: true, handler: () => undefined },
    ],
  },
  { id: 4, title: 'Everything about the garden' },
  { id: 5, title: 'Later', isBlocked: true },
];

const Tabs = ({ tabs, big, areFolders }: { tabs: TabItem[]; big?: boolean; areFolders?: boolean }) => {
  // Both examples start at 1, not at the first tab, so tabs show on either side.
  const [activeTab, setActiveTab] = useState(1);
  return (
    <div className="column">
      <TabList tabs={tabs} activeTab={activeTab} big={big} areFolders={areFolders} onSwitchTab={setActiveTab} />
    </div>
  );
};

export default {
  title: 'Tabs',
  examples: {
    'More than fit': () => <Tabs tabs={FOLDERS} areFolders />,
    Big: () => <Tabs big tabs={[{ title: 'Members' }, { title: 'Media' }, { title: 'Links' }]} />,
  },
} satisfies KitSection;
