import { execFile } from 'node:child_process';
import { mkdir, writeFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { PAGE_TITLE } from '../../shared/constants';

const ENTRY_NAME = 'parlevox.desktop';

/** Tells Linux desktops which command follows links of this scheme. */
export async function registerLinkHandler(scheme: string, command: string[]) {
  const folder = join(process.env.XDG_DATA_HOME || join(homedir(), '.local/share'), 'applications');
  const entry = `[Desktop Entry]
Type=Application
Name=${PAGE_TITLE}
Exec=${command.map(quote).join(' ')} %u
Terminal=false
NoDisplay=true
MimeType=x-scheme-handler/${scheme};
`;
  await mkdir(folder, { recursive: true });
  await writeFile(join(folder, ENTRY_NAME), entry);
  await new Promise<void>((resolve) => {
    // If `xdg-mime` is missing, there is no desktop that would open links.
    execFile('xdg-mime', ['default', ENTRY_NAME, `x-scheme-handler/${scheme}`], () => resolve());
  });
}

/**
 * Quotes an argument for a desktop entry. Backslashes are read twice there: first in the text, then in the command.
 * Plain arguments stay without quotes, since small desktops don't understand them.
 */
function quote(argument: string) {
  if (/^[\w./:=+-]+$/.test(argument)) return argument;
  const quoted = `"${argument.replace(/["`$\\]/g, '\\$&')}"`;
  return quoted.replaceAll('\\', '\\\\').replaceAll('%', '%%');
}
