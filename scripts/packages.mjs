// Runs before any package is there, so it uses nothing but Node itself.
import { execFileSync, spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const INSTALLED_LOCK = join(root, 'node_modules', '.installed-lock.json');
const CHROMIUM_NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome'];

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
  const found = findChromium() ?? installChromium();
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
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const extension = process.platform === 'win32' ? '.exe' : '';
  const inPath = (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder) => CHROMIUM_NAMES.map((name) => join(folder, `${name}${extension}`)));
  return [...inPath, ...listInstalledPrograms()].find(isExecutable);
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

function installChromium() {
  if (process.getuid?.() !== 0 || !existsSync('/etc/debian_version')) return undefined;
  console.log('Installing Chromium ...');
  try {
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit' });
    execFileSync('apt-get', ['install', '-y', '-qq', 'chromium'], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
  } catch {
    return undefined;
  }
  return findChromium();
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
