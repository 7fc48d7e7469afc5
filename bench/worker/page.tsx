// Runs the client's whole worker for "#whole", and its protocol library alone for "#library".
new Worker(new URL('./worker.tsx', import.meta.url), { type: 'module', name: location.hash.slice(1) });
