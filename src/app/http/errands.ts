import { Errand } from "./errand";

/** Errands side by side, each under a name of its own. */
export class Errands {
  private readonly named = new Map<string, Errand>();

  isUnderWay(name: string): boolean {
    return this.named.get(name)?.isUnderWay ?? false;
  }

  /** Cancels the work before it of the same name. */
  start<Result>(name: string, ...errand: Parameters<typeof Errand.prototype.start<Result>>): void {
    const own = this.named.get(name) ?? new Errand();
    this.named.set(name, own);
    own.start(...errand);
  }

  cancel(name: string): void {
    this.named.get(name)?.cancel();
  }

  cancelAll(): void {
    for (const errand of this.named.values()) errand.cancel();
  }
}
