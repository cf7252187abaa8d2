import type { FieldReport } from "./fieldReport";

/**
 * The one object through which a page reaches the main process, under the name `tessan`.
 * What crosses it is copied by structure; byte arrays arrive as byte arrays.
 */
export interface PageBridge {
  /** A one-way intent. What came of it arrives with the next state. */
  send(name: string, ...args: readonly unknown[]): void;
  /** A request with a reply. Only the panel's are answered; any other gives null. */
  invoke(name: string, ...args: readonly unknown[]): Promise<unknown>;
  field(report: FieldReport): void;
  /** Says that the page listens. The answer is the state, at once. */
  ready(): void;
  /** Starts a file drag of a page of the quote picture, counted from 0. */
  drag(page: number): void;
  /** Both give the function that ends the subscription. */
  onState(listener: (state: unknown) => void): () => void;
  onAppeared(listener: () => void): () => void;
}

/** Goes with each state: how many of the page's intents had arrived when it was made. */
export interface Answered {
  readonly answered?: number;
}

/** What a page posts through the bridge, but for requests. Nothing in it is checked yet. */
export type PageMessage =
  | { readonly kind: "intent"; readonly name: unknown; readonly args: readonly unknown[] }
  | { readonly kind: "field"; readonly report: unknown }
  | { readonly kind: "ready" }
  | { readonly kind: "drag"; readonly page: unknown };
