import type { ReactNode } from "react";
import { createRoot } from "react-dom/client";
import { WINDOW_TITLES } from "../core/bridge/windows";
import { startSpotlight } from "./appearance/spotlight";
import { useTheme } from "./appearance/useTheme";
import { useAppState, type WindowState } from "./bridge/bridge";
import { watchFocus } from "./controls/focus";
import { readNews } from "./controls/news";
import { keepUndoSteps } from "./controls/undoSteps";
import { ViewGuard } from "./viewGuard";

type View = (state: WindowState) => ReactNode;

/** Kind of window that this page belongs to, such as "help". Taken from the page's URL. */
export const WINDOW_KIND = new URLSearchParams(location.search).get("window") ?? "panel";

/** Starts the page of a window. `view` draws each state that the page receives. */
export function startPage(view: View): void {
  watchFocus();
  keepUndoSteps();
  readNews();
  startSpotlight(document.documentElement);

  document.title = new Map(Object.entries(WINDOW_TITLES)).get(WINDOW_KIND) ?? WINDOW_TITLES.panel;

  const root = document.getElementById("app");
  if (root) createRoot(root).render(<Page view={view} />);
}

function Page({ view }: { readonly view: View }) {
  const state = useAppState();
  useTheme(state?.theme, state?.themeID, WINDOW_KIND);
  return state && <ViewGuard state={state}>{view(state)}</ViewGuard>;
}
