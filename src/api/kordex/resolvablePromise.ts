/** A promise that whoever holds it can settle. */
export class ResolvablePromise<T = void> {
  readonly promise: Promise<T>;
  resolve!: (value: T | PromiseLike<T>) => void;
  reject!: (reason?: unknown) => void;

  constructor() {
    this.promise = new Promise<T>((resolve, reject) => {
      this.resolve = resolve;
      this.reject = reject;
    });
  }

  static resolved<T>(value: T): ResolvablePromise<T> {
    const settled = new ResolvablePromise<T>();
    settled.resolve(value);
    return settled;
  }
}
