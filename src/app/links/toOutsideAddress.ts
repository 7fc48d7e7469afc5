/**
 * Returns the address if it is safe to be shown in a frame. Pages of the app's own origin are excluded, because
 * they would have full access to the account, and the service worker serves files of other people from this origin.
 */
export function toOutsideAddress(url: string | undefined) {
  if (!url || !URL.canParse(url)) return undefined;
  const { protocol, origin, href } = new URL(url);
  return /^https?:$/.test(protocol) && origin !== window.location.origin ? href : undefined;
}
