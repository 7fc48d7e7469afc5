// Runs before any package is there, so it uses nothing but Node itself.
import { execFileSync, spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const INSTALLED_LOCK = join(root, 'node_modules', '.installed-lock.json');
const CHROMIUM_NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome'];
const FIREFOX_NAMES = ['firefox-esr', 'firefox'];

/** Installs the packages when they are missing or the lock file has changed since. */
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

/** The browser for tests and benchmarks: the one that is there, or else Debian's package. */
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

/** Looks at the CHROMIUM setting, then in PATH, then where macOS and Windows keep their programs. */
export function findChromium() {
  return process.env.CHROMIUM || [...listInPath(CHROMIUM_NAMES), ...listInstalledPrograms()].find(isExecutable);
}

/**
 * For each window it would load the page of its own search field, at the cost of one more client. The features that
 * Playwright turns off by itself are on here, as everywhere else.
 */
export const CHROMIUM_ARGS = ['--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup'];

/** The other browser, in which the way to the first chat is tried too. */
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
