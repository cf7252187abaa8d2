/*
 * Translates each deed from the test into calls on the fake tray, menu, app, windows and pages.
 * Keys and sizes go to the focused window, while page events find their page by its number. A deed
 * whose window or page isn't found does nothing.
 */
import type { Deed } from "../wire";
import { app } from "./app";
import { type BrowserWindowDouble, openWindows } from "./browserWindow";
import { globalShortcut } from "./globalShortcut";
import { MenuDouble, TrayDouble } from "./menus";
import type { WebContentsDouble } from "./webContents";
import { windowOrder } from "./windowOrder";

/** Carries out an action of the simulated user, or an event of Windows or a page. */
export function person(deed: Exclude<Deed, { kind: "answered" }>): void {
  switch (deed.kind) {
    case "key":
      press(deed);
      break;
    case "left":
      windowOrder.activate("another program");
      break;
    case "clickedTray":
      for (const tray of TrayDouble.all) tray.click();
      break;
    case "chose":
      // The menu looks for the item in a later turn of the event loop, so a missing item throws
      // after this function has returned.
      MenuDouble.choose(deed.item);
      break;
    case "sized":
      windowInFront()?.setBounds({ width: deed.width, height: deed.height });
      break;
    case "startedAgain":
      setImmediate(() => app.startedAgain()); // Runs after a menu item that was chosen before.
      break;
    case "signedOut":
      app.sessionEnds();
      break;
    case "loaded":
      pageOf(deed.page)?.loaded();
      break;
    case "crashed":
      pageOf(deed.page)?.crashed();
  }
}

function press({ stroke, isDown }: Extract<Deed, { kind: "key" }>): void {
  // A registered shortcut takes the press before any window, and its character is then not sent
  // either.
  if (isDown && globalShortcut.press(stroke)) return;
  const page = windowInFront()?.webContents;
  if (!isDown) {
    page?.press({ ...stroke, step: "keyUp" });
    return;
  }
  page?.press({ ...stroke, step: "rawKeyDown" });
  // The character follows its press, because `KeyRoad` decides by the press whether to hold the
  // character back. Keys without text send no character.
  if (stroke.text !== null) page?.press({ ...stroke, step: "char" });
}

function windowInFront(): BrowserWindowDouble | undefined {
  return [...openWindows.all].find(window => window.isFocused());
}

function pageOf(number: number): WebContentsDouble | undefined {
  return [...openWindows.all].map(window => window.webContents).find(page => page.number === number);
}
