import { sleep } from "../../core/http/http";
import { SingleTask } from "../http/singleTask";

/**
 * Ms for which a record must stay selected before its data is read. Stepping quickly through the list then sends no
 * requests.
 */
const FIRST_LOOK = 250;
const NEXT_LOOK = 5_000;

/** Calls a function for the selected record after a short delay, and then regularly while the record stays selected. */
export class RecordWatch {
  private key: string | null = null;
  private latest: string | null = null;
  private readonly waiting = new SingleTask();

  constructor(private readonly nextLook = NEXT_LOOK) {}

  /** Calls `look` soon, and then every `nextLook` ms until `key` changes. Null as `key` stops the calls. */
  follow(key: string | null, look: (isFirst: boolean) => void): void {
    if (key === this.key) return;
    this.key = key;
    this.waiting.cancel();
    if (key === null) return;
    this.wait(key === this.latest ? 0 : FIRST_LOOK, look, true); // No delay when the user returns to the record.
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
