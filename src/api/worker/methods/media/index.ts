export { downloadMedia } from './downloads';
export { repairFileReference } from './fileReferences';
