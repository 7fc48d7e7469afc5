// By name: "whole" for the client's worker, "library" for its protocol library alone.
new Worker(new URL('./worker.tsx', import.meta.url), { type: 'module', name: location.hash.slice(1) });
