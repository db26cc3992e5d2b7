/** Runs one task at a time, in the order of the calls. A task that fails doesn't stop the next. */
export class SerialQueue {
  private last: Promise<unknown> = Promise.resolve();

  enqueue<Result>(task: () => Promise<Result>): Promise<Result> {
    const result = this.last.then(task);
    this.last = result.catch(() => {});
    return result;
  }
}
