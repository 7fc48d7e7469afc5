import { type ElementEvent, useDeferredEffect, useStableCallback, useState } from '../../../framework';
import type { BannedRight } from '../../../global/helpers';
import type { AppChatBannedRights } from '../../../shared/types';
import { areRightsEqual, togglePermission } from './permissions';

const NO_BANS: AppChatBannedRights = {};

/** Holds the permissions that are being edited. If other ones are stored in the meantime, the edit is dropped. */
export function useManagePermissions(stored = NO_BANS) {
  // The record is replaced each time the members are loaded, so its content is compared.
  const bannedRights = Object.entries(stored).flatMap(([right, isBanned]) => (isBanned === true ? [right] : []));
  const origin = bannedRights.sort().join();
  const [edit, setEdit] = useState<{ origin: string; permissions: AppChatBannedRights }>();
  const permissions = edit?.origin === origin ? edit.permissions : stored;
  // Drops an outdated edit. An edit in the same frame in which the new permissions appear is kept.
  useDeferredEffect(() => setEdit((latest) => (latest?.origin === origin ? latest : undefined)), [origin]);

  const handlePermissionChange = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    setEdit({ origin, permissions: togglePermission(permissions, currentTarget.name as BannedRight) });
  });

  return { permissions, havePermissionChanged: !areRightsEqual(permissions, stored), handlePermissionChange };
}
