/*
 * Builds app models for tests that by default stay off the disk, the network and the clipboard,
 * along with recorders for what such a model does. Options given to `testModel` replace its
 * defaults, and the demo model is the same model switched over to demo data. The recorders share
 * one pattern: they append short texts to an array that the test holds, so the test acts first and
 * reads the array afterwards.
 */
import { AppModel, type AppModelOptions } from "../../app/appModel";
import { FileStorage } from "../../app/storage/persistence";
import { QuotingSetup } from "../../core/assistants/quotingSetup";
import { StorefrontPhotos } from "../../core/catalog/storefrontPhotos";
import type { PanelActions } from "../../main/shell/appWindows";
import { MemoryLoginItem } from "../computer/loginItem";
import { memoryFiles } from "../computer/memoryFiles";
import { updateSystem } from "../records/updates";

const INSTALLED = "C:\\Users\\maximiliana.featherstonehaugh\\AppData\\Local\\Programs\\Quorvel Tessan";

export interface TestSurroundings extends Partial<Omit<AppModelOptions, "storage" | "platform">> {
  readonly platform?: Partial<AppModelOptions["platform"]>;
  readonly files?: ReturnType<typeof memoryFiles>;
  /** Collects the texts that the app copies. */
  readonly copied?: string[];
  readonly copy?: (text: string) => Promise<void>;
}

/** Root model of the app, with its files in memory. Nobody is signed in, and requests get no response. */
export function testModel(surroundings: TestSurroundings = {}): AppModel {
  // `platform` is taken out so that it can be merged function by function, while `others` is
  // spread last and replaces whole defaults. A `platform.copy` wins over `copy`, and with either
  // of them `copied` stays empty unless that function fills it.
  const { files = memoryFiles(), copied = [], copy, platform, ...others } = surroundings;
  return new AppModel({
    storage: new FileStorage("", files),
    secrets: { isAvailable: false, encrypt: () => new Uint8Array(), decrypt: () => "" },
    loginItem: new MemoryLoginItem(),
    platform: {
      copy: copy ?? (async text => void copied.push(text)),
      readText: async () => "",
      copyImage: async () => {},
      openURL: async () => {},
      ...platform,
    },
    isPreview: false,
    // This promise never settles, so code that awaits a response stays pending. A test that needs
    // answers passes its own `transport`.
    transport: () => new Promise(() => {}),
    streamTransport: null,
    quotingSetup: QuotingSetup.configuration(
      `${INSTALLED}\\Quorvel Tessan.exe`,
      `${INSTALLED}\\resources\\app.asar\\dist\\quotingServer.cjs`,
    ),
    service: "https://service.example",
    device: "FRONT-DESK",
    storefront: new StorefrontPhotos("https://shop.example"),
    // Unlike a request, a photo fails at once, so code waiting for one reaches its error path.
    photoDownload: () => Promise.reject(new Error("Photos are unavailable.")),
    updates: updateSystem(),
    ...others,
  });
}

export function demoModel(): AppModel {
  const app = testModel();
  app.connection.useDemo();
  return app;
}

/** Collects each toast that the app shows from now on. */
export function shownToasts(app: AppModel): readonly string[] {
  const toasts: string[] = [];
  app.subscribe(() => {
    const { text } = app.toast;
    if (text !== null && text !== toasts.at(-1)) toasts.push(text);
  });
  // The array is live and grows after the return. Only a text equal to the last one collected is
  // skipped: A, A, B, A gives A, B, A.
  return toasts;
}

/** Windows for the panel's intents and keys. They only add each request to `asked`. */
export function testWindows(asked: string[] = []): PanelActions {
  return {
    isDark: false,
    isPanelModal: false,
    hideSearch: () => asked.push("hides the panel"),
    showPanelMenu: () => asked.push("shows a menu"),
    openSettings: () => asked.push("opens Settings"),
    openAppearance: () => asked.push("opens Appearance"),
    openChatGPT: () => asked.push("opens ChatGPT's window"),
    chatGPT: { stop: () => asked.push("stops ChatGPT") },
    openHelp: topicID => asked.push(topicID ? `opens Help at ${topicID}` : "opens Help"),
    startTour: () => asked.push("starts the tour"),
  };
}
