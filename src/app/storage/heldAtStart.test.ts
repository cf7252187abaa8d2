/*
 * Runs the whole app on files in memory, with fake timers, and spoils one file at a time. The
 * setup fills `disk` by using an app for a while, then starts a second app on it to learn which
 * paths are read. For each of these paths, the test starts the app with the file damaged, and then
 * with the file held. Only the held run is compared with an undisturbed one, after the file is
 * free again.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import type { SearchMode } from "../../core/panel/searchMode";
import { heldFiles } from "../../testing/computer/heldFiles";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith } from "../../testing/service/plandrel";
import { ZohoRecords, zohoItem } from "../../testing/service/zoho/zoho";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import type { AppModel } from "../appModel";
import { panelState } from "../panel/panelState";
import type { Files } from "./files";

/**
 * Ten seconds of fake time in milliseconds, which each start and each switch of the mode gets for
 * its timers and requests.
 */
const MINUTE = 10_000;
const MODES: readonly SearchMode[] = ["items", "customers", "invoices"];
const zoho = new ZohoRecords([zohoItem("1", "B30", 5)]);
zoho.of(Contacts).all = [zohoContact("201", "Ann Smith")];
zoho.of(Documents).set("invoices", [zohoDocument("invoices", "501")]);
/** Data folder of an app that has been in use for a while. */
const disk = new Map<string, Uint8Array>();
/** Names of all files that the app reads after a start. */
const read = new Set<string>();

beforeAll(async () => {
  vi.useFakeTimers();
  const files = signedInFiles(connectionWith(), memoryFiles(disk));
  const app = await started(files);
  app.themes.duplicate(app.themes.shownTheme);
  for (const mode of MODES) {
    app.search.switchMode(mode);
    await vi.advanceTimersByTimeAsync(MINUTE);
  }
  // Holds nothing, because it returns false. It only notes each path that `heldFiles` asks about.
  const note = (path: string) => {
    read.add(path);
    return false;
  };
  await looked(await started(heldFiles(files, note)));
});

beforeEach(() => {
  vi.spyOn(console, "error").mockReturnValue();
});

async function started(files: Files): Promise<AppModel> {
  const app = signedInModel(files, { transport: new MemoryService(zoho).transport });
  app.shown();
  await vi.advanceTimersByTimeAsync(MINUTE);
  return app;
}

/** Opens each search mode and returns what the user sees there. */
async function looked(app: AppModel, first = () => {}) {
  const seen: { readonly selected: string | null; readonly [more: string]: unknown }[] = [];
  for (const mode of MODES) {
    app.search.switchMode(mode);
    first();
    await vi.advanceTimersByTimeAsync(MINUTE);
    const { banners, welcome } = panelState(app, "1.0.0", null);
    seen.push({ mode, selected: app.search.records.selectedID, banners, welcome });
  }
  return seen;
}

test("with any of its files damaged or held, the app starts, and is as before once it is free", async () => {
  const usual = await looked(await started(memoryFiles(new Map(disk))));
  // Guards the comparison below: if the usual run selected no records, equal results would prove
  // little.
  expect(usual.flatMap(({ selected }) => selected ?? [])).toEqual(["1", "201", "501"]);
  for (const name of read) {
    // The first text isn't JSON. The second is a valid object, but with none of the app's values.
    for (const text of ["{", '{"a":5}']) {
      // Each run gets its own copy of the map, so that neither the damage nor what the app writes
      // reaches the next run.
      const damaged = new Map(disk).set(name, new TextEncoder().encode(text));
      await looked(await started(memoryFiles(damaged)));
    }
    let isHeld = true;
    const files = heldFiles(memoryFiles(new Map(disk)), path => path === name && isHeld);
    const app = await started(files);
    await looked(app);
    isHeld = false;
    app.hidden();
    app.shown();
    const again = await looked(app, () => app.search.records.sync()); // Each new sync removes the notice that a list wasn't saved.
    expect(again, name).toEqual(usual);
  }
});
