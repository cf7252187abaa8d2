import { sleep } from "../../core/http/http";
import { Errand } from "../http/errand";

/** Whoever steps through the list passes many records that nobody wants more about. */
const DELAY = 250;

/** Has something read about the record in sight, once it has stayed there for a moment, and only once for a key. */
export class FirstSight {
  private key: string | null = null;
  private readonly seen = new Set<string>();
  private readonly waiting = new Errand();

  /** Null while there is nothing to read about. */
  follow(key: string | null, read: () => void): void {
    if (key === this.key) return;
    this.key = key;
    this.waiting.cancel();
    if (key === null || this.seen.has(key)) return;
    const done = () => {
      this.seen.add(key);
      read();
    };
    this.waiting.start(signal => sleep(DELAY, signal), { done, failed: console.error });
  }
  /** What was read has been dropped. */
  reset(): void {
    this.key = null;
    this.seen.clear();
    this.waiting.cancel();
  }
}
