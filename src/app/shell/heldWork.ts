import { sleep } from "../../core/http/http";
import type { AppModel } from "../appModel";
import { featuresOf } from "../feature";
import type { UpdateSystem } from "../updates/updateSystem";
import type { MessageBox } from "./messageBox";

type Ask = (box: MessageBox) => Promise<number>;

/** What is on its way gets so many milliseconds to arrive. Then nobody is told that they would lose it. */
const LONGEST_WAIT = 2_000;

const ENDS = {
  app: { message: "Quit Quorvel Tessan?", yes: "Quit" },
  "sign-in": { message: "Sign out?", yes: "Sign Out" },
} as const;

/** What only this process has of somebody's work, but for the composer's quote, as a question names it. */
export function heldWork(app: AppModel): readonly string[] {
  return [...new Set(featuresOf(app).flatMap(feature => feature.heldWork ?? []))];
}

/** Whether somebody quits or signs out, once they know all that they would lose by it. They may go on under the question. */
export async function mayEnd(
  end: keyof typeof ENDS,
  app: AppModel,
  { ask, workEnded }: Pick<UpdateSystem, "ask" | "workEnded">,
): Promise<boolean> {
  const { message, yes } = ENDS[end];
  const { quotes } = app;
  const lost = () => [...quotes.heldInComposer, ...(end === "sign-in" ? quotes.heldOnDisk : []), ...heldWork(app)];
  let known: readonly string[] = [];
  while (lost().some(name => !known.includes(name))) {
    await Promise.race([workEnded(), sleep(LONGEST_WAIT)]);
    known = lost();
    if (!(await agreesToLose(known, message, yes, ask))) return false;
  }
  return true;
}

/** Asks only whoever would lose something. A press of Enter out of habit changes nothing. */
export async function agreesToLose(names: readonly string[], message: string, yes: string, ask: Ask): Promise<boolean> {
  if (names.length === 0) return true;
  const detail = ["You would lose:", ...names.map(name => `• ${name}`)].join("\n");
  return (await ask({ kind: "question", message, detail, buttons: [yes, "Cancel"], defaultButton: 1 })) === 0;
}
