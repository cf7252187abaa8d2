import type { AppModel } from "../../app/appModel";
import { SearchMode } from "../../core/panel/searchMode";
import type { MenuItem } from "../desktop/desktop";
import type { AppWindows } from "./appWindows";

type Windows = Pick<AppWindows, "showSearch" | "openSettings">;

export function trayMenu(app: AppModel, windows: Windows, productName: string, quit: () => void): MenuItem[] {
  return [
    ...SearchMode.allCases.map(mode => ({
      title: `Search ${SearchMode.title(mode).toLowerCase()}…`,
      run: () => {
        app.search.switchMode(mode);
        windows.showSearch();
      },
    })),
    "separator",
    { title: "Settings…", run: () => windows.openSettings() },
    { title: "Sync this mode", run: () => app.search.records.sync() },
    "separator",
    { title: `Quit ${productName}`, run: quit },
  ];
}
