/**
 * Reads overlap, and the older one may answer last. Each takes a number before it starts; what became known of an order
 * after that outweighs its answer.
 */
export class Knowledge {
  private latest = 0;
  private ofAll = 0;
  private readonly ofOrder = new Map<number, number>();

  startRead(): number {
    return (this.latest += 1);
  }

  isOutdated(orderId: number, read: number): boolean {
    return Math.max(this.ofAll, this.ofOrder.get(orderId) ?? 0) > read;
  }

  /** Notes news of an order: from a read, else from this device itself. */
  learn(orderId: number, read = this.startRead()): void {
    this.ofOrder.set(orderId, read);
  }

  learnAll(read: number): void {
    this.ofAll = read;
  }
}
