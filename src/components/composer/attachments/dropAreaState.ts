export enum DropAreaState {
  None = 'none',
  /** Files of any kind. */
  Document = 'document',
  /** Only pictures, which may go as such. */
  QuickFile = 'quick_file',
}
