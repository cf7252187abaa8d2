/** Maximum ms between two edits that are merged into one undo step. */
const RUN_PAUSE = 2_000;

export interface EditStep<State> {
  readonly title: string;
  /** State that undoing or redoing this step restores. */
  readonly state: State;
  /** Whether the footer offers to undo this step. */
  readonly isNotable: boolean;
  /** Set if this step replaced the whole quote by another one. */
  readonly replacesQuote?: boolean;
  /**
   * Unfinished quotes for earlier customers that this step saved separately. Undo deletes them again if they are
   * unchanged.
   */
  readonly interrupted?: readonly State[];
}

/** Stores the steps for Undo and Redo. The last entry of each list is used first. */
export class EditHistory<State> {
  undoEntries: readonly EditStep<State>[] = [];
  redoEntries: readonly EditStep<State>[] = [];
  /** Steps beyond the limit, which Undo no longer reaches. */
  private forgotten: readonly EditStep<State>[] = [];
  private run: { readonly key: string; readonly time: number } | null = null;

  constructor(private readonly limit: number) {}

  /** Copy of the history without the edits of the current quote. Its first undo step restores the previous quote. */
  get toEarlierQuotes(): EditHistory<State> {
    const history = new EditHistory<State>(this.limit);
    history.undoEntries = this.undoEntries.slice(0, this.undoEntries.findLastIndex(step => step.replacesQuote) + 1);
    return history;
  }

  /** Number of undo steps, including steps that Undo no longer reaches. */
  get count(): number {
    return this.forgotten.length + this.undoEntries.length;
  }

  /** States before each edit of the current quote, oldest first. */
  get statesBefore(): readonly State[] {
    const steps = [...this.forgotten, ...this.undoEntries];
    return steps.slice(steps.findLastIndex(step => step.replacesQuote) + 1).map(({ state }) => state);
  }

  /** Adds an undo step. Quick steps with the same `mergeKey` are merged into one. Null prevents this. */
  record(step: EditStep<State>, time: number, mergeKey: string | null): void {
    const joins = this.run?.key === mergeKey && time - this.run.time <= RUN_PAUSE;
    if (!joins) this.insert(step, 0);
    this.redoEntries = [];
    this.run = mergeKey === null ? null : { key: mergeKey, time };
  }

  /** Inserts a step before the last `later` steps. */
  insert(step: EditStep<State>, later: number): void {
    const entries = this.undoEntries.toSpliced(this.undoEntries.length - later, 0, step);
    this.undoEntries = entries.slice(-this.limit);
    this.forgotten = [...this.forgotten, ...entries.slice(0, -this.limit)];
  }

  undo(current: State): EditStep<State> | null {
    const step = this.undoEntries.at(-1);
    if (!step) return null;
    this.dropLastStep();
    this.redoEntries = [...this.redoEntries, { ...step, state: current }];
    return step;
  }

  redo(current: State): EditStep<State> | null {
    const step = this.redoEntries.at(-1);
    if (!step) return null;
    this.redoEntries = this.redoEntries.slice(0, -1);
    this.undoEntries = [...this.undoEntries, { ...step, state: current }];
    return step;
  }

  /**
   * Applies a change to the stored states, so that Undo and Redo don't revert it. `later` is the number of latest undo
   * steps to change.
   */
  follow(change: (state: State) => State, later = this.count): void {
    const followed = (step: EditStep<State>) => {
      const state = change(step.state);
      return state === step.state ? step : { ...step, state };
    };
    const first = this.count - later;
    const follows = (step: EditStep<State>, place: number) => (place < first ? step : followed(step));
    this.undoEntries = this.undoEntries.map((step, place) => follows(step, this.forgotten.length + place));
    this.forgotten = this.forgotten.map(follows);
    this.redoEntries = this.redoEntries.map(followed);
  }

  dropLastStep(): void {
    this.undoEntries = this.undoEntries.slice(0, -1);
    this.endRun();
  }

  endRun(): void {
    this.run = null;
  }
}
