import { expect, onTestFinished } from "vitest";
import type { AppModel } from "../../app/appModel";
import type { PanelState } from "../../core/panel/panelView";
import { StatePush } from "../../main/bridge/statePush";
import type { Desktop } from "../../main/desktop/desktop";
import { PictureFiles } from "../../main/quotePicture/pictureFiles";
import { Appearance } from "../../main/shell/appearance";
import { AppWindows } from "../../main/shell/appWindows";
import { fetchTransport } from "../computer/nodeNetwork";
import { seen } from "../computer/seen";
import { StageWindow } from "../computer/stage";
import type { TestSurroundings } from "../people/models";
import { signedInFiles, signedInModel } from "../people/signedIn";
import { type Service, startService } from "../service/service";
import type { ZohoRecords } from "../service/zoho/zoho";
import type { pagesForTests } from "./pagesForTests";

/** Panel's page in a browser, with the app's models in this process and a local copy of the service. */
export class LivePanel {
  clipboard = "";

  private constructor(
    readonly app: AppModel,
    readonly service: Service,
    readonly windows: AppWindows,
    private readonly panel: StageWindow<"panel">,
    readonly page: Awaited<ReturnType<ReturnType<typeof pagesForTests>["open"]>>["page"],
  ) {}

  static async open(pages: ReturnType<typeof pagesForTests>, zoho: ZohoRecords, surroundings: TestSurroundings = {}) {
    const service = await startService();
    service.zoho = zoho;
    const app = signedInModel(signedInFiles(await service.connection()), {
      ...{ service: service.address, transport: fetchTransport, requestInterval: 0 },
      platform: { openURL: async address => void service.browse(address), readText: async () => live().clipboard },
      ...surroundings,
    });
    service.openLink = link => app.deliverSignInCallback(link);
    let panel: StageWindow<"panel"> | undefined;
    let show = (_: unknown) => {};
    class LiveWindow extends StageWindow<"panel"> {
      override isSlow = true; // The page itself reports when it has drawn.
      override push(state: unknown): void {
        super.push(state);
        show(state);
      }
    }
    const live = () => at;
    const desktop = {
      ...{ appFolder: "", isPackaged: true, args: [], isDark: false, wantsMoreContrast: false, themeSource: "system" },
      createWindow: (_, events) => {
        panel = new LiveWindow({ focus: () => {}, hasFocus: () => true }, events);
        return panel;
      },
      folder: () => null,
      clipboard: { readText: async () => live().clipboard, writeText: async () => {}, writePicture: async () => {} },
      workAreaAtPointer: () => ({ x: 0, y: 0, width: 1920, height: 1040 }),
      registerShortcut: () => true,
      unregisterShortcut: () => {},
    } satisfies Partial<Desktop> as unknown as Desktop;
    const appearance = new Appearance(desktop, app, () => {});
    const push = new StatePush(() => appearance.worn);
    app.subscribe(() => push.schedule());
    const identity = { bundleID: "", version: "1.2.0", build: "1", revision: null, preview: null, updates: null };
    const windows = new AppWindows({
      ...{ desktop, app, push, storage: app.options.storage, identity: { ...identity, productName: "Tessan" } },
      ...{ pictureFiles: new PictureFiles("", "", desktop.pictures), background: () => "", onFirstLoad: () => {} },
    });
    if (!panel) throw new Error("The panel has no window.");
    const { events } = panel;
    const { page } = await pages.open("panel", undefined, {
      hear: message => events.message(message),
      answer: (name, ...args) => events.request(name, args),
    });
    show = state => void page.evaluate(next => test.push(next), state).catch(() => {}); // The page may be closed already.
    const at = new LivePanel(app, service, windows, panel, page);
    onTestFinished(async () => {
      app.connection.useDemo();
      await service.stop();
    });
    windows.showSearch();
    push.sendAll();
    return at;
  }

  readonly showSearch = async (): Promise<void> => {
    this.windows.showSearch();
    await expect.poll(() => this.panel.isVisible).toBe(true);
  };

  get state(): PanelState {
    return this.panel.pushed as PanelState;
  }

  async restartPage(): Promise<void> {
    await this.page.reload();
    this.panel.events.loaded();
  }

  /** Ends the sign-in at the service, and signs in again. */
  async signInAgain(): Promise<void> {
    this.service.revokeAll();
    this.app.payments.refreshAccount();
    await seen(this.page, "Sign in to go on.").waitFor();
    await this.app.payments.signIn();
  }
}

/** Functions that `pages.open` adds to the page for tests. */
declare const test: { push(state: unknown): void };
