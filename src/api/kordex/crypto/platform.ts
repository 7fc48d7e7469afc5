/** The browser's own ciphers and digests. They are missing on pages that come from another machine by plain HTTP. */
export const platform: SubtleCrypto | undefined = globalThis.crypto?.subtle;

/** The platform is several times faster, but in some browsers each call has to wait for other threads. */
export const MIN_BYTES_FOR_PLATFORM = 4096;
