import { createRoot } from "react-dom/client";
import { WINDOW_TITLES } from "../core/bridge/windows";
import { App } from "./app";
import { startSpotlight } from "./appearance/spotlight";
import { watchFocus } from "./controls/focus";
import { keepUndoSteps } from "./controls/undoSteps";

watchFocus();
keepUndoSteps();
startSpotlight(document.documentElement);

const kind = new URLSearchParams(location.search).get("window") ?? "panel";
document.title = new Map(Object.entries(WINDOW_TITLES)).get(kind) ?? WINDOW_TITLES.panel;

const root = document.getElementById("app");
if (root) createRoot(root).render(<App windowKind={kind} />);
