import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import type { PreferencesModel } from "../../storage/preferencesModel";
import { ITEMS_JOIN_WAIT, type ItemReadGate, type ItemReadTurn } from "./itemReadGate";
import type { ItemReadLog } from "./itemReadLog";

/** Reads stock for the quote in the background, and gives way when the user selects an item. */
export interface BackgroundReader {
  /**
   * Stops reading the item unless the request is in flight. Returns true if it is, because its response is worth a
   * short wait.
   */
  makeWayFor(id: string): boolean;
}

export interface ItemsTurn {
  /** True if this turn had to wait for a request in flight that was reading the item for the quote. */
  readonly joined: boolean;
  /** Item as just read for the quote. Null if Items mode still has to read the item. */
  readonly answer: InventoryItem | null;
  /** True if this turn superseded a read for the quote, which then needs this turn's response. */
  readonly tookOver: boolean;
  /** Waits up to 3 s for the superseded reads. Returns false if some are still in flight. */
  passedReadsEnded(): Promise<boolean>;
  /** Releases the item for other reads. Further calls have no effect. */
  end(): void;
}

/** Reserves items for reading in Items mode, so that the user never waits long for the quote's background reads. */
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

  /** IDs of items that Items mode is reading in place of a superseded read for the quote. */
  get takenOver(): readonly string[] {
    return [...this.takeovers].filter(({ signal }) => !signal.aborted).map(({ id }) => id);
  }

  async take(id: string, signal: AbortSignal): Promise<ItemsTurn> {
    const joined = this.background.makeWayFor(id);
    const asked = this.log.start();
    const turn = await this.gate.start(id, signal);
    const detail = joined && this.answeredSince(id, asked) ? this.log.details.get(id) : null;
    // A stalled read can be superseded several times. Only the first turn to do so must answer the quote.
    const endTakeover = turn.passed.some(read => !this.passed.has(read)) ? this.takeOver(id, signal) : null;
    for (const read of turn.passed) this.passed.add(read);
    return {
      joined,
      answer: detail?.kind === "regular" ? detail : null, // Reads for the quote lack a kit's parts.
      tookOver: turn.wentPastSentRead,
      passedReadsEnded: () => this.gate.passedReadsEnded(id, turn, signal, ITEMS_JOIN_WAIT),
      end() {
        turn.end();
        endTakeover?.();
      },
    };
  }

  /**
   * Notes that Items mode is reading the item for the quote too. Call the returned function afterwards: if no stock
   * figure has arrived, the quote then reports a failure instead of showing an old figure as current.
   */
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
