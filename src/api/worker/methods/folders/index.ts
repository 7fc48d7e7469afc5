export * from './chatFolders';
export * from './sharedFolders';
