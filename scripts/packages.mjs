// This runs before any package is installed, so it only uses Node itself.
import { execFileSync, spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { delimiter, dirname, join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const INSTALLED_LOCK = join(root, 'node_modules/.installed-lock.json');
const TURN = join(root, '.cache/preparing');
const CHROMIUM_NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome'];
const FIREFOX_NAMES = ['firefox-esr', 'firefox'];

/** Installs the packages if some are missing or the lock file has changed. */
export async function ensurePackages() {
  if (!arePackagesInstalled()) await inTurn(() => arePackagesInstalled() || installPackages());
}

/**
 * Lets one command at a time prepare what all of them use. `prepare` has to look once more for what is missing, since
 * another command may have made it meanwhile.
 */
export async function inTurn(prepare) {
  mkdirSync(dirname(TURN), { recursive: true });
  for (let tries = 0; !takeTurn(); tries++) {
    if (tries === 1) console.log(`Waiting for another command that prepares this folder (process ${readTurn()}) ...`);
    await setTimeout(200);
  }
  try {
    return await prepare();
  } finally {
    rmSync(TURN, { force: true });
  }
}

function takeTurn() {
  try {
    writeFileSync(TURN, String(process.pid), { flag: 'wx' });
    return true;
  } catch (error) {
    if (error.code !== 'EEXIST') throw error;
    // Whoever was interrupted has left the file behind.
    if (!isRunning(Number(readTurn()))) rmSync(TURN, { force: true });
    return false;
  }
}

function readTurn() {
  return existsSync(TURN) ? readFileSync(TURN, 'utf8') : '';
}

function isRunning(pid) {
  try {
    return process.kill(pid, 0);
  } catch (error) {
    return error.code === 'EPERM';
  }
}

function arePackagesInstalled() {
  const lock = readFileSync(join(root, 'package-lock.json'), 'utf8');
  if (!existsSync(INSTALLED_LOCK) || readFileSync(INSTALLED_LOCK, 'utf8') !== lock) return false;
  // Other commands of npm remove packages, too.
  return Object.entries(JSON.parse(lock).packages).every(
    ([path, { optional }]) => optional || existsSync(join(root, path, 'package.json')),
  );
}

function installPackages() {
  console.log('Installing packages ...');
  rmSync(INSTALLED_LOCK, { force: true });
  const isOnline = canReachRegistry();
  // Without a network, npm would try for many minutes. What it has stored earlier may be enough.
  const options = ['--include=dev', '--no-audit', '--no-fund', '--loglevel=error', ...(isOnline ? [] : ['--offline'])];
  if (runNpm(['ci', ...options], 'inherit').status !== 0) {
    fail(
      isOnline
        ? 'The packages could not be installed; npm says why above.'
        : 'The packages could not be installed, since the registry of npm does not answer. Is there a network?',
    );
  }
  mkdirSync(dirname(INSTALLED_LOCK), { recursive: true });
  writeFileSync(INSTALLED_LOCK, readFileSync(join(root, 'package-lock.json')));
}

function canReachRegistry() {
  const { status, stderr } = runNpm(['ping', '--fetch-timeout=10000', '--fetch-retries=0'], 'pipe');
  // Some registries don't know this request, but refusing it is an answer, too.
  return status === 0 || /code E\d{3}\b/.test(stderr);
}

function runNpm(args, stdio) {
  return spawnSync('npm', args, { cwd: root, stdio, encoding: 'utf8', shell: process.platform === 'win32' });
}

/** Finds the browser for tests and benchmarks, or installs it where Debian's packages are available. */
export async function ensureChromium({ isOptional = false } = {}) {
  const found = await findOrInstall(findChromium, 'chromium');
  if (found) {
    process.env.CHROMIUM = found;
    return found;
  }
  const sentence =
    'No Chromium found, which tests and benchmarks need: install it (on Debian: "apt-get install chromium") ' +
    'or set CHROMIUM to its path.';
  if (!isOptional) fail(sentence);
  console.log(sentence);
  return undefined;
}

/** Looks for Chromium in the CHROMIUM variable, then in PATH, then where macOS and Windows keep their programs. */
export function findChromium() {
  return process.env.CHROMIUM || [...listInPath(CHROMIUM_NAMES), ...listInstalledPrograms()].find(isExecutable);
}

/**
 * Without this setting, Chromium would load a page for the search field of each window, which costs as much as another
 * client. Playwright's own list of disabled features is replaced by it, so those are on, as for users.
 */
export const CHROMIUM_ARGS = ['--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup'];

/** Finds or installs Firefox, in which a few tests run as well. */
export async function ensureFirefox() {
  if (await findOrInstall(findFirefox, 'firefox-esr')) return;
  console.log('No Firefox found: what is tried there, too, is left out. FIREFOX can name its path.');
}

export function findFirefox() {
  return process.env.FIREFOX || listInPath(FIREFOX_NAMES).find(isExecutable);
}

function listInPath(names) {
  const extension = process.platform === 'win32' ? '.exe' : '';
  return (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder) => names.map((name) => join(folder, `${name}${extension}`)));
}

function listInstalledPrograms() {
  if (process.platform === 'darwin') {
    return ['/Applications', join(process.env.HOME ?? '', 'Applications')].flatMap((folder) =>
      ['Chromium', 'Google Chrome'].map((name) => join(folder, `${name}.app/Contents/MacOS/${name}`)),
    );
  }
  if (process.platform === 'win32') {
    const folders = ['ProgramFiles', 'ProgramFiles(x86)', 'LOCALAPPDATA'].map((name) => process.env[name]);
    return folders
      .filter(Boolean)
      .flatMap((folder) => ['Chromium', 'Google/Chrome'].map((name) => join(folder, name, 'Application/chrome.exe')));
  }
  return [];
}

async function findOrInstall(find, debianPackage) {
  return find() ?? inTurn(() => find() ?? (installDebianPackage(debianPackage) ? find() : undefined));
}

function installDebianPackage(name) {
  if (process.getuid?.() !== 0 || !existsSync('/etc/debian_version')) return false;
  console.log(`Installing ${name} ...`);
  try {
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit' });
    execFileSync('apt-get', ['install', '-y', '-qq', name], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
    return true;
  } catch {
    return false;
  }
}

function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

function fail(sentence) {
  console.error(sentence);
  process.exit(1);
}
