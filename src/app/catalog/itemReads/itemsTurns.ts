import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import type { PreferencesModel } from "../../storage/preferencesModel";
import { ITEMS_JOIN_WAIT, type ItemReadGate, type ItemReadTurn } from "./itemReadGate";
import type { ItemReadLog } from "./itemReadLog";

/** The other reader of items, who gives way. */
export interface BackgroundReader {
  /** Gives up the item, unless its request is out. True: it is, and its answer is worth a short wait. */
  makeWayFor(id: string): boolean;
}

export interface ItemsTurn {
  /** It waited for a quote's read whose request was out. */
  readonly joined: boolean;
  /** What that read brought, if that is all that Items needs. */
  readonly answer: InventoryItem | null;
  /** It went past that read, and so has to answer the quote in its place. */
  readonly tookOver: boolean;
  /** Waits a little for the reads that it went past. False: they are still out. */
  passedReadsEnded(): Promise<boolean>;
  /** Calling it again changes nothing. */
  end(): void;
}

/** How the selected item gets its turn while the quote reads stock in the background: it never waits long. */
export class ItemsTurns {
  private readonly takeovers = new Set<{ readonly id: string; readonly signal: AbortSignal }>();
  private readonly passed = new WeakSet<ItemReadTurn>();

  constructor(
    private readonly gate: ItemReadGate,
    private readonly log: ItemReadLog,
    private readonly background: BackgroundReader,
    private readonly preferences: PreferencesModel,
    private readonly notify: () => void,
  ) {}

  /** The items that are being read in the place of a quote's read. */
  get takenOver(): readonly string[] {
    return [...this.takeovers].filter(({ signal }) => !signal.aborted).map(({ id }) => id);
  }

  async take(id: string, signal: AbortSignal): Promise<ItemsTurn> {
    const joined = this.background.makeWayFor(id);
    const asked = this.log.start();
    const turn = await this.gate.start(id, signal);
    const detail = joined && this.answeredSince(id, asked) ? this.log.details.get(id) : null;
    // A read that stalls is passed by one turn after another. Only the first owes the quote an answer.
    const endTakeover = turn.passed.some(read => !this.passed.has(read)) ? this.takeOver(id, signal) : null;
    for (const read of turn.passed) this.passed.add(read);
    return {
      joined,
      answer: detail?.kind === "regular" ? detail : null, // The quote reads a kit without its parts.
      tookOver: turn.wentPastSentRead,
      passedReadsEnded: () => this.gate.passedReadsEnded(id, turn, signal, ITEMS_JOIN_WAIT),
      end() {
        turn.end();
        endTakeover?.();
      },
    };
  }

  /** Gives what ends it. A quote that is left without an answer says so, and doesn't pass off its old figure. */
  private takeOver(id: string, signal: AbortSignal): () => void {
    const takeover = { id, signal };
    const since = this.log.start();
    this.takeovers.add(takeover);
    this.notify();
    return () => {
      if (!this.takeovers.delete(takeover)) return;
      if (!signal.aborted && !this.answeredSince(id, since)) this.log.noteQuoteFailure(id, since);
      this.notify();
    };
  }

  private answeredSince(id: string, asked: number): boolean {
    return this.log.answeredSince(id, asked, this.preferences.current.basis);
  }
}
