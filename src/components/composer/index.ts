// The parts of the composer that other screens may use.
export type { DropAreaState } from './attachments/dropAreaState';
export { useDropArea } from './attachments/useDropArea';
export { default } from './Composer';
export { default as StoryComposer } from './story/StoryComposer';
