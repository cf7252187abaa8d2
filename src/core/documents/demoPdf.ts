import type { DocumentRecord } from "./document";

/** A made-up PDF of a fictional document, to look at and to print. */
export function demoPdf(_record: DocumentRecord): Uint8Array {
  throw new Error("Not made yet.");
}
