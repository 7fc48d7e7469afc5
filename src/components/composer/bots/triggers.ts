export type InlineQuery = {
  /** The name as the user has typed it, with capital and small letters. */
  username: string;
  query: string;
};

const INLINE_QUERY = /^@(\w{1,32}) +(.*)$/isu;
const COMMAND = /^\/([\p{L}\p{N}_@]{0,32})$/u;

/** Returns the inline bot and the query, if the text begins with a bot's name and a space. */
export function parseInlineQuery(text: string): InlineQuery | undefined {
  const [, username, query] = text.match(INLINE_QUERY) ?? [];
  return username === undefined ? undefined : { username, query };
}

/** Returns the typed part of a command, unless something follows it. */
export function parseCommand(text: string) {
  return text.match(COMMAND)?.[1].toLowerCase();
}
