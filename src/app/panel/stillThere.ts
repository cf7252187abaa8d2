import type { AppModel } from "../appModel";

/**
 * For an answer that will show something new in the panel, or take the keyboard. It gives whether the person still waits
 * where they are now. Whoever has typed since, looked elsewhere or asked something else of the quote has gone on: their
 * next key is meant for what they see.
 */
export function stillThere({ search, quote, covers }: Pick<AppModel, "covers" | "quote" | "search">): () => boolean {
  const place = () => [
    ...[search.mode, search.panelVisible, search.focusRequest, search.typed, search.records.query],
    ...[quote.isPresented, quote.turns.moves],
  ];
  const before = place();
  const { selectedID } = search.records;
  const hasOtherSelection = () => selectedID !== null && selectedID !== search.records.selectedID; // The first comes by itself.
  return () => !covers.needPanel && !hasOtherSelection() && place().every((mark, at) => mark === before[at]);
}
