/** The browser's own ciphers and digests. Missing on pages that came over plain http from another machine. */
export const platform: SubtleCrypto | undefined = globalThis.crypto?.subtle;

/** The platform is several times faster, but in some browsers each call costs a turn through other threads. */
export const MIN_BYTES_FOR_PLATFORM = 4096;
