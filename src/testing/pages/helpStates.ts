import { HelpModel } from "../../app/help/helpModel";
import { helpState } from "../../app/help/helpState";
import type { HelpTopicID } from "../../core/help/helpTopic";
import type { HelpWindowState } from "../../core/help/helpView";

export function helpShowing(query = "", topicID: HelpTopicID = "getting-started"): HelpWindowState {
  const help = new HelpModel(() => {});
  help.select(topicID);
  help.query = query;
  return helpState(help);
}
