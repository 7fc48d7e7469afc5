/** The id of the chat that collects replies to the user's comments in channels. It has no threads of its own. */
export const REPLIES_CHAT_ID = '-100777';

/** Tells a web app on which kind of client it runs. */
export const WEB_VIEW_PLATFORM = 'web';

/** The bot that finds GIFs, unless the server names another. */
export const GIF_BOT_USERNAME = 'gif';
