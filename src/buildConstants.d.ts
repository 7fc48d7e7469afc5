/** The one server profile of this build, replaced by the bundler. */
declare const __SERVER_PROFILE__: unknown;
/** The application's version text, from package.json. */
declare const __APP_VERSION__: string;
