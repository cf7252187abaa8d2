import { sleep } from "../../core/http/http";
import type { AppModel } from "../appModel";
import { featuresOf } from "../feature";
import type { UpdateSystem } from "../updates/updateSystem";
import type { MessageBox } from "./messageBox";

type Ask = (box: MessageBox) => Promise<number>;

/** Maximum ms to wait for pending requests before the user is warned about unsaved work. */
const LONGEST_WAIT = 2_000;

const ENDS = {
  app: { message: "Quit Quorvel Tessan?", yes: "Quit" },
  "sign-in": { message: "Sign out?", yes: "Sign Out" },
} as const;

/** Lists the app's unsaved work, except the quote in the composer. */
export function heldWork(app: AppModel): readonly string[] {
  return [...new Set(featuresOf(app).flatMap(feature => feature.heldWork ?? []))];
}

/** Warns about unsaved work before quitting or signing out. Returns false if the user cancels. */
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

/**
 * Asks whether the user accepts losing the work in `names`. Enter presses Cancel, because many users press it without
 * reading.
 */
export async function agreesToLose(names: readonly string[], message: string, yes: string, ask: Ask): Promise<boolean> {
  if (names.length === 0) return true;
  const detail = ["You would lose:", ...names.map(name => `• ${name}`)].join("\n");
  return (await ask({ kind: "question", message, detail, buttons: [yes, "Cancel"], defaultButton: 1 })) === 0;
}
