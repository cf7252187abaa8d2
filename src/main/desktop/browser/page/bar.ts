import { post } from "./connection";
import { make } from "./make";
import type { DesktopView } from "./protocol";

let drawn = "";

/** Contains the button for an action that the browser allows only after a click. */
const waiting = make("div", {});

/** Draws the bar at the bottom. Redraws it only if it has changed, because a redraw could swallow a click. */
export function drawBar({ appName, shortcuts, tray, files }: DesktopView): void {
  const state = JSON.stringify([appName, shortcuts, tray, files]);
  if (state === drawn) return;
  drawn = state;

  const openers = shortcuts.map(keys => {
    const names = keys.split("+").map(key => make("kbd", {}, key));
    const onclick = (): void => post({ kind: "shortcut", keys });
    return make("button", { type: "button", className: "shortcut", onclick }, appName, ...names);
  });
  const links = files.map(({ name, address }) => {
    const link = make("a", { href: address, download: name, title: "Or drag it to another program" }, `Save ${name}`);
    link.ondragstart = event =>
      event.dataTransfer?.setData("DownloadURL", `application/octet-stream:${name}:${link.href}`);
    return link;
  });
  const icon = tray && make("img", { src: tray.icon, srcset: `${tray.largeIcon} 2x`, alt: tray.tooltip });
  const trayButton = icon && make("button", { type: "button", className: "tray", title: icon.alt }, icon);
  if (trayButton) trayButton.onclick = () => post({ kind: "tray" });
  document
    .getElementById("bar")
    ?.replaceChildren(...openers, make("div", { id: "files" }, ...links), waiting, ...(trayButton ? [trayButton] : []));
}

/**
 * Runs an action that the browser may allow only right after a click. If the browser refuses, a button appears that
 * runs it.
 */
export async function doWhenAllowed(title: string, action: () => Promise<unknown>): Promise<void> {
  try {
    await action();
  } catch {
    const button = make("button", { type: "button", textContent: title });
    button.onclick = () => void action().then(() => button.remove());
    waiting.replaceChildren(button);
  }
}
