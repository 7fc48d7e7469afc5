const SECURE_PORT = 443;

const KINDS = {
  webSocket: { scheme: 'ws', path: '/apiws' },
  http: { scheme: 'http', path: '/apiw1' },
};

export function buildEndpointUrl(
  kind: keyof typeof KINDS,
  host: string,
  port: number,
  isTestServer = false,
  isPremium = false,
): string {
  const { scheme, path } = KINDS[kind];
  const secure = port === SECURE_PORT ? 's' : '';
  return `${scheme}${secure}://${host}:${port}${path}${isTestServer ? '_test' : ''}${isPremium ? '_premium' : ''}`;
}
