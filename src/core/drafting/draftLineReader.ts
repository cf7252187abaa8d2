/** One line of a draft, as it is read while the answer streams in. Nothing about it has been checked. */
export interface StreamedDraftLine {
  readonly action: "add" | "set";
  readonly sku: string;
  readonly quantity: number;
  readonly area: string;
  readonly reason: string;
  readonly source: "said" | "assumed";
}
