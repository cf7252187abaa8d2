import type { Page, ViewportSize } from "playwright-core";
import type { RunningApp, StartOptions } from "./app/app";
import type { OpenOptions } from "./pages/pages";
import { wornWith } from "./records/themes";

/** A picture, taken in light and in dark. Each file in the folder `shots` exports a feature's as `SHOTS`. */
export type Shot = PageShot | AppShot;

/** Of one page alone. */
export interface PageShot extends Pick<OpenOptions, "answer"> {
  readonly name: string;
  /** The app's own unless given. */
  readonly page?: "gallery" | "painted";
  /** One that takes time is given as the function that makes it. */
  readonly state?: unknown;
  readonly viewport: ViewportSize;
  /** Typed into what has the focus. A line break is Enter. */
  readonly typed?: string;
  /** Does or waits for what else the picture should show. */
  readonly prepare?: (page: Page) => Promise<unknown>;
}

/** Of the whole desktop, with the built app on it. */
export interface AppShot {
  readonly name: string;
  readonly app: StartOptions;
  readonly play: (app: RunningApp) => Promise<unknown>;
}

export const NORMAL = { width: 940, height: 590 };
export const SMALLEST = { width: 720, height: 460 };
export const LARGE_TEXT = wornWith({ textSize: 1.4, boldText: true });
/** In which a page has to be whole. */
export const WINDOWS = [
  { what: "the normal window", viewport: NORMAL, colorScheme: "light", worn: {} },
  { what: "the smallest window", viewport: SMALLEST, colorScheme: "dark", worn: {} },
  { what: "large text", viewport: SMALLEST, colorScheme: "light", worn: LARGE_TEXT },
] as const;

/** The Settings window as it opens, and at its smallest. */
export function settingsShots(name: string, state: object): readonly Shot[] {
  return [
    { name: `settings-${name}`, state, viewport: { width: 650, height: 750 } },
    { name: `settings-${name}-small`, state, viewport: { width: 600, height: 650 } },
  ];
}
