// The framework's only way to the console.

export function logError(...values: unknown[]) {
  console.error(...values);
}

export function logWarning(...values: unknown[]) {
  console.warn(...values);
}

export function logDebug(...values: unknown[]) {
  console.log(...values);
}

export function logTable(title: string, rows: object) {
  logWarning(title);
  console.table(rows);
}
