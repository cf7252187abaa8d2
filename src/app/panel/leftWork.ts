import type { LeftWork } from "../../core/panel/leftWork";
import type { AppModel } from "../appModel";
import { featuresOf } from "../feature";

/** What a feature has waiting over the panes, with what its buttons do. */
export interface Waiting {
  readonly key: string;
  readonly text: string;
  /** A customer's money is being taken by it now. */
  readonly isUrgent?: boolean;
  /** Null where no place shows more of it. */
  readonly open: (() => void) | null;
  /** Null for what goes on all the same. Whoever drops it isn't told again until the app starts anew. */
  readonly drop: (() => void) | null;
}

export function waitingWork(app: AppModel): readonly Waiting[] {
  const waiting = featuresOf(app)
    .flatMap(({ leftWork = [] }) => leftWork)
    .filter(({ key, drop }) => drop !== null || !app.droppedWork.has(key));
  // "Payment link of QT-501: Quote QT-501 comes to …" says nothing more than the sentence alone.
  const all = waiting.filter(({ text }) => waiting.every(each => each.text === text || !text.endsWith(each.text)));
  return [...all.filter(({ isUrgent }) => isUrgent), ...all.filter(({ isUrgent }) => !isUrgent)];
}

export function dropWork(app: AppModel, key: string): void {
  const work = waitingWork(app).find(each => each.key === key);
  if (work?.drop) work.drop();
  else if (work) app.droppedWork.add(key);
  app.notify();
}

export function leftWork(app: AppModel): readonly LeftWork[] {
  return waitingWork(app).map(({ key, text, open, isUrgent = false }) => ({
    key,
    text,
    canOpen: open !== null,
    isUrgent,
  }));
}
