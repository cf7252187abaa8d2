import { accessSync } from "node:fs";
import type { Menu, Tray } from "electron";
import type { Named } from "../fit";
import { Emitter, type EventsOf } from "./emitter";
import { checkOptions, Known } from "./known";
import { readiness } from "./readiness";
import { windowOrder } from "./windowOrder";

type Items = Parameters<typeof Menu.buildFromTemplate>[0];

/** The menu that the person sees. */
let open: MenuDouble | null = null;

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
    open = this;
  }

  /** Closes the menu that is open, by a click on one of its items. */
  static choose(label: string): void {
    const item = open?.items.find(item => item.label === label && item.enabled !== false);
    if (!item) throw new Error(`No menu offers ${label}.`);
    open = null;
    // The app's items look at none of the arguments.
    Reflect.apply(item.click ?? (() => {}), item, []);
  }
}

type TrayEvents = EventsOf<Tray, { click: [] }>;

export class TrayDouble
  extends Emitter<TrayEvents>
  implements Pick<Tray, "setToolTip">, Named<Tray, "popUpContextMenu" | "setContextMenu">
{
  static readonly all: TrayDouble[] = [];
  private menu: MenuDouble | null = null;

  constructor(picture: string) {
    super(["click"]);
    readiness.needed("Tray");
    accessSync(picture);
    TrayDouble.all.push(this);
  }

  setToolTip(_text: string): void {}

  setContextMenu(menu: MenuDouble | null): void {
    this.menu = menu;
  }

  popUpContextMenu(): void {
    windowOrder.activate("the taskbar");
    open = this.menu;
  }

  click(): void {
    windowOrder.activate("the taskbar");
    this.emit("click");
  }
}
