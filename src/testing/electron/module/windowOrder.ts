import { outside } from "./outside";

/** Parts of Windows that can have the keyboard or cover a window. */
type Part = "another program" | "the taskbar" | "a dialog";

export interface OrderedWindow {
  readonly title: string;
  readonly isShown: boolean;
  /** True keeps the window above all ordinary windows. */
  readonly isOnTop: boolean;
  /** True if the window moves below the taskbar whenever it gets the keyboard. */
  readonly isUnderTaskbar: boolean;
  keyboardMoved(isHere: boolean): void;
}

type Place = OrderedWindow | Part;

/** Simulates how windows cover each other, and which window has the keyboard. */
class WindowOrder {
  /** Windows and other parts of the screen, from top to bottom. */
  private places: readonly Place[] = ["the taskbar", "another program"];
  private front: Place = "another program";
  /** Windows that get no keys, because a dialog of theirs is open. */
  private readonly underDialog = new Set<Place>();

  add(window: OrderedWindow): void {
    this.raise(window);
  }

  remove(window: OrderedWindow): void {
    this.ended(window);
  }

  hasKeyboard(window: OrderedWindow): boolean {
    return this.front === window;
  }

  /** Moves a window above all others, or above all ordinary windows if it isn't always on top. */
  raise(moved: Place): void {
    const others = this.places.filter(place => place !== moved);
    this.put(moved, others, isOnTop(moved) ? 0 : others.filter(isOnTop).length);
  }

  lower(window: OrderedWindow): void {
    const others = this.places.filter(place => place !== window);
    if (window.isUnderTaskbar) this.put(window, others, others.indexOf("the taskbar") + 1);
  }

  activate(next: Place): void {
    if (typeof next === "object" && this.underDialog.has(next)) {
      outside.failed(new Error(`The dialog of ${next.title} loses the keyboard to nobody.`));
    }
    const before = this.front;
    if (next !== before && typeof before === "object") before.keyboardMoved(false); // Windows still reports the window as focused here.
    if (this.front !== before) return; // The app has reacted by activating another window.
    this.raise(next);
    if (next === before) return;
    this.front = next;
    if (typeof next === "object") this.lower(next);
    this.changed();
    if (typeof next === "object") next.keyboardMoved(true);
  }

  /** Activates what is directly below the window, even if that is the taskbar. */
  leave(window: OrderedWindow): void {
    const next = this.under(window)[0];
    if (next) this.activate(next);
  }

  /** Gives the keyboard to a dialog until it is answered, then back to its owner. */
  async whileDialog<Answer>(answer: Promise<Answer>, owner: OrderedWindow | null): Promise<Answer> {
    this.activate("a dialog");
    if (owner) this.underDialog.add(owner);
    try {
      return await answer;
    } finally {
      if (owner) this.underDialog.delete(owner);
      if (this.front === "a dialog" && owner?.isShown) this.activate(owner);
      this.ended("a dialog");
    }
  }

  changed(): void {
    const visible = this.places.flatMap(place => (typeof place === "object" && place.isShown ? [place.title] : []));
    const inFront = typeof this.front === "object" ? this.front.title : this.front;
    outside.tell({ kind: "screen", screen: { visible, inFront } });
  }

  /** Removes a closed window. Windows then activates the next window below, never the taskbar. */
  private ended(place: Place): void {
    const next = this.under(place).find(other => other !== "the taskbar");
    if (this.front === place && next) this.activate(next);
    this.places = this.places.filter(other => other !== place);
    this.changed();
  }

  private under(place: Place): readonly Place[] {
    const lower = this.places.slice(this.places.indexOf(place) + 1);
    return lower.filter(other => typeof other !== "object" || other.isShown);
  }

  private put(place: Place, others: readonly Place[], at: number): void {
    this.places = others.toSpliced(at, 0, place);
    this.changed();
  }
}

function isOnTop(place: Place): boolean {
  return typeof place === "object" ? place.isOnTop : place === "the taskbar";
}

export const windowOrder = new WindowOrder();
