import type { Messenger } from '../messenger';

export type WorldSize = 'empty' | 'small' | 'large';

export function seedWorld(_server: Messenger, _size: WorldSize): void {}
