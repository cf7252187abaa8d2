/*
 * Runs the simulated desktop in a browser tab. Each view that arrives over the socket replaces the
 * last one and redraws the windows and the bar, while a task is carried out and answered under its
 * own ID. In the other direction, the screen's size and colours, shortcuts and presses are posted
 * to the server. The handlers share `view`, which is null until the first view arrives.
 */
import { keyPress } from "../../../../core/bridge/keys";
import { drawBar } from "./bar";
import { decode } from "./codec";
import { post, socket } from "./connection";
import { make } from "./make";
import { type DesktopUpdate, type DesktopView, TAKEN_OVER } from "./protocol";
import { isShortcut } from "./shortcut";
import { doTask } from "./tasks";
import { drawWindows, giveKeyboard, windowAt } from "./windows";

let view: DesktopView | null = null;

socket.onmessage = async ({ data }) => {
  const update = decode(data) as DesktopUpdate;
  if (update.kind === "view") {
    // Has to be compared before `view` is replaced. Without an earlier view the right side is
    // undefined, so the first view also gives the keyboard to its focused window.
    const isHandedOver = update.view.handOver !== view?.handOver;
    view = update.view;
    document.title = view.appName;
    drawWindows(view);
    drawBar(view);
    if (isHandedOver) giveKeyboard(view);
    return;
  }
  const { id, name, args } = update;
  try {
    // The `await` inside the `try` turns a rejected task into a "failed" reply, without which
    // `Screen.run` would stay pending. Other messages are still handled meanwhile, so views can
    // arrive while a menu is open.
    post({ kind: "done", id, value: await doTask(name, args) });
  } catch (error) {
    post({ kind: "failed", id, reason: error instanceof Error ? error.message : String(error) });
  }
  // After a menu or dialog has closed, the focused window gets the keyboard back, unless the user clicked into a page.
  if (view && !(document.activeElement instanceof HTMLIFrameElement)) giveKeyboard(view);
};

socket.onopen = () => {
  const dark = matchMedia("(prefers-color-scheme: dark)");
  const contrast = matchMedia("(prefers-contrast: more)");
  const report = (): void => {
    const { clientWidth: width, clientHeight: height } = document.getElementById("windows") ?? document.body;
    post({ kind: "screen", width, height, colours: { isDark: dark.matches, wantsMoreContrast: contrast.matches } });
  };
  report();
  addEventListener("resize", report);
  dark.addEventListener("change", report);
  contrast.addEventListener("change", report);
};

socket.onclose = ({ code }) => {
  const name = view?.appName ?? "The app";
  const here = make("button", { textContent: "Show it here", onclick: () => location.reload() });
  const message =
    code === TAKEN_OVER
      ? [make("h1", {}, `${name} is shown in another tab`), here]
      : [make("h1", {}, `${name} has ended`), make("p", {}, "You can close this tab.")];
  document.body.replaceChildren(make("section", { className: "ended" }, ...message));
};

addEventListener("keydown", event => {
  const keys = view?.shortcuts.find(shortcut => isShortcut(shortcut, keyPress(event)));
  if (!keys) return;
  event.preventDefault();
  // A held key keeps its default action suppressed, but is reported once.
  if (!event.repeat) post({ kind: "shortcut", keys });
});

addEventListener("pointerdown", ({ target }) => {
  if (target instanceof Element && !target.closest("[role=menu], .shade, .shortcut")) {
    post({ kind: "pressed", window: windowAt(target) });
  }
});

// A click on a window's frame or on a shortcut's button must not take the keyboard from a page.
addEventListener("mousedown", event => {
  const { target } = event;
  if (target instanceof Element && target.closest(".window, .shortcut") && !target.closest(".box")) {
    event.preventDefault();
  }
});
