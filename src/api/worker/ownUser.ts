let ownUserId: string | undefined;

export function storeOwnUserId(userId: string | undefined) {
  ownUserId = userId;
}

/** Returns `undefined` until the account's own record is loaded after the sign-in. */
export function getOwnUserId() {
  return ownUserId;
}
