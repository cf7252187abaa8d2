import type { ComponentType } from "react";
import type { WindowState } from "./bridge/bridge";
import { startPage, WINDOW_KIND } from "./page";
import { VIEWS } from "./views";

const bring = new Map<string, () => Promise<unknown>>(Object.entries(VIEWS)).get(WINDOW_KIND);
void bring?.().then(loaded => {
  const View = loaded as ComponentType<{ readonly state: WindowState }>;
  startPage(state => <View state={state} />);
});
