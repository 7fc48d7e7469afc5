import type { KitSection } from './section';

// This is a module of its own, since its imports must run after those of the shared styles.
const modules = import.meta.glob<{ default: KitSection }>('./sections/*.tsx', { eager: true });

export const sections = Object.values(modules).map((module) => module.default);
