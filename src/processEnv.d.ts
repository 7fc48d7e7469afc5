/** The only part of Node's `process` that code for browsers may read; the bundler replaces it. */
declare const process: { env: { NODE_ENV?: string } };
