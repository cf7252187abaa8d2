import type { Page, ViewportSize } from "playwright-core";
import type { RunningApp, StartOptions } from "./app/app";
import type { OpenOptions } from "./pages/pages";
import { wornWith } from "./records/themes";

/**
 * Picture of the app, taken in light and in dark colours. Each file in `shots` exports the pictures of a feature as
 * `SHOTS`.
 */
export type Shot = PageShot | AppShot;

export interface PageShot extends Pick<OpenOptions, "answer"> {
  readonly name: string;
  /** Default: the app's own page. */
  readonly page?: "gallery" | "painted";
  /** State of the page, or a function that creates the state. */
  readonly state?: unknown;
  readonly viewport: ViewportSize;
  /** Text typed into the focused field. A line break presses Enter. */
  readonly typed?: string;
  readonly prepare?: (page: Page) => Promise<unknown>;
}

export interface AppShot {
  readonly name: string;
  readonly app: StartOptions;
  readonly play: (app: RunningApp) => Promise<unknown>;
}

export const NORMAL = { width: 940, height: 590 };
export const SMALLEST = { width: 720, height: 460 };
export const LARGE_TEXT = wornWith({ textSize: 1.4, boldText: true });
/** Window sizes and text sizes in which no page may cut off its content. */
export const WINDOWS = [
  { what: "the normal window", viewport: NORMAL, colorScheme: "light", worn: {} },
  { what: "the smallest window", viewport: SMALLEST, colorScheme: "dark", worn: {} },
  { what: "large text", viewport: SMALLEST, colorScheme: "light", worn: LARGE_TEXT },
] as const;

export function settingsShots(name: string, state: object): readonly Shot[] {
  return [
    { name: `settings-${name}`, state, viewport: { width: 650, height: 750 } },
    { name: `settings-${name}-small`, state, viewport: { width: 600, height: 650 } },
  ];
}
