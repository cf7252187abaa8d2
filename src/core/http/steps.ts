/** Long work in steps of a few milliseconds, so that other work can run in between. */
export type Steps<Result> = Generator<void, Result, void>;

/** Number of values to process in one step. With one step for each value, the steps would take longer than the work. */
const STEP = 250;

export function atOnce<Result>(steps: Steps<Result>): Result {
  for (;;) {
    const { done, value } = steps.next();
    if (done) return value;
  }
}

/** Result that can be computed in advance, step by step. If it is needed earlier, the remaining steps run at once. */
export class Prepared<Result extends object> {
  private made: Result | null = null;

  constructor(private readonly work: Steps<Result>) {}

  get result(): Result {
    return this.made ?? atOnce(this.preparing());
  }

  *preparing(): Steps<Result> {
    while (!this.made) {
      const { done, value } = this.work.next();
      if (done) this.made = value;
      else yield;
    }
    return this.made;
  }
}

export function* forEachInSteps<Value>(values: Iterable<Value>, work: (value: Value) => void): Steps<void> {
  let count = 0;
  for (const value of values) {
    work(value);
    if (++count % STEP === 0) yield;
  }
}

type Compare<Value> = (left: Value, right: Value) => number;

/** Stable sort. A list that is already in order needs only one comparison for each value. */
export function* sortedInSteps<Value>(values: readonly Value[], compare: Compare<Value>): Steps<readonly Value[]> {
  if (values.length <= STEP) return values.toSorted(compare);
  const left = yield* sortedInSteps(values.slice(0, values.length >> 1), compare);
  yield;
  const right = yield* sortedInSteps(values.slice(left.length), compare);
  const isInOrder = compare(left.at(-1) as Value, right[0] as Value) <= 0;
  return isInOrder ? left.concat(right) : yield* merged(left, right, compare);
}

function* merged<Value>(left: readonly Value[], right: readonly Value[], compare: Compare<Value>): Steps<Value[]> {
  const all: Value[] = [];
  let [fromLeft, fromRight] = [0, 0];
  while (fromLeft < left.length && fromRight < right.length) {
    const isLeft = compare(left[fromLeft] as Value, right[fromRight] as Value) <= 0;
    all.push((isLeft ? left[fromLeft++] : right[fromRight++]) as Value);
    if (all.length % STEP === 0) yield;
  }
  return all.concat(left.slice(fromLeft), right.slice(fromRight));
}
