import type { FieldReport } from "./fieldReport";

/**
 * The one object through which a page reaches the main process, under the name `tessan`.
 * What crosses it is copied by structure; byte arrays arrive as byte arrays.
 */
export interface PageBridge {
  /** A one-way intent. What came of it arrives with the next state. */
  send(name: string, ...args: readonly unknown[]): void;
  /** A request with a reply. One that the window doesn't know gives null. */
  invoke(name: string, ...args: readonly unknown[]): Promise<unknown>;
  field(report: FieldReport): void;
  /** Says that the page listens. The answer is the state, at once. */
  ready(): void;
  /** Starts a file drag of a page of the quote picture, counted from 0. */
  drag(page: number): void;
  /** Both give the function that ends the subscription. A state that `isDue` has to be drawn before the listener returns. */
  onState(listener: (state: unknown, isDue?: boolean) => void): () => void;
  onAppeared(listener: () => void): () => void;
}

/**
 * An intent of any window: what is done if its page or the records in it go before somebody has finished a field. Each
 * replaces the one before. It isn't answered. Its arguments are intents, each as a name and its arguments.
 */
export const IF_GONE = "ifGone";

/** An intent of any window: a state that is awaited has been drawn. It isn't answered. */
export const DRAWN = "drawn";

/** Goes with each state. */
export interface Answered {
  /** How many of the page's intents had arrived when it was made. */
  readonly answered?: number;
  /** Grows with each. What comes with the answer to a key overtakes the states that were sent before. */
  readonly sent?: number;
  /** The window shows once this is drawn. */
  readonly isAwaited?: boolean;
  /** Another window is coming, with a search. The letters that are typed until it is there are for that one. */
  readonly isLeaving?: boolean;
}

/** The main process's word on a key. */
export interface KeyAnswer {
  /** The page doesn't get it. */
  readonly isTaken: boolean;
  /** What it has led to. The page shows that before the next key, which may be a letter for a new field. */
  readonly states: readonly unknown[];
}

/** What a page posts through the bridge, but for requests. Nothing in it is checked yet. */
export type PageMessage =
  | { readonly kind: "intent"; readonly name: unknown; readonly args: readonly unknown[] }
  | { readonly kind: "field"; readonly report: unknown }
  | { readonly kind: "ready" }
  /** The next key is for what comes of all that the page has sent. It waits for the state. */
  | { readonly kind: "behind" }
  | { readonly kind: "drag"; readonly page: unknown };
