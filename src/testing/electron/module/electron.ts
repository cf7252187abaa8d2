/** Replaces the module "electron" for the app. */
export { app } from "./app";
export { BrowserWindowDouble as BrowserWindow } from "./browserWindow";
export { dialog } from "./dialog";
export { globalShortcut } from "./globalShortcut";
export { MenuDouble as Menu, TrayDouble as Tray } from "./menus";
export { net } from "./net";
export { nativeImage } from "./pictures";
export { protocol, session } from "./protocol";
export { screen } from "./screen";
export { ClipboardItem, clipboard, nativeTheme, powerMonitor, safeStorage, shell } from "./system";
