import { vi } from "vitest";
import { leftWork } from "../../app/panel/leftWork";
import type { PanelIntents } from "../../core/panel/panelView";
import type { SearchMode } from "../../core/panel/searchMode";
import { panelIntents } from "../../main/panel/panelIntents";
import type { MemoryService } from "../service/memoryService";
import { connectionWith } from "../service/plandrel";
import { shownToasts, type TestSurroundings, testWindows } from "./models";
import { signedInFiles, signedInModel } from "./signedIn";

/** Advances the clock far enough for pending requests, but not to the next poll. */
export const aMoment = () => vi.advanceTimersByTimeAsync(600);

/** Opens the app in a search mode, with a signed-in user. Needs fake timers. */
export async function deskAt(mode: SearchMode, service: MemoryService, surroundings: TestSurroundings = {}) {
  const { files = signedInFiles(connectionWith()) } = surroundings;
  const app = signedInModel(files, { transport: service.transport, ...surroundings });
  const toasts = shownToasts(app);
  app.shown();
  app.search.search("", mode);
  await vi.advanceTimersByTimeAsync(1_000);
  const intents = panelIntents(app, testWindows());
  const press = <Name extends keyof PanelIntents>(name: Name, ...args: Parameters<PanelIntents[Name]>) =>
    (intents[name] as (...args: readonly unknown[]) => void)(...args);
  return {
    ...{ app, service, files, toasts, press },
    /** Texts of the notices over the panes. */
    waiting: () => leftWork(app).map(({ text }) => text),
    /** Sends an intent, and waits until everything it started is finished. */
    async send<Name extends keyof PanelIntents>(name: Name, ...args: Parameters<PanelIntents[Name]>) {
      press(name, ...args);
      await aMoment();
    },
  };
}
