import { sleep } from "../../core/http/http";
import { SingleTask } from "../http/singleTask";

/** Whoever steps through the list passes many records that nobody wants more about. */
const FIRST_LOOK = 250;
const NEXT_LOOK = 5_000;

/** Looks after the record in sight: once it has stayed there for a moment, and every few seconds from then on. */
export class RecordWatch {
  private key: string | null = null;
  private latest: string | null = null;
  private readonly waiting = new SingleTask();

  constructor(private readonly nextLook = NEXT_LOOK) {}

  /** Another key begins anew. Null while there is nothing to look after. */
  follow(key: string | null, look: (isFirst: boolean) => void): void {
    if (key === this.key) return;
    this.key = key;
    this.waiting.cancel();
    if (key === null) return;
    this.wait(key === this.latest ? 0 : FIRST_LOOK, look, true); // At once for whoever only looked away.
    this.latest = key;
  }

  private wait(delay: number, look: (isFirst: boolean) => void, isFirst: boolean): void {
    const done = () => {
      this.wait(this.nextLook, look, false);
      look(isFirst);
    };
    this.waiting.start(signal => sleep(delay, signal), { done, failed: console.error });
  }
}
