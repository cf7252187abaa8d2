import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import type { PreferencesModel } from "../../storage/preferencesModel";
import { ITEMS_JOIN_WAIT, type ItemReadGate, type ItemReadTurn } from "./itemReadGate";
import type { ItemReadLog } from "./itemReadLog";

/**
 * Reads stock for the quote in the background. Stops reading an item when the user selects it, because it is then read
 * in Items mode.
 */
export interface BackgroundReader {
  /** Cancels the background read of the item, unless its request is already in flight. Returns true in that case. */
  makeWayFor(id: string): boolean;
}

export interface ItemsTurn {
  /** True if a background read of the item was already in flight when Items mode asked for it. */
  readonly joined: boolean;
  /**
   * Item that was just read for the quote, so that Items mode can use it too. Null if Items mode has to read the item
   * itself.
   */
  readonly answer: InventoryItem | null;
  /** True if this read has replaced a slow background read for the quote. The quote then has to use this response too. */
  readonly tookOver: boolean;
  /** Waits up to 3 s for older background reads of the item to finish. Returns false if one is still in flight. */
  passedReadsEnded(): Promise<boolean>;
  /** Unlocks the item for other reads. Further calls have no effect. */
  end(): void;
}

/** Locks an item while Items mode reads it, so that the refresh of the quote's stock doesn't request it too. */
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

  /** IDs of items that Items mode is reading in place of the quote. The quote waits for these reads. */
  get takenOver(): readonly string[] {
    return [...this.takeovers].filter(({ signal }) => !signal.aborted).map(({ id }) => id);
  }

  async take(id: string, signal: AbortSignal): Promise<ItemsTurn> {
    const joined = this.background.makeWayFor(id);
    const asked = this.log.start();
    const turn = await this.gate.start(id, signal);
    const detail = joined && this.answeredSince(id, asked) ? this.log.details.get(id) : null;
    // A slow read can be replaced several times. Only the first replacement makes the quote wait.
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
   * Shows the quote's stock as being refreshed while Items mode reads the item. Call the returned function after the
   * read.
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
