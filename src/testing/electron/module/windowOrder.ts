import { outside } from "./outside";

/** What of Windows can have the keyboard or cover a window. */
type Part = "another program" | "the taskbar" | "a dialog";

export interface OrderedWindow {
  readonly title: string;
  readonly isShown: boolean;
  /** Always over the windows that aren't. */
  readonly isOnTop: boolean;
  /** On top, but under the taskbar. */
  readonly isUnderTaskbar: boolean;
  keyboardMoved(isHere: boolean): void;
}

type Place = OrderedWindow | Part;

/** How everything on the screen lies on each other, and who has the keyboard. */
class WindowOrder {
  /** From the top. */
  private places: readonly Place[] = ["the taskbar", "another program"];
  private front: Place = "another program";

  add(window: OrderedWindow): void {
    this.raise(window);
  }

  remove(window: OrderedWindow): void {
    if (this.front === window) this.leave(window);
    this.places = this.places.filter(place => place !== window);
    this.changed();
  }

  hasKeyboard(window: OrderedWindow): boolean {
    return this.front === window;
  }

  raise(moved: Place): void {
    const others = this.places.filter(place => place !== moved);
    const lowest = others.findIndex(place => !isOnTop(place));
    const top = isUnderTaskbar(moved) ? others.indexOf("the taskbar") + 1 : 0;
    const place = isOnTop(moved) ? top : lowest;
    this.places = others.toSpliced(place < 0 ? others.length : place, 0, moved);
    this.changed();
  }

  activate(next: Place): void {
    this.raise(next);
    if (next === this.front) return;
    const before = this.front;
    this.front = next;
    this.changed();
    if (typeof before === "object") before.keyboardMoved(false);
    if (typeof next === "object") next.keyboardMoved(true);
  }

  /** The keyboard goes to whatever lies under this. */
  leave(left: Place): void {
    const lower = this.places.slice(this.places.indexOf(left) + 1);
    const next = lower.find(place => (typeof place === "object" ? place.isShown : place !== "the taskbar"));
    if (next) this.activate(next);
  }

  /** A dialog has the keyboard while it is open, and gives it back to its owner. */
  async whileDialog<Answer>(answer: Promise<Answer>, owner: OrderedWindow | null): Promise<Answer> {
    this.activate("a dialog");
    try {
      return await answer;
    } finally {
      if (this.front === "a dialog" && owner?.isShown) this.activate(owner);
      else if (this.front === "a dialog") this.leave("a dialog");
      this.places = this.places.filter(place => place !== "a dialog");
    }
  }

  changed(): void {
    const visible = this.places.flatMap(place => (typeof place === "object" && place.isShown ? [place.title] : []));
    const inFront = typeof this.front === "object" ? this.front.title : this.front;
    outside.tell({ kind: "screen", screen: { visible, inFront } });
  }
}

function isOnTop(place: Place): boolean {
  return typeof place === "object" ? place.isOnTop : place !== "another program";
}

function isUnderTaskbar(place: Place): boolean {
  return typeof place === "object" && place.isUnderTaskbar;
}

export const windowOrder = new WindowOrder();
