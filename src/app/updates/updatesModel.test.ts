import { afterEach, expect, test, vi } from "vitest";
import type { TransportResponse } from "../../core/http/transport";
import { UPDATE_FEED } from "../../core/updates/updateConfiguration";
import { installerAddress, installerName } from "../../core/updates/updateFeed";
import { memoryFiles } from "../../testing/memoryFiles";
import { testModel } from "../../testing/models";
import { updateSystem } from "../../testing/updates";
import { clock } from "../http/runtime";

const HOUR = 60 * 60 * 1_000;
const FILE = installerName("0.17.0", "1675", "0a1b2c3");
const FEED = {
  ...{ version: "0.17.0", build: "1675", file: FILE, url: installerAddress(FILE) },
  ...{ size: 1, sha256: "0".repeat(64), signature: `${"A".repeat(86)}==` },
};

afterEach(() => void vi.restoreAllMocks());

/** An app that runs for days beside a site with a newer version. The person always answers "Later". */
function office() {
  const files = memoryFiles();
  const ask = vi.fn(async () => 1);
  const transport = vi.fn(async (): Promise<TransportResponse> => {
    return { status: 200, text: JSON.stringify(FEED), header: () => null };
  });
  const isPanelInUse = vi.fn(() => false);
  const configuration = { feed: UPDATE_FEED, key: "" };
  const system = updateSystem({ configuration, isSigned: () => true, ask, isPanelInUse });
  const { updates } = testModel({ files, transport, updates: system });
  let now = 0;
  vi.spyOn(clock, "now").mockImplementation(() => now);
  return {
    ...{ files, updates, isPanelInUse },
    /** Gives how often the site was read and the person was asked, in all. */
    async after(hours: number) {
      now += hours * HOUR;
      updates.checkIfDue();
      await new Promise(setImmediate);
      return [transport.mock.calls.length, ask.mock.calls.length];
    },
  };
}

test("the site is read once a day, and a version offered once unless the person asks", async () => {
  const { after, updates } = office();
  expect([await after(0), await after(23), await after(1), await after(-5)]).toEqual([
    [1, 1],
    [1, 1],
    [2, 1],
    [3, 1],
  ]);
  updates.checkForUpdates();
  expect(await after(0)).toEqual([3, 2]);
  updates.setAutomaticallyChecks(false);
  expect(await after(48)).toEqual([3, 2]);
});

test("nobody who types in the panel is interrupted: the offer comes in a later hour", async () => {
  const { after, isPanelInUse } = office();
  isPanelInUse.mockReturnValue(true);
  expect(await after(0)).toEqual([1, 0]);
  isPanelInUse.mockReturnValue(false);
  expect(await after(1)).toEqual([1, 1]);
});

test("a version is offered also when the time of the check can't be saved", async () => {
  const { after, files, updates } = office();
  const log = vi.spyOn(console, "error").mockReturnValue();
  vi.spyOn(files, "replace").mockImplementation(() => {
    throw new Error("The disk is full.");
  });
  expect(await after(0)).toEqual([1, 1]);
  expect([updates.available?.version, log.mock.calls]).toEqual(["0.17.0", [[new Error("The disk is full.")]]]);
});
