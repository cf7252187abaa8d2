/** A step that comes later than this after the one before it is a step of its own. In milliseconds. */
const RUN_PAUSE = 2_000;

export interface EditStep<State> {
  readonly title: string;
  /** What taking the step puts back. */
  readonly state: State;
  /** It is worth offering to undo without being asked. */
  readonly isNotable: boolean;
  /** It has put another quote in the place of the one before. */
  readonly isArrival?: boolean;
  /** Quotes that wait for their customers since this step. */
  readonly interrupted?: readonly State[];
}

/** The steps that Undo and Redo would take, the next one last. */
export class EditHistory<State> {
  undoEntries: readonly EditStep<State>[] = [];
  redoEntries: readonly EditStep<State>[] = [];
  /** Steps that were one too many for Undo. */
  private forgotten: readonly EditStep<State>[] = [];
  private run: { readonly key: string; readonly time: number } | null = null;

  constructor(private readonly limit: number) {}

  /** The way back to the quotes before this one. */
  get toEarlierQuotes(): EditHistory<State> {
    const history = new EditHistory<State>(this.limit);
    history.undoEntries = this.undoEntries.slice(0, this.undoEntries.findLastIndex(step => step.isArrival) + 1);
    return history;
  }

  /** Of all steps that have led here. */
  get count(): number {
    return this.forgotten.length + this.undoEntries.length;
  }

  /** The states before each step since this quote arrived, oldest first. */
  get statesBefore(): readonly State[] {
    const steps = [...this.forgotten, ...this.undoEntries];
    return steps.slice(steps.findLastIndex(step => step.isArrival) + 1).map(({ state }) => state);
  }

  /** Close behind one with the same key it joins that, which then takes back both. No other joins one without a key. */
  record(step: EditStep<State>, time: number, mergeKey: string | null): void {
    const joins = this.run?.key === mergeKey && time - this.run.time <= RUN_PAUSE;
    if (!joins) this.insert(step, 0);
    this.redoEntries = [];
    this.run = mergeKey === null ? null : { key: mergeKey, time };
  }

  /** Before the last so many steps. */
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
   * What `change` gives for a state stands in its place, also where a step was taken from it. With `later` only the last
   * so many steps follow, and those that were undone.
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
