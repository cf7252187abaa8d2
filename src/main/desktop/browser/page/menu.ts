/*
 * Shows a menu made of buttons and waits for a single result. Clicks, Escape and the loss of focus
 * all settle the same promise in `openMenu`. The menu is attached before `placeMenu` measures it
 * and before it gets the focus, because an element outside the document has no size and can't be
 * focused.
 */
import { make } from "./make";
import type { MenuEntry, PointInWindow } from "./protocol";
import { windowElement } from "./windows";

/** Opens a menu and returns the index of the chosen item. Null if the menu was closed or lost the keyboard. */
export async function openMenu(items: readonly MenuEntry[], at: PointInWindow | null): Promise<number | null> {
  const menu = make("div", { role: "menu", tabIndex: -1 });
  const chosen = new Promise<number | null>(done => {
    // `place` counts separators too, so the result is an index into `items`.
    const entries = items.map((item, place) => {
      if (item === "separator") return make("hr", {});
      const { title, isEnabled } = item;
      const entry = make("button", { type: "button", role: "menuitem", textContent: title, disabled: !isEnabled });
      entry.onclick = () => done(place);
      entry.onpointerenter = () => entry.focus();
      return entry;
    });
    menu.append(...entries);
    // Moving between entries also fires "focusout", but then `relatedTarget` is inside the menu.
    menu.addEventListener("focusout", ({ relatedTarget }) => {
      if (!(relatedTarget instanceof Node && menu.contains(relatedTarget))) done(null);
    });
    menu.onkeydown = event => {
      const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
      if (event.key === "Escape") done(null);
      else if (step) move(menu, step);
      else return;
      event.preventDefault();
    };
  });
  document.getElementById("windows")?.append(menu);
  placeMenu(menu, at);
  menu.focus();
  const place = await chosen;
  menu.remove();
  return place;
}

function move(menu: HTMLElement, step: number): void {
  const entries = [...menu.querySelectorAll("button:enabled")];
  const place = entries.indexOf(document.activeElement ?? menu);
  // With three entries, down from the last gives 3 % 3 = 0, and up from the first gives -1, which
  // `at` takes as the last. If no entry has the focus, up uses -1 directly, because -2 would skip
  // the last entry.
  const next = entries.at(place < 0 && step < 0 ? -1 : (place + step) % entries.length);
  if (next instanceof HTMLElement) next.focus();
}

function placeMenu(menu: HTMLElement, at: PointInWindow | null): void {
  const frame = at && windowElement(at.window)?.querySelector("iframe")?.getBoundingClientRect();
  const { offsetWidth, offsetHeight, offsetParent } = menu;
  const right = (offsetParent?.clientWidth ?? 0) - offsetWidth - 4;
  const bottom = (offsetParent?.clientHeight ?? 0) - offsetHeight - 4;
  menu.style.left = `${frame ? Math.min(frame.x + at.x, right) : right}px`;
  menu.style.top = `${frame ? Math.min(frame.y + at.y, bottom) : bottom}px`;
}
