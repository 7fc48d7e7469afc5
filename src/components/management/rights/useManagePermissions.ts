import { type ElementEvent, useDeferredEffect, useStableCallback, useState } from '../../../framework';
import type { BannedRight } from '../../../global/helpers';
import type { AppChatBannedRights } from '../../../shared/types';
import { areRightsEqual, togglePermission } from './permissions';

const NO_BANS: AppChatBannedRights = {};

/** What is forbidden, as the user changes it. Once other rights are stored, the screen follows them. */
export function useManagePermissions(stored = NO_BANS) {
  // The record is a new one each time that the members are loaded.
  const bannedRights = Object.entries(stored).flatMap(([right, isBanned]) => (isBanned === true ? [right] : []));
  const origin = bannedRights.sort().join();
  const [edit, setEdit] = useState<{ origin: string; permissions: AppChatBannedRights }>();
  const permissions = edit?.origin === origin ? edit.permissions : stored;
  // What is changed in the frame that shows the stored rights stays.
  useDeferredEffect(() => setEdit((latest) => (latest?.origin === origin ? latest : undefined)), [origin]);

  const handlePermissionChange = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    setEdit({ origin, permissions: togglePermission(permissions, currentTarget.name as BannedRight) });
  });

  return { permissions, havePermissionChanged: !areRightsEqual(permissions, stored), handlePermissionChange };
}
