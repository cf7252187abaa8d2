import { DocumentKind } from "../documents/documentKind";

/** What a message is about. The number is the one that people know it by; a payment link has its quote's. */
export type MessageTarget =
  | { readonly kind: "document"; readonly documentKind: DocumentKind; readonly id: string; readonly number: string }
  | { readonly kind: "paymentLink"; readonly id: string; readonly estimateID: string; readonly number: string };

export const MessageTarget = {
  /** What was sent is kept under it, so it never changes. */
  key: (target: MessageTarget): string =>
    target.kind === "document" ? MessageTarget.documentKey(target.documentKind, target.id) : `link:${target.id}`,

  documentKey: (kind: DocumentKind, id: string): string => `${kind === "quotes" ? "quote" : kind}:${id}`,

  /** What an e-mail has as its attachment. */
  documentKind: (target: MessageTarget): DocumentKind =>
    target.kind === "document" ? target.documentKind : "retainerInvoices",

  /** "invoice INV-00042" */
  title: (target: MessageTarget): string =>
    target.kind === "document"
      ? `${DocumentKind.singular(target.documentKind).toLowerCase()} ${target.number}`
      : `payment link for quote ${target.number}`,
};
