/*
 * Lets the page refresh the designs and open a linked one by its ID, both through the designs
 * model.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { DesignsIntents } from "../../core/designs/designsView";
import { withText } from "../bridge/arguments";

export function designsIntents({ designs }: AppModel): IntentTable<DesignsIntents> {
  return {
    refreshDesigns: () => designs.refresh(),
    openLinkedDesign: withText(id => designs.open(id)),
  };
}
