/** Arguments as they arrive from a page: anything, until an entry has checked it. */
type Unchecked<Arguments extends readonly unknown[]> = { [Index in keyof Arguments]-?: unknown };

/** The main process's side of a list of intents. An entry whose check fails does nothing. */
export type IntentTable<Intents> = {
  readonly [Name in keyof Intents]: Intents[Name] extends (...args: infer Arguments) => void
    ? (...args: Unchecked<Arguments>) => void
    : never;
};

/** The main process's side of a list of requests. A failure is part of the reply, as a sentence. */
export type RequestTable<Requests> = {
  readonly [Name in keyof Requests]: Requests[Name] extends (...args: infer Arguments) => infer Reply
    ? (...args: Unchecked<Arguments>) => Reply | Promise<Reply>
    : never;
};
