import type { AppModel } from "../appModel";

/** For an answer that will show something new in the panel. It gives whether the person still waits where they are now. */
export function stillThere({ search, quote, covers }: Pick<AppModel, "covers" | "quote" | "search">): () => boolean {
  const { mode } = search;
  const { isPresented } = quote;
  return () => mode === search.mode && isPresented === quote.isPresented && !covers.needPanel;
}
