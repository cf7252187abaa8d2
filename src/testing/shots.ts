/// <reference types="vite/types/importMeta.d.ts" />
import { basename, join } from "node:path";
import type { Page } from "playwright-core";
import { startApp } from "./app/app";
import { type Pages, startPages } from "./pages/pages";
import type { AppShot, PageShot, Shot } from "./shot";

const FEATURES = import.meta.glob<readonly Shot[]>("./shots/*.ts", { eager: true, import: "SHOTS" });
const SCHEMES = ["light", "dark"] as const;
const AT_A_TIME = 4;

type Scheme = (typeof SCHEMES)[number];

/**
 * Pictures of the features with these names, and pictures whose own name contains one of the words. Without words, all
 * pictures.
 */
export function shotsNamed(words: readonly string[]): readonly Shot[] {
  const names = Object.values(FEATURES).flatMap(shots => shots.map(({ name }) => name));
  const twice = names.find((name, place) => names.indexOf(name) !== place);
  if (twice) throw new Error(`Two pictures are named "${twice}".`);
  return Object.entries(FEATURES).flatMap(([file, shots]) =>
    words.length === 0 || words.includes(basename(file, ".ts"))
      ? shots
      : shots.filter(({ name }) => words.some(word => name.includes(word))),
  );
}

export async function takeShots(shots: readonly Shot[], folder: string): Promise<void> {
  const pages = await startPages();
  const waiting = shots.flatMap(shot => SCHEMES.map(scheme => ({ shot, scheme })));
  const failures: Error[] = [];
  const work = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const { shot, scheme } = next;
      const file = `${shot.name}-${scheme}.png`;
      const take = (page: Page) => page.screenshot({ path: join(folder, file), animations: "disabled" });
      await ("app" in shot ? ofApp(shot, scheme, take) : ofPage(pages, shot, scheme, take)).catch(cause =>
        failures.push(new Error(`${file} could not be taken.`, { cause })),
      );
    }
  };
  await Promise.all(Array.from({ length: AT_A_TIME }, work));
  if (failures.length > 0) throw new AggregateError(failures, "Some pictures could not be taken.");
}

type Take = (page: Page) => Promise<unknown>;

async function ofPage(pages: Pages, shot: PageShot, colorScheme: Scheme, take: Take): Promise<void> {
  const { page: file = "panel", viewport, answer, typed, prepare } = shot;
  const state: unknown = typeof shot.state === "function" ? await shot.state() : shot.state;
  const { page } = await pages.open(file, state, { colorScheme, viewport, ...(answer && { answer }) });
  try {
    if (typed) await page.keyboard.type(typed);
    await prepare?.(page);
    await take(page);
  } finally {
    await page.close();
  }
}

async function ofApp(shot: AppShot, colorScheme: Scheme, take: Take): Promise<void> {
  const app = await startApp({ ...shot.app, colorScheme });
  try {
    await shot.play(app);
    await take(app.screen);
  } finally {
    await app.stop();
  }
}
