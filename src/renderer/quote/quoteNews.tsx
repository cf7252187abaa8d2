import type { QuoteNews as News } from "../../core/quote/quoteView";
import { ToldChange } from "../controls/toldChange";

/** Whoever listens hears what has become of the quote wherever they are, also with the composer closed. */
export function QuoteNews({ news: { text, count, total } }: { readonly news: News }) {
  return (
    <>
      <p key={count} hidden data-news>
        {text}
      </p>
      <ToldChange text={total} news="total" />
    </>
  );
}
