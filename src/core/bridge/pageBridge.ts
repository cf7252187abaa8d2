import type { FieldReport } from "./fieldReport";

/** Only connection between a page and the main process, available to the page as `tessan`. Values are copied, not shared. */
export interface PageBridge {
  /** Sends an intent, which has no reply. Its result arrives with the next state. */
  send(name: string, ...args: readonly unknown[]): void;
  /** Sends a request and returns the reply. Null if the window doesn't know the request. */
  invoke(name: string, ...args: readonly unknown[]): Promise<unknown>;
  field(report: FieldReport): void;
  /** Tells the main process that the page now listens for states. The main process then sends the current state. */
  ready(): void;
  /** Starts dragging a page of the quote picture as a file. The first page is 0. */
  drag(page: number): void;
  /** Calls the listener with each new state. If `isDue` is true, the listener must draw the state before it returns. */
  onState(listener: (state: unknown, isDue?: boolean) => void): () => void;
  onAppeared(listener: () => void): () => void;
}

/**
 * Name of a message that contains other messages. The main process handles them if the page closes while the user is
 * typing.
 */
export const IF_GONE = "ifGone";

/**
 * Message that a page has drawn its new content. Sent only if the main process waits for it, for example to show the
 * window.
 */
export const DRAWN = "drawn";

/** Fields that are added to each state sent to a page. */
export interface Answered {
  /**
   * Number of messages from the page that the main process had handled when it created this state. The state includes
   * their results.
   */
  readonly answered?: number;
  /** Increases with each state, so that the page can ignore an older state that arrives late. */
  readonly sent?: number;
  /** True if the main process waits until this state is drawn, for example to show the window. */
  readonly isAwaited?: boolean;
  /** True while another window with a search field is opening. Letters typed meanwhile belong to that field. */
  readonly isLeaving?: boolean;
}

/** Reply of the main process to a key pressed in a page. */
export interface KeyAnswer {
  /** True if the main process has handled the key. The page then ignores it. */
  readonly isTaken: boolean;
  /**
   * New states caused by the key. The page draws them immediately, because the next key may be a letter for a field
   * that has just opened.
   */
  readonly states: readonly unknown[];
}

/** Message from a page to the main process that gets no direct reply. Its values haven't been checked yet. */
export type PageMessage =
  | { readonly kind: "intent"; readonly name: unknown; readonly args: readonly unknown[] }
  | { readonly kind: "field"; readonly report: unknown }
  | { readonly kind: "ready" }
  /** Asks for the latest state, which the page needs before it handles a key press. */
  | { readonly kind: "behind" }
  | { readonly kind: "drag"; readonly page: unknown };
