import { type ElementEvent, useDeferredEffect, useStableCallback, useState } from '../../../framework';
import type { BannedRight } from '../../../global/helpers';
import type { AppChatBannedRights } from '../../../shared/types';
import { areRightsEqual, togglePermission } from './permissions';

const NO_BANS: AppChatBannedRights = {};

/** What is forbidden, as the user changes it. Once other rights are stored, the screen follows them. */
export function useManagePermissions(stored = NO_BANS) {
  const [edited, setEdited] = useState<AppChatBannedRights>();
  const permissions = edited ?? stored;

  // The record is a new one each time that the members are loaded.
  const storedRights = Object.entries(stored).flatMap(([right, isBanned]) => (isBanned === true ? [right] : []));
  useDeferredEffect(() => setEdited(undefined), [storedRights.sort().join()]);

  const handlePermissionChange = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    setEdited(togglePermission(permissions, currentTarget.name as BannedRight));
  });

  return { permissions, havePermissionChanged: !areRightsEqual(permissions, stored), handlePermissionChange };
}
