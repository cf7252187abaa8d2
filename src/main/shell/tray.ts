import type { AppModel } from "../../app/appModel";
import { updateTitle } from "../../app/updates/updatesState";
import { SearchMode } from "../../core/panel/searchMode";
import type { MenuItem } from "../desktop/desktop";
import type { AppWindows } from "./appWindows";

type Windows = Pick<
  AppWindows,
  | "showSearch"
  | "useSearch"
  | "showPalette"
  | "openSettings"
  | "openAppearance"
  | "openChatGPT"
  | "openHelp"
  | "startTour"
>;

export function trayMenu(app: AppModel, windows: Windows, productName: string, quit: () => unknown): MenuItem[] {
  const { updates } = app;
  return [
    ...SearchMode.allCases.map(mode => ({
      title: `Search ${SearchMode.title(mode).toLowerCase()}…`,
      run: () => {
        const search = () => app.search.switchMode(mode);
        if (!app.covers.goWithComposer) return windows.useSearch(search);
        search();
        windows.showSearch();
      },
    })),
    { title: "Command palette…", run: () => windows.showPalette() },
    {
      title: "Square sales…",
      run: () => {
        if (app.squareSales.isOpen) windows.showSearch();
        else windows.useSearch(() => app.squareSales.open("sales"));
      },
    },
    "separator",
    { title: "Settings…", run: () => windows.openSettings() },
    { title: "Appearance…", run: () => windows.openAppearance() },
    { title: "Talk to Tessan from your phone…", run: () => windows.openChatGPT() },
    ...(updates.system.configuration
      ? [{ title: updateTitle(updates), isEnabled: updates.canCheck, run: () => updates.checkForUpdates() }]
      : []),
    { title: "Sync this mode", run: () => app.search.records.sync() },
    "separator",
    { title: "Quorvel Tessan Help", run: () => windows.openHelp() },
    { title: "Take the tour", run: () => windows.useSearch(() => windows.startTour()) },
    "separator",
    { title: `Quit ${productName}`, run: quit },
  ];
}
