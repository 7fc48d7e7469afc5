import type { KitSection } from './section';

// In a module of its own, since these imports run before all others of theirs: the shared styles have to come first.
const modules = import.meta.glob<{ default: KitSection }>('./sections/*.tsx', { eager: true });

export const sections = Object.values(modules).map((module) => module.default);
