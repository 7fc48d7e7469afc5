import Vexel, { type VexelNode } from '../../../framework';
import type { IconName } from '../../../shared/types';
import { renderEmoji } from '../helpers/emojiPictures';
import MenuItem from './MenuItem';
import MenuSeparator from './MenuSeparator';

/** An item in the context menu of a row or a tab. Without a handler, it is disabled. */
export type ContextMenuAction =
  | {
      title: string;
      icon: IconName;
      destructive?: boolean;
      /** Content after the title. */
      appendix?: VexelNode;
      handler?: () => void;
    }
  | { isSeparator: true; key?: string };

export function renderContextActions(actions: readonly ContextMenuAction[]) {
  return actions.map((action) =>
    'isSeparator' in action ? (
      <MenuSeparator key={action.key ?? 'separator'} />
    ) : (
      <MenuItem
        key={action.title}
        icon={action.icon}
        destructive={action.destructive}
        disabled={!action.handler}
        onClick={action.handler}
      >
        <span className="list-item-ellipsis">{renderEmoji(action.title)}</span>
        {action.appendix}
      </MenuItem>
    ),
  );
}
