const CACHE_NAME = 'pv-assets';
const STEP_TIMEOUT_MS = 3000;

/** With the scripts that run before the app, which keep their names. */
const PAGE_FILES = /\.(html|wasm)$|\/(compatibility|redirect)\.js$/;
/** Their names change with their content. */
const HASHED_FILES = /[0-9a-f]{20}.*\.(js|css|woff2?|svg|png|jpe?g|vxs|json|wasm)$/;

export function forgetAppFiles() {
  return caches.delete(CACHE_NAME);
}

/** Nothing for what is no file of the app: the browser then loads it as usual. */
export function answerAppFile(request: Request, scope: string): Promise<Response> | undefined {
  const { origin, pathname } = new URL(request.url);
  const { origin: appOrigin, pathname: rootPath } = new URL(scope);
  if (request.method !== 'GET' || origin !== appOrigin) return undefined;

  if (pathname === rootPath || PAGE_FILES.test(pathname)) return answerFromNetwork(request);
  return HASHED_FILES.test(pathname) ? answerFromCache(request) : undefined;
}

async function answerFromNetwork(request: Request) {
  const response = await tryInTime(() => fetch(request));
  if (!response?.ok) return answerFromCache(request);

  void keep(request, response.clone());
  return response;
}

async function answerFromCache(request: Request) {
  const found = await tryInTime(async () => {
    const cache = await caches.open(CACHE_NAME);
    return { cache, response: await cache.match(request) };
  });
  if (found?.response?.ok) return found.response;
  if (found?.response) await found.cache.delete(request);

  const response = await fetch(request);
  if (response.ok && found) void keep(request, response.clone());
  return response;
}

/** Waits for the whole file: a write that stands still would stop everybody who reads from the store. */
async function keep(request: Request, response: Response) {
  try {
    const body = await response.arrayBuffer();
    const cache = await caches.open(CACHE_NAME);
    await cache.put(request, new Response(body, response));
  } catch (error) {
    console.error(error);
  }
}

/** Gives nothing when the step fails or takes too long. */
async function tryInTime<Result>(step: () => Promise<Result>): Promise<Result | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error('TIMEOUT')), STEP_TIMEOUT_MS);
  });
  try {
    return await Promise.race([step(), timeout]);
  } catch (error) {
    console.error(error);
    return undefined;
  } finally {
    clearTimeout(timer);
  }
}
