/** The one server profile of this build, replaced by the bundler. */
declare const __SERVER_PROFILE__: unknown;
/** The application's version text, from package.json. */
declare const __APP_VERSION__: string;
/** When this release was built, in milliseconds. Only releases have one. */
declare const __RELEASE_TIMESTAMP__: number | undefined;
/** Tells the service worker of this release from that of any other. */
declare const __RELEASE_ID__: string;
