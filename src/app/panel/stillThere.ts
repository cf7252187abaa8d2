import type { AppModel } from "../appModel";

/**
 * For an answer that will show something new in the panel. It gives whether the person is still where they asked for it,
 * with nothing open that would go or lie over it.
 */
export function stillThere({ search, quote, refunds, covers }: AppModel): () => boolean {
  const { mode } = search;
  const { isPresented } = quote;
  return () =>
    mode === search.mode &&
    isPresented === quote.isPresented &&
    refunds.editing.screen === null &&
    !covers.blocksPanelShortcuts;
}
