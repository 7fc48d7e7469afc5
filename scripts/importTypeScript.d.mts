/**
 * The caller names the module's type; nothing checks it against `path`.
 */
export function importTypeScript<Module>(path: string): Promise<Module>;
