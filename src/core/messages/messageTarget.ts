import { DocumentKind } from "../documents/documentKind";

/** Document or payment link that a message is about. For a payment link, `number` is the number of its quote. */
export type MessageTarget =
  | { readonly kind: "document"; readonly documentKind: DocumentKind; readonly id: string; readonly number: string }
  | { readonly kind: "paymentLink"; readonly id: string; readonly estimateID: string; readonly number: string };

export const MessageTarget = {
  /** Key under which messages about the target are saved. Never change the format, or the saved message history is lost. */
  key: (target: MessageTarget): string =>
    target.kind === "document" ? MessageTarget.documentKey(target.documentKind, target.id) : `link:${target.id}`,

  documentKey: (kind: DocumentKind, id: string): string => `${kind === "quotes" ? "quote" : kind}:${id}`,

  /** Kind of the document attached to an email. For a payment link this is its retainer invoice. */
  documentKind: (target: MessageTarget): DocumentKind =>
    target.kind === "document" ? target.documentKind : "retainerInvoices",

  /** Names the target in a sentence, such as "invoice INV-00042" or "payment link for quote QT-00042". */
  title: (target: MessageTarget): string =>
    target.kind === "document"
      ? `${DocumentKind.singular(target.documentKind).toLowerCase()} ${target.number}`
      : `payment link for quote ${target.number}`,
};
