import type { WindowMessage } from "./protocol";

/** Lets a window without a frame be moved by the parts of its page that have the style "app-region: drag". */
export function moveByPage(post: (message: WindowMessage) => void): void {
  addEventListener("mousedown", event => {
    if (event.button !== 0 || !isHandle(event.target)) return;
    event.preventDefault(); // The focus stays where it is.
    post({ kind: "grabbed" });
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
