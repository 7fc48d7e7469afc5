/** The profile of the servers that this build connects to. The bundler fills it in. */
declare const __SERVER_PROFILE__: unknown;
/** The application's version text, from package.json. */
declare const __APP_VERSION__: string;
/** Differs between builds with different texts. */
declare const __TEXTS_ID__: string;
/** When this release was built, in milliseconds. Only releases have one. */
declare const __RELEASE_TIMESTAMP__: number | undefined;
/** Differs in every release, so that the service worker of one can be told from that of another. */
declare const __RELEASE_ID__: string;
