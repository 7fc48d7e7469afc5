export type InlineQuery = {
  /** As it was typed. */
  username: string;
  query: string;
};

const INLINE_QUERY = /^@(\w{1,32}) +(.*)$/isu;
const COMMAND = /^\/([\p{L}\p{N}_@]{0,32})$/u;

/** Who writes a name and a blank at the very beginning asks the bot of that name. */
export function parseInlineQuery(text: string): InlineQuery | undefined {
  const [, username, query] = text.match(INLINE_QUERY) ?? [];
  return username === undefined ? undefined : { username, query };
}

/** What has been typed of a command, as long as nothing follows it. */
export function parseCommand(text: string) {
  return text.match(COMMAND)?.[1].toLowerCase();
}
