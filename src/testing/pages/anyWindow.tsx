import type { ComponentType } from "react";
import type { WindowState } from "../../renderer/bridge/bridge";
import { loadParts } from "../../renderer/controls/loadedLater";
import { startPage } from "../../renderer/page";
import { Panel } from "../../renderer/panel/panel";
import { VIEWS } from "../../renderer/views";

/** Shows any window of the app. Loads all views at the start, so that a test can draw each at once. */
async function start(): Promise<void> {
  const bringing = Object.entries(VIEWS).map(async ([kind, bring]) => [kind, await bring()] as const);
  const views = new Map<string, unknown>(await Promise.all(bringing)).set("panel", Panel);
  await loadParts();
  startPage(state => {
    const View = views.get(state.window) as ComponentType<{ readonly state: WindowState }> | undefined;
    return View && <View state={state} />;
  });
}

void start();
