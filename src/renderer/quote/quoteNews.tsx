import type { QuoteNews as News } from "../../core/quote/quoteView";
import { ToldChange } from "../controls/toldChange";

/** Announces changes of the quote to screen readers, even with the composer closed. */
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
