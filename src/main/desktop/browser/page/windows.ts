/*
 * Draws the desktop's windows as positioned elements with a page in an iframe, and turns pointer
 * drags into new bounds. `drawn` keeps one entry per window ID, so that later views update the
 * existing element. A drag doesn't move the element directly: `followPointer` passes each pointer
 * move on, `place` posts the resulting bounds, and the element changes when `drawWindows` gets a
 * view that contains them.
 */
import type { Rectangle } from "../../desktop";
import { post } from "./connection";
import { make } from "./make";
import type { DesktopView, PointInWindow, WindowView } from "./protocol";

interface DrawnWindow {
  readonly element: HTMLElement;
  readonly frame: HTMLIFrameElement;
  view: WindowView;
}

/** Edges and corners for resizing, named like their mouse cursors. Corners come last, so that they are above the edges. */
const EDGES = ["n", "e", "s", "w", "ne", "se", "sw", "nw"];

const drawn = new Map<number, DrawnWindow>();

export function drawWindows({ windows, theme }: DesktopView): void {
  const desktop = document.getElementById("windows");
  // With "light dark", the browser follows the system's preference.
  if (desktop) desktop.style.colorScheme = theme === "system" ? "light dark" : theme;
  windows.forEach((view, level) => {
    const window = drawn.get(view.id) ?? newWindow(view);
    const { element, frame } = window;
    if (!element.isConnected) desktop?.append(element);
    // Compares with the previous view, so it must come before `window.view` is replaced. For a new
    // window both are the same view, and `newWindow` has already set the address.
    if (view.load !== window.view.load) frame.src = view.address;
    // The pointer handlers from `newWindow` read this field when they run. The `view` they were
    // created with would give them outdated bounds.
    window.view = view;

    const { x, y, width, height } = view.bounds;
    const place = view.isMaximized
      ? { left: "0", top: "0", width: "100%", height: "100%" }
      : { left: `${x}px`, top: `${y}px`, width: `${width}px`, height: `${height}px` };
    const visibility = view.isVisible ? "visible" : "hidden";
    // Only `zIndex` puts windows in front, because moving an element in the document reloads its page.
    Object.assign(element.style, place, { visibility, background: view.background, zIndex: String(level) });
  });
}

/** Gives the keyboard to the focused window, unless a menu or a dialog needs it. */
export function giveKeyboard({ focused }: DesktopView): void {
  if (document.querySelector("[role=menu]")) return;
  // The document may still consider a frame active after another frame took the keyboard.
  if (document.activeElement instanceof HTMLIFrameElement) document.activeElement.blur();
  const window = focused === null ? undefined : drawn.get(focused);
  // Searches the focused window for boxes, or the whole document if there is no such window. The
  // last box goes before the window's page, and keeps its focus if something in it already has it.
  const box = [...(window?.element ?? document).querySelectorAll(".box")].at(-1);
  if (!box) window?.frame.focus();
  else if (!box.contains(document.activeElement)) box.querySelector<HTMLElement>("[autofocus]")?.focus();
}

export function windowAt(target: Element): number | null {
  const element = target.closest(".window");
  // On the empty desktop `element` is null, which matches no drawn window, so the result is null.
  return [...drawn.values()].find(window => window.element === element)?.view.id ?? null;
}

export function windowElement(id: number | null): HTMLElement | null {
  return (id !== null && drawn.get(id)?.element) || null;
}

function newWindow(view: WindowView): DrawnWindow {
  const { id, title, kind, address, isPanel } = view;
  const frame = make("iframe", { title, tabIndex: -1, src: address });
  frame.setAttribute("sandbox", "allow-scripts allow-same-origin");
  const element = make("section", { className: isPanel ? "window panel" : "window" });
  element.dataset.window = kind;
  const window: DrawnWindow = { element, frame, view };
  drawn.set(id, window);

  if (!isPanel) {
    const close = make("button", { type: "button", className: "close", ariaLabel: `Close ${title}`, textContent: "✕" });
    close.onclick = () => post({ kind: "closing", window: id });
    const bar = make("header", {}, title, close);
    bar.ondblclick = () => post({ kind: "maximized", window: id });
    bar.onpointerdown = ({ target, button, clientX, clientY }) => {
      const { bounds, isMaximized } = window.view;
      // A press on the close button also reaches this handler, but its `target` isn't the bar. A
      // maximized window fills the desktop and can't be dragged.
      if (target !== bar || button !== 0 || isMaximized) return;
      // Passes the pointer's distance from the window's corner. If the window is at x = 200 and
      // the press at 250, that is 50, so a move to 300 puts the window at 250.
      void moveWindow({ window: id, x: clientX - bounds.x, y: clientY - bounds.y });
    };
    element.append(bar);
  }
  element.append(frame);
  for (const edge of EDGES) {
    const handle = make("i", { className: "edge" });
    handle.dataset.edge = edge;
    handle.style.cursor = `${edge}-resize`;
    handle.onpointerdown = start => {
      // Stays fixed for the whole drag, because the distance is also measured from the press. With
      // the newest bounds, each move would add the earlier distance again.
      const { bounds } = window.view;
      void followPointer(({ clientX, clientY }) => {
        place(id, resized(window.view, bounds, edge, clientX - start.clientX, clientY - start.clientY));
      });
    };
    element.append(handle);
  }
  return window;
}

export function moveWindow({ window, x, y }: PointInWindow): Promise<void> {
  return followPointer(({ clientX, clientY }) => {
    // Reads the newest bounds at each move, so the size is the current one. An unknown ID is
    // ignored.
    const bounds = drawn.get(window)?.view.bounds;
    if (bounds) place(window, { ...bounds, x: clientX - x, y: clientY - y });
  });
}

/** Reports the new position and size of a window. Rounds them, because the pointer can be between two pixels. */
function place(window: number, { x, y, width, height }: Rectangle): void {
  const bounds = { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) };
  post({ kind: "placed", window, bounds });
}

/** Calls `moved` for each move of the pointer until its button is released. */
function followPointer(moved: (event: PointerEvent) => void): Promise<void> {
  const { classList } = document.body;
  classList.add("dragging");
  return new Promise(done => {
    const follow = (event: PointerEvent): void => {
      // Checked for moves as well as releases, so that a drag whose release the page missed ends
      // at the next move without a button.
      if (event.buttons !== 0) {
        moved(event);
        return;
      }
      removeEventListener("pointermove", follow);
      removeEventListener("pointerup", follow);
      classList.remove("dragging");
      done();
    };
    addEventListener("pointermove", follow);
    addEventListener("pointerup", follow);
  });
}

function resized(view: WindowView, bounds: Rectangle, edge: string, right: number, down: number): Rectangle {
  // Pulling the west or north edge to the right or down makes the window smaller, hence the minus.
  // A corner such as "ne" contains two letters and changes both sizes.
  const wider = edge.includes("e") ? right : edge.includes("w") ? -right : 0;
  const higher = edge.includes("s") ? down : edge.includes("n") ? -down : 0;
  const width = Math.max(view.minimumWidth, bounds.width + wider);
  const height = Math.max(view.minimumHeight, bounds.height + higher);
  // The opposite edge stays in place, even at the minimum size. With x = 100, width 300 and
  // minimum 200, pulling "w" right by 150 gives width 200 and x = 100 + 300 - 200 = 200, so the
  // right edge remains at 400.
  return {
    x: edge.includes("w") ? bounds.x + bounds.width - width : bounds.x,
    y: edge.includes("n") ? bounds.y + bounds.height - height : bounds.y,
    width,
    height,
  };
}
