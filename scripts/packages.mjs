// This runs before any package is installed, so it only uses Node itself.
import { execFileSync, spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const INSTALLED_LOCK = join(root, 'node_modules', '.installed-lock.json');
const CHROMIUM_NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome'];
const FIREFOX_NAMES = ['firefox-esr', 'firefox'];

/** Installs the packages if they are missing or the lock file has changed. */
export function ensurePackages() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    fail(`Parlevox needs Node.js 20.19 or newer; this is ${process.versions.node}.`);
  }

  const lock = readFileSync(join(root, 'package-lock.json'), 'utf8');
  if (existsSync(INSTALLED_LOCK) && readFileSync(INSTALLED_LOCK, 'utf8') === lock) return;

  console.log('Installing packages ...');
  const { status } = spawnSync('npm', ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (status !== 0) fail('The packages could not be installed; npm says why above.');
  mkdirSync(join(root, 'node_modules'), { recursive: true });
  writeFileSync(INSTALLED_LOCK, lock);
}

/** Finds the browser for tests and benchmarks, or installs it where Debian's packages are available. */
export function ensureChromium({ isOptional = false } = {}) {
  const found = findChromium() ?? (installDebianPackage('chromium') ? findChromium() : undefined);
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
export function ensureFirefox() {
  if (findFirefox() || (installDebianPackage('firefox-esr') && findFirefox())) return;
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
