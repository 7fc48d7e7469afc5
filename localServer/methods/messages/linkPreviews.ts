import { Api } from '../../schema';
import { completeEntities, textOf } from '../../world/entities';

/** The server has no way to the net, so it knows only what the page of the example domain says. */
const KNOWN_HOST = /^(?:https?:\/\/)?(?:www\.)?(example\.(?:org|com|net))(?:\/|$)/i;

export function previewOf(text: string): Api.MessageMediaWebPage | undefined {
  const link = completeEntities(text).find((entity) => entity instanceof Api.MessageEntityUrl);
  const url = link && textOf(text, link);
  const host = url && KNOWN_HOST.exec(url)?.[1];
  if (!host) return undefined;
  return new Api.MessageMediaWebPage({
    webpage: new Api.WebPage({
      id: BigInt(url.length * 1000 + host.length),
      url: url.includes('://') ? url : `https://${url}`,
      displayUrl: url.replace(/^https?:\/\//, ''),
      type: 'article',
      siteName: host,
      title: 'Example Domain',
      description: 'This domain is for use in illustrative examples in documents.',
    }),
  });
}
