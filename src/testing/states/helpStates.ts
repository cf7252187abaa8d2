import { HelpModel } from "../../app/help/helpModel";
import { helpState } from "../../app/help/helpState";
import type { HelpTopicID } from "../../core/help/helpTopic";
import type { HelpWindowState } from "../../core/help/helpView";

export function helpShowing(query = "", topicID?: HelpTopicID): HelpWindowState {
  const help = new HelpModel(() => {});
  help.query = query;
  if (topicID) help.select(topicID);
  return helpState(help);
}
