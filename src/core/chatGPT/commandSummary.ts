/*
 * Turns a command into one short sentence for the user: quote changes get fixed wording, while
 * showSummary picks a single change to name from a show command.
 */
import { SearchMode } from "../panel/searchMode";
import { prefixFittingUTF16 } from "../values/text";
import type { ChatGPTCommand, ShowCommand } from "./chatGPTCommand";

/** Tells the user what ChatGPT did, such as "Added to the quote". Null if ChatGPT only read the panel. */
export function commandSummary(command: ChatGPTCommand): string | null {
  switch (command.kind) {
    case "state":
      return null;
    case "show":
      return showSummary(command);
    case "add":
      return "Added to the quote";
    case "quantity":
      return "Changed a quantity";
    case "remove":
      return "Removed a quote line";
    case "customer":
      return "Chose the quote's customer";
  }
}

function showSummary({ search, open, step, quote, mode }: ShowCommand): string | null {
  // The first match wins, so a command that searches and also opens result 2 is reported as a
  // search. The empty text is tested first, or it would read as a search for "".
  if (search === "") return "Cleared the search";
  if (search !== null) return `Searched for "${prefixFittingUTF16(search, 40)}"`;
  if (open) return `Opened result ${open.number}`;
  if (step) return step === "next" ? "Next result" : "Previous result";
  if (quote !== null) return quote ? "Showed the quote" : "Hid the quote";
  return mode && `Showed ${SearchMode.title(mode).toLowerCase()}`;
}
