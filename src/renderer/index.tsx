import { startPage } from "./page";
import { Panel } from "./panel/panel";

startPage(state => state.window === "panel" && <Panel state={state} />);
