new Worker(new URL('./worker.tsx', import.meta.url), { type: 'module' });
