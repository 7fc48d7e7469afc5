let ownUserId: string | undefined;

export function storeOwnUserId(userId: string | undefined) {
  ownUserId = userId;
}

/** Unknown until the account's own record has been loaded after the sign-in. */
export function getOwnUserId() {
  return ownUserId;
}
