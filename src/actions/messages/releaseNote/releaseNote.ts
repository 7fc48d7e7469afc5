import { FAQ_URL } from '../../../shared/constants';

/** The news of this version for the chat with service notifications, in markdown. */
export const RELEASE_NOTE = `**Arrange your chats** 🗂
Press a chat with the right mouse button, or hold it, to pin, mute or archive it or to put it into a folder. Share a folder with friends by a link.

**Topics in groups** 💬
Large groups can talk about many things at once: open one, and its topics stand beside your chats.

**Read every language** 🌍
With Parlevox Premium, the button beside a chat's name shows the whole chat in your language.

Anything unclear? The [answers to common questions](${FAQ_URL}) are a good place to begin.`;
