/*
 * Runs UpdatesModel against a simulated update site, user and clock, to check when it reads the
 * site, when it opens a message box and what it installs. office() builds one app with files in
 * memory, and the helpers it returns share one time and one set of mocks, so counts and messages
 * add up over a whole test. The steps of a test depend on each other: a check or an answer leaves
 * behind the state that the next step starts from.
 */
import { afterEach, expect, test, vi } from "vitest";
import { UPDATE_FEED } from "../../core/updates/updateConfiguration";
import { installerAddress, installerName } from "../../core/updates/updateFeed";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { testModel } from "../../testing/people/models";
import { updateSystem } from "../../testing/records/updates";
import { clock } from "../http/runtime";

const HOUR = 60 * 60 * 1_000;
/**
 * Indexes of the buttons, in the order in which the model's offer lists them.
 */
const [INSTALL, LATER] = [0, 1];

// The clock object is shared by the tests, so its mocked time must not stay behind.
afterEach(() => void vi.restoreAllMocks());

/**
 * Builds the text of a feed with a single release. The file name goes into both file and url, so
 * that the two agree.
 */
function feed(version: string, build: string): string {
  const file = installerName(version, build, "0a1b2c3");
  const signed = { version, build, file, size: 1, sha256: "0".repeat(64) };
  return JSON.stringify({ ...signed, url: installerAddress(file), signature: `${"A".repeat(86)}==` });
}

/** App that runs for days while the update site has a newer version. The user answers "Later" by default. */
function office() {
  const files = memoryFiles();
  const ask = vi.fn(async (_: { readonly message: string }) => LATER);
  const readFeed = vi.fn(async () => ({ status: 200, text: feed("0.17.0", "1675") }));
  const isAttended = vi.fn(() => false);
  const configuration = { feed: UPDATE_FEED, key: "" };
  const system = updateSystem({ configuration, isSigned: () => true, readFeed, ask, isAttended });
  const { updates, toast } = testModel({ files, updates: system });
  let now = 0;
  vi.spyOn(clock, "now").mockImplementation(() => now);
  // The mocks answer at once, so a whole check is one chain of promise callbacks. setImmediate
  // fires after these have run.
  const settled = () => new Promise(setImmediate);
  return {
    ...{ files, updates, toast, isAttended, ask, system },
    /** Returns how often the site was read and how often the user was asked, in total. */
    async after(hours: number) {
      // The hourly call is made once, however many hours pass: after(48) is one call two days
      // later, not 48 calls.
      now += hours * HOUR;
      updates.checkIfDue();
      await settled();
      return [readFeed.mock.calls.length, ask.mock.calls.length];
    },
    /** Checks for updates from the tray menu. Returns the latest message to the user. */
    async chooseInTray() {
      updates.checkForUpdates();
      await settled();
      // Boxes from earlier steps count too, so without a new box this is the old message.
      return ask.mock.lastCall?.[0].message;
    },
    release: (version: string, build: string) =>
      readFeed.mockResolvedValue({ status: 200, text: feed(version, build) }),
  };
}

test("the site is read once a day, and a version offered once unless the person asks", async () => {
  const { after, chooseInTray, updates } = office();
  // The first read is at hour 0. At hour 23 the day isn't over. At hour 24 a check is due again,
  // but build 1675 was already offered. Going back to hour 19 puts the last check in the future,
  // which also makes a check due, so a clock that was set back can't stop the checks.
  expect([await after(0), await after(23), await after(1), await after(-5)]).toEqual([
    [1, 1],
    [1, 1],
    [2, 1],
    [3, 1],
  ]);
  // The last check was at this very hour, so the known update is offered without a read: reads
  // stay at 3, questions rise to 2.
  await chooseInTray();
  expect(await after(0)).toEqual([3, 2]);
  updates.setAutomaticallyChecks(false);
  expect(await after(48)).toEqual([3, 2]);
});

test("nobody who is at work in the app is interrupted: the offer comes in a later hour", async () => {
  const { after, isAttended } = office();
  isAttended.mockReturnValue(true);
  expect(await after(0)).toEqual([1, 0]);
  // The first check has left the update in available, so an hour later it is offered without a
  // second read.
  isAttended.mockReturnValue(false);
  expect(await after(1)).toEqual([1, 1]);
});

test("whoever has asked and chosen “Later” isn't asked again the next day", async () => {
  const { after, chooseInTray } = office();
  expect(await chooseInTray()).toBe("Quorvel Tessan 0.17.0 is available.");
  // An offer that the user asked for also marks the build as offered, so the next day's check
  // reads the site but opens no box.
  expect(await after(25)).toEqual([2, 1]);
});

test("a version that may have been replaced by now is looked for again before it is offered", async () => {
  const { after, ask, chooseInTray, release, system, updates } = office();
  // Otherwise the hourly call in after() would find 0.18.0 by itself, and the tray would only
  // repeat it.
  updates.setAutomaticallyChecks(false);
  await chooseInTray();
  release("0.18.0", "1700");
  await after(30 * 24);
  expect(await chooseInTray()).toBe("Quorvel Tessan 0.18.0 is available.");

  const download = vi.spyOn(system.installer, "download").mockRejectedValue(new Error("The disk is full."));
  ask.mockResolvedValueOnce(INSTALL);
  expect(await chooseInTray()).toBe("The update was not installed.");
  // A failed installation sets lastCheck to null, so this choice reads the site again instead of
  // offering the known build.
  expect(await chooseInTray()).toBe("Quorvel Tessan 0.18.0 is available.");

  // After the user agrees to install, the model reads the feed once more. Build 1701 has replaced
  // 1700, so 0.18.1 is offered instead. Then build 1 has replaced 1701, and as it isn't newer than
  // the running build, there is nothing to offer.
  for (const { version, build, said } of [
    { version: "0.18.1", build: "1701", said: "Quorvel Tessan 0.18.1 is available." },
    { version: "0.1.0", build: "1", said: "Quorvel Tessan is up to date." },
  ]) {
    release(version, build); // Released while the question is open.
    ask.mockResolvedValueOnce(INSTALL);
    expect(await chooseInTray()).toBe(said);
  }
  // Just the failed attempt above got as far as a download.
  expect(download).toHaveBeenCalledTimes(1);
});

test("a restart that waits for Zoho is told of, in Settings and in the panel", async () => {
  const { ask, chooseInTray, system, toast, updates } = office();
  let answered = () => {};
  const work = new Promise<void>(done => (answered = done));
  vi.spyOn(system, "workEnded").mockReturnValueOnce(work);
  const quit = vi.spyOn(system, "quit");
  ask.mockResolvedValueOnce(INSTALL);
  await chooseInTray();
  const text = "Tessan restarts as soon as Zoho has answered.";
  expect([updates.notice?.text, toast.text, quit.mock.calls.length]).toEqual([text, text, 0]);
  answered();
  // Several awaits still follow the end of the work, among them the start of the installer, so the
  // test polls for the quit.
  await expect.poll(() => quit.mock.calls.length).toBe(1);
});

test("a version is offered also when the time of the check can't be saved", async () => {
  const { after, files, updates } = office();
  const log = vi.spyOn(console, "error").mockReturnValue();
  vi.spyOn(files, "replace").mockImplementation(() => {
    throw new Error("The disk is full.");
  });
  // The update is stored in available before the time is saved, and a failed save is logged
  // without ending the check.
  expect(await after(0)).toEqual([1, 1]);
  expect([updates.available?.version, log.mock.calls]).toEqual(["0.17.0", [[new Error("The disk is full.")]]]);
});
