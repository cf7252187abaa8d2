import { useAppState } from "./bridge/bridge";
import { Panel } from "./panel/panel";

/** Draws what the state says, whatever window the page was loaded for. */
export function App() {
  const state = useAppState();
  switch (state?.window) {
    case "panel":
      return <Panel state={state} />;
    default:
      return null;
  }
}
