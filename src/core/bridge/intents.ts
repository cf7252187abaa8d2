/** Arguments as received from a page. Their types are unknown until they are checked. */
type Unchecked<Arguments extends readonly unknown[]> = { [Index in keyof Arguments]-?: unknown };

/** Functions of the main process, one for each intent. An intent is a message from a page that gets no reply. */
export type IntentTable<Intents> = {
  readonly [Name in keyof Intents]: Intents[Name] extends (...args: infer Arguments) => void
    ? (...args: Unchecked<Arguments>) => void
    : never;
};

/**
 * Functions of the main process, one for each request that a page can send. If one fails, its reply says so, and no
 * error is thrown.
 */
export type RequestTable<Requests> = {
  readonly [Name in keyof Requests]: Requests[Name] extends (...args: infer Arguments) => infer Reply
    ? (...args: Unchecked<Arguments>) => Reply | Promise<Reply>
    : never;
};
