import type { WindowMessage } from "./protocol";

/** Lets a window without a frame be moved by the parts of its page that have the style "app-region: drag". */
export function moveByPage(post: (message: WindowMessage) => void): void {
  let isHeld = false;
  addEventListener("mousedown", event => {
    isHeld = event.button === 0 && isHandle(event.target);
    if (isHeld) event.preventDefault(); // The focus stays where it is.
  });

  // Not at the press: it may be the first half of a double click.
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
