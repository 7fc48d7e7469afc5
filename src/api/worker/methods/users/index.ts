export * from './blocking';
export * from './contacts';
export * from './people';
export * from './profile';
export * from './profilePhotos';
export * from './topPeers';
