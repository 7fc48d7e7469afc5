/** One of the servers' keys for the first step of the key exchange. */
export type ServerPublicKey = {
  /** Signed 64-bit number as decimal text, as the server announces it. */
  fingerprint: string;
  /** Modulus of 2048 bits, hexadecimal. */
  n: string;
  e: number;
};

export type DataCentre = {
  id: number;
  host: string;
  /** For all connections except the main one, once there is a key. Without it, they use `host`, too. */
  alternateHost?: string;
  /** Port 443, the default, uses TLS. Other ports don't. */
  port?: number;
};

/** Where card data is exchanged for tokens. These are origins, such as `https://api.example`. */
export type PaymentServices = {
  stripe: string;
  smartGlocal: string;
  /** For tests: no money is moved. */
  smartGlocalTest: string;
  /** URLs that begin with this text show the provider's own form for cards. */
  smartGlocalPage: string;
};

/**
 * The service this client belongs to. It is fixed when the client is built and is never read
 * from an address, a message or storage: whoever could change it would receive the user's
 * sign-in code and password proof.
 */
export type ServerProfile = {
  apiId: number;
  apiHash: string;
  publicKeys: ServerPublicKey[];
  dataCentres: DataCentre[];
  paymentServices: PaymentServices;
  /** The public key by which browsers know the service's push messages, in base64url. Without it there are none. */
  pushKey?: string;
};

/** The build replaces the constant by the profile. Tests define a global of that name. */
export function getServerProfile(): ServerProfile {
  const profile = typeof __SERVER_PROFILE__ === 'undefined' ? undefined : (__SERVER_PROFILE__ as ServerProfile);
  if (!profile) throw new Error('This client was built without a server profile.');
  return profile;
}
