import { readdirSync, readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { SETTINGS_GROUPS } from "./settingsView";

const SOURCE = /^(?!testing).*(?<!\.test)\.tsx?$/;
/** Finds sentences that lead to the app's Settings. Leaves out the Settings of Windows and of ChatGPT. */
const SENT_TO = /(?<!Windows |ChatGPT choose )Settings [→›] (?!Apps → )([^"`.]{0,20})/g;

/** A button in the first group of Settings, not a group. */
const SIGN_IN_AGAIN = "Sign in again";

test("every sentence that sends somebody to a group of Settings names one that is there", () => {
  const sources = readdirSync("src", { recursive: true, encoding: "utf8" }).filter(path => SOURCE.test(path));
  const places = sources.flatMap(path => {
    const text = readFileSync(`src/${path}`, "utf8").replace(/\s+/g, " ");
    return [...text.matchAll(SENT_TO)].map(([, place]) => place ?? "");
  });
  expect(places.length).toBeGreaterThan(30);
  const names = [...SETTINGS_GROUPS, SIGN_IN_AGAIN];
  expect(places.filter(place => !names.some(name => new RegExp(`^${name}\\b`).test(place)))).toEqual([]);
});
