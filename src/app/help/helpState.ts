import { HelpLibrary } from "../../core/help/helpLibrary";
import type { HelpTopic } from "../../core/help/helpTopic";
import type { HelpArticle, HelpWindowState } from "../../core/help/helpView";
import { trim } from "../../core/values/text";
import type { HelpModel } from "./helpModel";

export function helpState({ query, results, selected, focusRequest, typesOn }: HelpModel): HelpWindowState {
  const isSearching = trim(query) !== "";
  return {
    window: "help",
    query,
    results: results.map(({ id, title, summary, symbol }, index) => ({
      id,
      title,
      summary,
      symbol,
      selected: id === selected?.id,
      heading: isSearching ? null : HelpLibrary.groupHeading(results, index),
    })),
    selected: selected && article(selected),
    focusRequest,
    typesOn,
  };
}

function article({ keywords: _, ...shown }: HelpTopic): HelpArticle {
  return shown;
}
