import { AppearanceWindow } from "./appearance/appearanceWindow";
import { useTheme } from "./appearance/useTheme";
import { useAppState } from "./bridge/bridge";
import { ChatGPTWindow } from "./chatGPT/chatGPTWindow";
import { Help } from "./help/help";
import { Panel } from "./panel/panel";
import { Settings } from "./settings/settings";

/** Draws what the state says, whatever window the page was loaded for. */
export function App({ windowKind }: { readonly windowKind: string }) {
  const state = useAppState();
  useTheme(state?.theme, state?.themeID, windowKind);
  switch (state?.window) {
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
    default:
      return null;
  }
}
