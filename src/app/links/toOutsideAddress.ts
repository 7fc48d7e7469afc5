/**
 * An address that may be shown in a frame. A page of our own origin would get all our rights in there, and the service
 * worker serves files of strangers below it.
 */
export function toOutsideAddress(url: string | undefined) {
  if (!url || !URL.canParse(url)) return undefined;
  const { protocol, origin, href } = new URL(url);
  return /^https?:$/.test(protocol) && origin !== window.location.origin ? href : undefined;
}
