import type { AppModel } from "../appModel";

/**
 * Returns a function that returns true until the user does something else. After that, a late response must not open
 * anything.
 */
export function stillThere({ search, quote, covers }: Pick<AppModel, "covers" | "quote" | "search">): () => boolean {
  const place = () => [
    ...[search.mode, search.panelVisible, search.focusRequest, search.typed, search.records.query],
    ...[quote.isPresented, quote.turns.moves],
  ];
  const before = place();
  const { selectedID } = search.records;
  const hasOtherSelection = () => selectedID !== null && selectedID !== search.records.selectedID; // The first record is selected automatically, not by the user.
  return () => !covers.needPanel && !hasOtherSelection() && place().every((mark, at) => mark === before[at]);
}
