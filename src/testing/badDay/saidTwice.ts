import type { StandIn } from "../service/standIn";
import type { Seller } from "./seller";

/** Ms after which a toast or a refusal counts as read. */
const READ_IN = { toast: 1_000, refusal: 15_000 };

/** Finds messages that a panel repeats after they were read, although nothing was done since. */
export class SaidTwice {
  private toast: { readonly turn: number; readonly text: string; readonly since: number } | null = null;
  private turn = 0;
  /** Toasts that were read, with the number of actions at that time. */
  private readonly toasts = new Map<string, number>();
  private refusals: readonly string[] = [];
  /** Refusals that the user has opened from the notice over the panes. */
  private readonly refusalsRead = new Map<string, { readonly at: number; readonly deeds: number }>();
  private hiddenAt = 0;

  constructor(
    private readonly service: StandIn,
    private readonly seller: Seller,
    private readonly fault: (text: string) => void,
  ) {}

  /** Called after every change of the app. */
  follow(): void {
    const { search, covers } = this.seller.app;
    const canBeRead = search.panelVisible && !covers.hasSheetInSight;
    if (!canBeRead) this.hiddenAt = Date.now();
    this.followToast(canBeRead);
    this.followRefusals();
  }

  private followToast(canBeRead: boolean): void {
    const { text, turn } = this.seller.app.toast;
    const { toast: before } = this;
    if (before && turn === before.turn && text !== null && canBeRead) return;
    const { deeds } = this;
    if (before && Date.now() - before.since >= READ_IN.toast) this.toasts.set(before.text, deeds);
    this.toast = text !== null && canBeRead ? { turn, text, since: Date.now() } : null;
    const isNew = text !== null && turn !== this.turn;
    if (isNew && this.toasts.get(text) === deeds) this.fault(`Told again: ${text}`);
    this.turn = turn;
  }

  /** Finds refusals that return after they were read. Navigation doesn't count as an action. */
  private followRefusals(): void {
    const { refusals: before } = this;
    const now = this.seller.app.refusals.leftWork.map(({ text }) => text);
    if (now.join() === before.join()) return;
    this.refusals = now;
    const read = { at: Date.now(), deeds: this.deeds };
    for (const text of before) if (!now.includes(text)) this.refusalsRead.set(text, read);
    for (const text of now) {
      const { at = 0, deeds } = (!before.includes(text) && this.refusalsRead.get(text)) || {};
      const isRead = this.hiddenAt < at && Date.now() - at >= READ_IN.refusal;
      if (isRead && deeds === read.deeds) this.fault(`Came back: ${text}`);
    }
  }

  /** Number of the salesperson's actions and of everybody's write requests. */
  private get deeds(): number {
    return this.seller.deeds + this.service.asked.filter(({ route }) => !route.startsWith("GET")).length;
  }
}
