import { vi } from "vitest";
import { leftWork } from "../../app/panel/leftWork";
import type { PanelIntents } from "../../core/panel/panelView";
import type { SearchMode } from "../../core/panel/searchMode";
import { panelIntents } from "../../main/panel/panelIntents";
import type { MemoryService } from "../service/memoryService";
import { connectionWith } from "../service/plandrel";
import { shownToasts, type TestSurroundings, testWindows } from "./models";
import { signedInFiles, signedInModel } from "./signedIn";

/** Long enough for whatever was begun, and too short for a poll. */
export const aMoment = () => vi.advanceTimersByTimeAsync(600);

/** Somebody who is signed in opens the app in this mode. Needs fake timers. */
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
    /** What waits over the panes. */
    waiting: () => leftWork(app).map(({ text }) => text),
    /** Has an intent, and all that it begins, come to its end. */
    async send<Name extends keyof PanelIntents>(name: Name, ...args: Parameters<PanelIntents[Name]>) {
      press(name, ...args);
      await aMoment();
    },
  };
}
