import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { serialize } from "node:v8";
import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import type { PanelIntents } from "../../core/panel/panelView";
import { Page } from "../../main/bridge/page";
import { StatePush } from "../../main/bridge/statePush";
import type { DesktopWindow } from "../../main/desktop/desktop";
import { panelIntents } from "../../main/panel/panelIntents";
import { nodeFiles } from "../../main/storage/nodeFiles";
import { testWindows } from "../people/models";
import { signedInFiles } from "../people/signedIn";
import { connectionWith } from "../service/plandrel";

const ROUNDS = 15;
/** Ms that a letter may take while a list is synced, saved or loaded. */
export const LONGEST_WAIT = 50;
/** Fields that the app doesn't read, because Zoho's rows have many. */
export const UNREAD = Object.fromEntries(Array.from({ length: 46 }, (_, at) => [`another_member_${at}`, "A value"]));

export type Type = (text: string) => Promise<void>;

export function letterByLetter(texts: readonly string[]): readonly string[] {
  return texts.flatMap(text => Array.from(text, (_, last) => text.slice(0, last + 1)));
}

/** Data folder on the disk, for a user who is signed in. */
export function realFolder() {
  const folder = mkdtempSync(join(tmpdir(), "tessan-bench-"));
  const files = signedInFiles(connectionWith(), { ...nodeFiles, join: (...parts) => join(folder, ...parts) });
  return { files, remove: () => rmSync(folder, { recursive: true }) };
}

export function typingIn(app: AppModel): Type {
  const send = sendingIn(app);
  return text => send("setQuery", text);
}

/** Sends intents like the panel's page. Each promise ends when the new state is sent to the page. */
export function sendingIn(app: AppModel): (name: keyof PanelIntents, ...args: readonly unknown[]) => Promise<void> {
  let pushed = () => {};
  const window = {
    push(state) {
      serialize(state); // as the state crosses to the page's process
      pushed();
    },
  } satisfies Partial<DesktopWindow> as unknown as DesktopWindow;
  const push = new StatePush(() => ({ theme: app.themes.style("desktop"), themeID: app.themes.shownTheme.id }));
  app.subscribe(() => push.schedule());
  push.add<"panel">(window, () => panelState(app, "1.2.0", null), { whenHidden: true });
  const page = new Page(push, panelIntents(app, testWindows()));

  return (name, ...args) =>
    new Promise<void>(resolve => {
      pushed = resolve;
      page.receive({ kind: "intent", name, args });
    });
}

/** Types a letter every 10 ms until the work is done. Returns the longest ms until the page got the new state. */
export async function longestWait(letters: readonly string[], type: Type, isDone: () => boolean): Promise<number> {
  let longest = 0;
  for (let letter = 0; !isDone(); letter += 1) {
    const pressed = performance.now() + 10;
    await setTimeout(10);
    await type(letters[letter % letters.length] ?? "");
    longest = Math.max(longest, performance.now() - pressed);
  }
  return longest;
}

/** All measured ms, and the text with the slowest median. */
export async function timesOf(texts: readonly string[], search: (text: string) => unknown) {
  const times = new Map(texts.map(text => [text, [] as number[]]));
  for (let round = -2; round < ROUNDS; round += 1) {
    for (const [text, own] of times) {
      const start = performance.now();
      await search(text);
      if (round >= 0) own.push(performance.now() - start); // the first rounds warm up
    }
  }
  const medians = Array.from(times, ([text, own]) => ({ text, time: quantile(own, 0.5) }));
  return { all: [...times.values()].flat(), slowest: medians.reduce(slower) };
}

export function slower<Timed extends { readonly time: number }>(left: Timed, right: Timed): Timed {
  return right.time > left.time ? right : left;
}

export function quantile(times: readonly number[], share: number): number {
  return times.toSorted((left, right) => left - right)[Math.floor(times.length * share)] ?? 0;
}

export function milliseconds(time: number): string {
  return `${time.toFixed(time < 10 ? 2 : 0)} ms`.padStart(8);
}

export function against(mark: number, figure: number, unit = " ms"): string {
  return `${figure <= mark ? "within" : "MISSES"} the mark of ${mark}${unit}`;
}
