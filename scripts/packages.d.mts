/**
 * Gives TypeScript code the types of what it uses from `packages.mjs`.
 */
export const root: string;
export function findChromium(): string | undefined;
export function ensureFirefox(): void;
export function findFirefox(): string | undefined;
export const CHROMIUM_ARGS: string[];
