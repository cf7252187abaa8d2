import { lazy, Suspense } from "react";
import { useTheme } from "./appearance/useTheme";
import { useAppState, type WindowState } from "./bridge/bridge";
import { Panel } from "./panel/panel";

const AppearanceWindow = lazy(async () => ({
  default: (await import("./appearance/appearanceWindow")).AppearanceWindow,
}));
const ChatGPTWindow = lazy(async () => ({ default: (await import("./chatGPT/chatGPTWindow")).ChatGPTWindow }));
const Help = lazy(async () => ({ default: (await import("./help/help")).Help }));
const Settings = lazy(async () => ({ default: (await import("./settings/settings")).Settings }));

/** Draws what the state says, whatever window the page was loaded for. */
export function App({ windowKind }: { readonly windowKind: string }) {
  const state = useAppState();
  useTheme(state?.theme, state?.themeID, windowKind);
  return <Suspense>{state && windowOf(state)}</Suspense>;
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
