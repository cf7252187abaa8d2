import type { AppModel } from "../../app/appModel";
import { SearchMode } from "../../core/panel/searchMode";
import type { MenuItem } from "../desktop/desktop";
import type { PanelWindow } from "../panel/panelWindow";

export function trayMenu(app: AppModel, panel: PanelWindow, productName: string, quit: () => void): MenuItem[] {
  return [
    ...SearchMode.allCases.map(mode => ({
      title: `Search ${SearchMode.title(mode).toLowerCase()}…`,
      run: () => {
        app.search.switchMode(mode);
        panel.show();
      },
    })),
    "separator",
    { title: `Quit ${productName}`, run: quit },
  ];
}
