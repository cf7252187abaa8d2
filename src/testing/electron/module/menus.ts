import { accessSync } from "node:fs";
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import type { Menu, Tray } from "electron";
import type { Named } from "../fit";
import { Emitter, type EventsOf } from "./emitter";
import { checkOptions, Known } from "./known";
import { readiness } from "./readiness";
import { windowOrder } from "./windowOrder";

type Items = Parameters<typeof Menu.buildFromTemplate>[0];

setFlagsFromString("--expose-gc");
const collectGarbage: () => void = runInNewContext("gc");

let open: { deref(): MenuDouble | undefined } | null = null;

export class MenuDouble extends Known implements Named<Menu, "popup"> {
  private constructor(private readonly items: Items) {
    super();
  }

  static setApplicationMenu(...[menu]: Parameters<typeof Menu.setApplicationMenu>): void {
    readiness.needed("Menu");
    if (menu) throw new Error("The double of Electron has no menu bars.");
  }

  static buildFromTemplate(items: Items): MenuDouble {
    for (const item of items) checkOptions(item, ["type", "label", "enabled", "click"]);
    return new MenuDouble(items);
  }

  popup(_options: { window: object }): void {
    open = { deref: () => this }; // Electron protects this menu from garbage collection.
  }

  /** Clicks an item of the open menu, which closes the menu. */
  static choose(label: string): void {
    // Waits, because objects used in this turn of the event loop aren't collected yet.
    setImmediate(() => {
      collectGarbage();
      const item = open?.deref()?.items.find(item => item.label === label && item.enabled !== false);
      if (!item) throw new Error(`No menu offers ${label}.`);
      open = null;
      // The app's menu items ignore the arguments.
      Reflect.apply(item.click ?? (() => {}), item, []);
    });
  }
}

type TrayEvents = EventsOf<Tray, { click: []; "right-click": [] }>;

export class TrayDouble
  extends Emitter<TrayEvents>
  implements Pick<Tray, "setToolTip">, Named<Tray, "popUpContextMenu">
{
  static readonly all: TrayDouble[] = [];

  constructor(picture: string) {
    super(["click", "right-click"]);
    readiness.needed("Tray");
    accessSync(picture);
    TrayDouble.all.push(this);
  }

  setToolTip(_text: string): void {}

  /** Holds the menu weakly, like Electron. The app has to keep a reference, or the menu is lost to garbage collection. */
  popUpContextMenu(menu: MenuDouble): void {
    windowOrder.activate("the taskbar");
    open = new WeakRef(menu);
  }

  click(): void {
    windowOrder.activate("the taskbar");
    this.emit("click");
  }
}
