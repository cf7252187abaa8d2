import { type ReadMember, readDetail } from "../../../core/catalog/catalogReads";
import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import { keepingCatalogFields } from "../../../core/catalog/itemMerging";
import { checkCancellation, sleep } from "../../../core/http/http";
import { TessanError } from "../../../core/values/errors";
import { refreshProblem } from "../../../core/zoho/zohoLimits";
import type { ZohoSource } from "../../../core/zoho/zohoSource";
import { clock, Task } from "../../http/runtime";
import type { ConnectionModel } from "../../plandrel/connectionModel";
import type { PreferencesModel } from "../../storage/preferencesModel";
import type { CatalogModel } from "../catalogModel";
import type { ItemAnswer } from "./itemReadLog";
import type { ItemsTurn, ItemsTurns } from "./itemsTurns";

/**
 * Delay in ms before the selected item is read. Stepping quickly through the results then doesn't send a request for
 * every item.
 */
export const DETAIL_DELAY = 250;

/** State of one refresh: the locks on the items that it reads, and the responses so far. */
interface Run {
  readonly source: ZohoSource;
  readonly force: boolean;
  readonly turns: Map<string, ItemsTurn>;
  readonly answers: Map<string, ItemAnswer>;
}

/** Reads the selected item again from Zoho, including a kit's parts and the unassembled counterpart of an assembled item. */
export class ItemRefresh {
  /** Error message of the last refresh. While set, the stock figures shown may be outdated. */
  detailError: string | null = null;
  /** True after a refresh that the user asked for has succeeded. */
  isRenewed = false;
  /** Null while no refresh is running. A cancelled refresh stores nothing. */
  private task: Task | null = null;
  private began = 0;

  constructor(
    private readonly catalog: CatalogModel,
    private readonly turns: ItemsTurns,
    private readonly connection: ConnectionModel,
    private readonly preferences: PreferencesModel,
    private readonly notify: () => void,
  ) {}

  get isRefreshing(): boolean {
    return this.task !== null;
  }

  /**
   * Reads the item from Zoho. Without `force`, does nothing if a refresh is running or the last read is less than
   * `recent` ms old.
   */
  refreshDetail(item: InventoryItem, force: boolean, recent?: number): void {
    const { zoho } = this.connection;
    if (!zoho || (!force && (this.isRefreshing || !this.isDue(item, recent)))) return;
    if (force) this.reset();
    else this.cancel(); // Keeps the error message on screen during an automatic retry.
    this.task = new Task(async signal => {
      const run: Run = { source: { ...zoho, signal, now: clock.now }, force, turns: new Map(), answers: new Map() };
      const problem = await this.refresh(run, item).catch(error => `Could not refresh. ${refreshProblem(error)}`);
      for (const turn of run.turns.values()) turn.end();
      if (signal.aborted) return;
      this.task = null;
      this.detailError = problem;
      this.isRenewed = force && problem === null;
      this.notify();
    });
    this.notify();
  }

  cancel(): void {
    this.task?.cancel();
    this.task = null;
    this.isRenewed = false;
  }

  /** Cancels the refresh and clears its error message, if the refresh began before the new catalog was read. */
  catalogReplaced(): void {
    if (this.began < this.catalog.reads.listedAt) this.reset();
  }

  /** Cancels the refresh and clears its error message, for example when another item is selected. */
  reset(): void {
    this.cancel();
    this.detailError = null;
  }

  /**
   * Reads the item and its unassembled counterpart from Zoho. Stores both together, because the page shows the sum of
   * their stock. Returns an error message if the counterpart couldn't be read.
   */
  private async refresh(run: Run, item: InventoryItem): Promise<string | null> {
    await sleep(DETAIL_DELAY, run.source.signal);
    this.began = this.catalog.reads.start();
    await this.read(run, item);
    const pair = this.catalog.unassembledStockItem(keepingCatalogFields(run.answers.get(item.id)?.item ?? item, item));
    let problem: string | null = null;
    if (pair && pair.id !== item.id) {
      await this.read(run, pair).catch(error => {
        problem = `Could not refresh ${pair.sku}'s stock. ${refreshProblem(error)}`;
      });
    }
    checkCancellation(run.source.signal);
    for (const known of pair ? [item, pair] : [item]) {
      const answer = run.answers.get(known.id);
      const listed = this.catalog.lineItemFor(known.id, "") ?? known; // The catalog may have been replaced meanwhile.
      if (answer) this.catalog.reads.acceptDetail(answer, listed, this.preferences.current.basis);
    }
    return problem;
  }

  private async read(run: Run, listed: InventoryItem): Promise<void> {
    const turn = await this.turns.take(listed.id, run.source.signal);
    run.turns.set(listed.id, turn);
    // If this kit was already read as a part of the assembled one, its own parts are still missing, so it is read
    // again.
    if (listed.kind === "composite") run.answers.delete(listed.id);
    if (turn.answer) return;
    if (!turn.joined && (run.answers.has(listed.id) || !(run.force || this.isDue(listed)))) return;
    // An automatic retry after an error has a lower priority.
    const urgency = run.force || this.detailError === null ? "asked" : "figure";
    await this.noted(run, () =>
      readDetail(run.source, listed, { urgency, component: (member, read) => this.readPart(run, member, read) }),
    );
  }

  private async readPart(run: Run, { id }: InventoryItem, read: ReadMember): Promise<InventoryItem> {
    const own = run.answers.get(id)?.item;
    if (own?.kind === "regular") return own;
    const held = run.turns.get(id);
    if (held) return readUnder(held, read); // Locking an item that this refresh has already locked would deadlock.
    const turn = await this.turns.take(id, run.source.signal);
    try {
      if (turn.answer) return turn.answer;
      const answer = await this.noted(run, read);
      if (turn.tookOver) this.answerTakenOverRead(answer);
      return answer.item;
    } finally {
      turn.end();
    }
  }

  /**
   * Updates the quote's stock with a response that was read for Items mode. Skips kits, because the response lacks
   * their figure.
   */
  private answerTakenOverRead(answer: ItemAnswer): void {
    const listed = this.catalog.lineItemFor(answer.item.id, "");
    if (listed?.kind === "regular") this.catalog.reads.acceptFigure(answer, listed, this.preferences.current.basis);
  }

  private async noted(run: Run, read: () => Promise<InventoryItem>): Promise<ItemAnswer> {
    const started = this.catalog.reads.start();
    const answer = { item: await read(), started, readAt: clock.now() };
    checkCancellation(run.source.signal);
    run.answers.set(answer.item.id, answer);
    return answer;
  }

  private isDue({ id }: InventoryItem, recent?: number): boolean {
    return this.catalog.reads.isDue(id, this.preferences.current.basis, recent);
  }
}

async function readUnder(turn: ItemsTurn, read: ReadMember): Promise<InventoryItem> {
  if (await turn.passedReadsEnded()) return read();
  throw TessanError.message("An earlier read of this item hasn't finished. Refresh again in a moment.");
}
