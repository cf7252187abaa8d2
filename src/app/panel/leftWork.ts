import type { LeftWork } from "../../core/panel/leftWork";
import type { AppModel } from "../appModel";
import { featuresOf } from "../feature";

/** Notice that needs the user's attention, with the actions of its buttons. Shown above the panes. */
export interface Waiting {
  readonly key: string;
  readonly text: string;
  /** True while a customer's payment is being taken. Urgent notices are listed first. */
  readonly isUrgent?: boolean;
  /** Opens the unfinished work, such as an email that wasn't sent. Null if there is nothing to open. */
  readonly open: (() => void) | null;
  /** Discards the unfinished work, such as an email that wasn't sent. Null if the user can only hide the notice. */
  readonly drop: (() => void) | null;
}

export function waitingWork(app: AppModel): readonly Waiting[] {
  const waiting = featuresOf(app)
    .flatMap(({ leftWork = [] }) => leftWork)
    .filter(({ key, drop }) => drop !== null || !app.droppedWork.has(key));
  // Leaves out a notice that only repeats another notice with a record's name in front.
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
