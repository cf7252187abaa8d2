import { makeDraft, type QuoteDraft } from "../../core/quote/quoteDraft";
import { defaultCompany, type PictureCompany, type SalesRep } from "../../core/quotePicture/picture";
import { type PictureData, pictureData } from "../../core/quotePicture/pictureData";
import { emptySheet, type QuoteSheet } from "../../core/quotePicture/quoteSheet";

export const REP: SalesRep = { name: "Ana Ruiz", phone: "(614) 555-0188", email: "ana.ruiz@quorvel.example" };

interface Pictured {
  readonly draft?: Partial<QuoteDraft>;
  readonly sheet?: Partial<QuoteSheet>;
  readonly company?: PictureCompany;
  readonly rep?: SalesRep | null;
}

/** Picture of a quote in US dollars, dated March 7, 2026. */
export function quotePicture({ draft, sheet, company = defaultCompany, rep }: Pictured): PictureData {
  return pictureData(makeDraft(draft), emptySheet(sheet), company, "USD", new Date(2026, 2, 7).getTime(), rep);
}
