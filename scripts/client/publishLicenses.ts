/*
 * Adds two files to a build: the collected licenses and a copy of the credits. The lock file tells
 * which packages count, and the installed folder of each provides its name, version and license
 * text. A package that can't be read therefore makes the build fail.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';

/**
 * The keys are folders relative to the root, such as `node_modules/vite`. The project itself has
 * an empty key.
 */
type LockFile = { packages: Record<string, { dev?: boolean }> };
type PackageInfo = { name: string; version: string; license: string; author?: string | { name: string } };

const root = fileURLToPath(new URL('../..', import.meta.url));
const LICENSE_FILE = /^licen[cs]e/i;
/** Packages from which scripts make files of the client. A release contains only these files, not the packages. */
const ASSET_PACKAGES = ['@phosphor-icons/core', '@twemoji/svg', 'emoji-datasource'];

/** Adds the licenses of everything that a release contains, including the packages that only workers use. */
export function publishLicenses(): Plugin {
  return {
    name: 'publish-licenses',
    apply: 'build',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'LICENSES.md', source: listLicenses() });
      this.emitFile({ type: 'asset', fileName: 'CREDITS.md', source: readFileSync(join(root, 'CREDITS.md')) });
    },
  };
}

function listLicenses() {
  const { packages } = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8')) as LockFile;
  const folders = Object.keys(packages).filter((folder) => folder && !packages[folder].dev);
  // Added by name, so that they are listed even where the lock file marks them as `dev`.
  const assetFolders = ASSET_PACKAGES.map((name) => `node_modules/${name}`);
  return ['# Licenses\n', ...[...folders, ...assetFolders].sort().map(describePackage)].join('\n');
}

function describePackage(folder: string) {
  const path = join(root, folder);
  const info = JSON.parse(readFileSync(join(path, 'package.json'), 'utf8')) as PackageInfo;
  const file = readdirSync(path).find((name) => LICENSE_FILE.test(name));
  const author = typeof info.author === 'object' ? info.author.name : info.author;
  const text = file ? readFileSync(join(path, file), 'utf8').trim() : `Copyright (c) ${author}`;
  return `## ${info.name} ${info.version} (${info.license})\n\n${text}\n`;
}
