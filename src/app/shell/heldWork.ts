import type { AppModel } from "../appModel";
import { featuresOf } from "../feature";
import type { MessageBox } from "./messageBox";

type Ask = (box: MessageBox) => Promise<number>;

/** What only this process has of somebody's work, but for the composer's quote, as a question names it. */
export function heldWork(app: AppModel): readonly string[] {
  return [...new Set(featuresOf(app).flatMap(feature => feature.heldWork ?? []))];
}

const ENDS = {
  app: { message: "Quit Quorvel Tessan?", yes: "Quit" },
  "sign-in": { message: "Sign out?", yes: "Sign Out" },
} as const;

/** Whether somebody quits or signs out, once they know what they would lose by it. */
export async function mayEnd(end: keyof typeof ENDS, app: AppModel, ask: Ask): Promise<boolean> {
  const { message, yes } = ENDS[end];
  return agreesToLose([...app.quotes.lostWith(end), ...heldWork(app)], message, yes, ask);
}

/** Asks only whoever would lose something. A press of Enter out of habit changes nothing. */
export async function agreesToLose(names: readonly string[], message: string, yes: string, ask: Ask): Promise<boolean> {
  if (names.length === 0) return true;
  const detail = ["You would lose:", ...names.map(name => `• ${name}`)].join("\n");
  return (await ask({ kind: "question", message, detail, buttons: [yes, "Cancel"], defaultButton: 1 })) === 0;
}
