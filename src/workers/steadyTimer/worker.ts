// Posts an empty message every `ms` milliseconds until the worker is terminated.
self.onmessage = ({ data: ms }: MessageEvent<number>) => {
  setInterval(() => self.postMessage(undefined), ms);
};
