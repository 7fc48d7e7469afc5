export enum DropAreaState {
  None = 'none',
  /** There are files of any kind. */
  Document = 'document',
  /** There are only pictures, which can be sent as pictures or as files. */
  QuickFile = 'quick_file',
}
