/*
 * Picks the page to draw from the window named in the app state, and draws nothing until that
 * state arrives. The panel is imported directly, while the other windows load their code on
 * demand, so the panel doesn't wait for them.
 */
import { useTheme } from "./appearance/useTheme";
import { useAppState, type WindowState } from "./bridge/bridge";
import { onDemand } from "./controls/later";
import { Panel } from "./panel/panel";

const AppearanceWindow = onDemand(async () => (await import("./appearance/appearanceWindow")).AppearanceWindow);
const ChatGPTWindow = onDemand(async () => (await import("./chatGPT/chatGPTWindow")).ChatGPTWindow);
const Help = onDemand(async () => (await import("./help/help")).Help);
const Settings = onDemand(async () => (await import("./settings/settings")).Settings);

/** Draws what the state says, whatever window the page was loaded for. */
export function App({ windowKind }: { readonly windowKind: string }) {
  const state = useAppState();
  // Comes before the check for a missing state, because hooks have to run on each render.
  useTheme(state?.theme, state?.themeID, windowKind);
  return state && windowOf(state);
}

function windowOf(state: WindowState) {
  switch (state.window) {
    case "panel":
      return <Panel state={state} />;
    case "settings":
      return <Settings state={state} />;
    case "help":
      return <Help state={state} />;
    case "appearance":
      return <AppearanceWindow state={state} />;
    case "chatgpt":
      return <ChatGPTWindow state={state} />;
  }
}
