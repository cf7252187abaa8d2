import type { WindowMessage } from "./protocol";

/** Lets the user move a frameless window by the parts of its page that have the style "app-region: drag". */
export function moveByPage(post: (message: WindowMessage) => void): void {
  let isHeld = false;
  addEventListener("mousedown", event => {
    isHeld = event.button === 0 && isHandle(event.target);
    if (isHeld) event.preventDefault(); // Keeps the focus on its element.
  });

  // Moving doesn't start at the press, which may be the first half of a double click.
  addEventListener("pointermove", ({ buttons }) => {
    if (isHeld && buttons === 1) post({ kind: "grabbed" });
    isHeld = false;
  });

  addEventListener("dblclick", ({ target }) => {
    if (isHandle(target)) post({ kind: "maximized" });
  });
}

function isHandle(target: EventTarget | null): boolean {
  for (let part = target instanceof Element ? target : null; part; part = part.parentElement) {
    const region = getComputedStyle(part).getPropertyValue("app-region");
    if (region === "drag" || region === "no-drag") return region === "drag";
  }
  return false;
}
