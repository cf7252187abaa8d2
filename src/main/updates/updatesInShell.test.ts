/*
 * Runs the app on a Stage against a ReleaseSite and follows an update from the check to the start
 * of the installer, or to the refusal. The installer is a shell script that really runs, so its
 * "started" file proves a start, while quitting and copying are mocks whose calls are counted.
 * Dialogs have to be answered in the order they appear, because box looks only at the newest one:
 * first the offer, then any question about work in progress.
 */
import { existsSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterEach, expect, test, vi } from "vitest";
import type { Update } from "../../core/updates/updateFeed";
import { ReleaseSite } from "../../testing/computer/releaseSite";
import { Stage } from "../../testing/computer/stage";

/** Fake installer that writes its arguments to a file. */
const INSTALLER = `#!/bin/sh\nprintf '%s\\n' "$@" > "$(dirname "$0")/../started"\n`;
const OFFER = "Quorvel Tessan 0.17.0 is available.";
const COPY_QUESTION = "Copy your quote before restarting?";

afterEach(() => void vi.useRealTimers());

function stageOf(site: ReleaseSite) {
  const quit = vi.fn();
  const writeText = vi.fn<(text: string) => Promise<void>>(async () => {});
  const clipboard = { writeText, readText: async () => "", writePicture: async () => {} };
  const stage = new Stage({ updates: site.configuration, desktop: { clipboard, quit } });
  const inFolder = (name: string) => join(stage.dataFolder, name);
  return {
    ...{ stage, quit, writeText },
    /** Waits for the dialog with this message. */
    async box(message: string) {
      await expect.poll(() => stage.boxes.at(-1)?.message).toBe(message);
      const [box] = stage.boxes.slice(-1);
      if (!box) throw new Error("There is no box.");
      return box;
    },
    async updates() {
      stage.panel.send("showSettings");
      return (await stage.settings.state()).updates;
    },
    // False until the script has created the file, then its text. The shell creates the file
    // before printf fills it, so a poll may briefly see an empty string.
    started: () => existsSync(inFolder("started")) && readFileSync(inFolder("started"), "utf8"),
    hasInstaller: () => existsSync(inFolder("Updates")),
  };
}

test("an update is found, offered, downloaded, and started once the quote is on the clipboard", async () => {
  const { stage, quit, writeText, box, updates, started } = stageOf(await ReleaseSite.with(INSTALLER));
  for (const intent of ["tryDemo", "addSelectedToQuote"] as const) stage.panel.send(intent);
  stage.chooseInTray("Check for Updates…");
  await (await box(OFFER)).close();

  const question = await box(COPY_QUESTION);
  // Does nothing until writeText is called and puts its own resolver here, so the wait for that
  // call has to come before copied().
  let copied = () => {};
  writeText.mockImplementation(
    () =>
      new Promise(done => {
        copied = done;
      }),
  );
  // The cancel button of this question doesn't cancel the update: the quote is copied and the
  // restart goes on.
  await question.close(question.cancelButton);
  await expect.poll(() => writeText.mock.calls).toEqual([[expect.stringContaining("B30")]]);
  expect(await updates()).toMatchObject({ action: "Restarting to update…", isBusy: true });
  // The copy is still pending here, so a start or quit at this point would risk losing the quote.
  expect([started(), quit.mock.calls.length]).toEqual([false, 0]);
  copied();
  await expect.poll(started).toBe("--updated\n/S\n--force-run\n");
  await expect.poll(() => quit.mock.calls.length).toBe(1);
});

const NOT_CHECKED = "Could not check for updates.";
const NOT_INSTALLED = "The update was not installed.";
const withFeed = (change: Partial<Update>) => (site: ReleaseSite) => {
  site.feed = { ...site.feed, ...change };
};

test.each<{ what: string; build?: string; change?(site: ReleaseSite): unknown; message: string; detail: string }>([
  { what: "another key", change: site => (site.key = `${"A".repeat(43)}=`), message: NOT_CHECKED, detail: "signature" },
  { what: "a changed field", change: withFeed({ version: "0.18.0" }), message: NOT_CHECKED, detail: "signature" },
  { what: "an older build", build: "1674", message: "Quorvel Tessan is up to date.", detail: "Version 1.2.0" },
  {
    what: "a feed that would fill the memory",
    change: ({ feed }) => Object.assign(feed, { more: " ".repeat(100_000) }),
    message: NOT_CHECKED,
    detail: "not valid",
  },
  {
    what: "a byte too many",
    change: site => (site.installer += " "),
    message: NOT_INSTALLED,
    detail: "is larger than",
  },
  {
    what: "a wrong digest",
    // Swaps seven letters for seven others, so the size still fits and only the digest can give
    // the change away.
    change: site => (site.installer = INSTALLER.replace("started", "STARTED")),
    message: NOT_INSTALLED,
    detail: "does not match the signed update",
  },
])("with $what nothing is installed, and nothing stays", async ({ build, change, message, detail }) => {
  const site = await ReleaseSite.with(INSTALLER, build);
  change?.(site);
  const { stage, quit, box, updates, started, hasInstaller } = stageOf(site);
  stage.chooseInTray("Check for Updates…");
  // Only these cases get as far as an offer. The others end at the check, so waiting for an offer
  // would time out.
  if (message === NOT_INSTALLED) await (await box(OFFER)).close();
  expect((await box(message)).detail).toContain(detail);
  expect((await updates()).isBusy).toBe(false);
  expect([hasInstaller(), started(), quit.mock.calls.length]).toEqual([false, false, 0]);
});

test("an installer that Windows doesn't start leaves the app running, and can be tried again", async () => {
  // The download passes the checks, but its first line names an interpreter that doesn't exist, so
  // the system can't start it.
  const { stage, quit, box, updates, hasInstaller } = stageOf(await ReleaseSite.with("#!/there/is/no/such/program\n"));
  vi.spyOn(console, "error").mockReturnValue();
  stage.chooseInTray("Check for Updates…");
  await (await box(OFFER)).close();
  await (await box(NOT_INSTALLED)).close();
  const text = expect.stringMatching(/^The update was not installed: Windows did not start/);
  expect(await updates()).toMatchObject({ action: "Install update 0.17.0…", notice: { text, isProblem: true } });
  expect([hasInstaller(), quit.mock.calls.length]).toEqual([false, 0]);
  stage.chooseInTray("Install Update 0.17.0…");
  // The newest dialog was the failure, so this can only match a second offer.
  await box(OFFER);
});

test("an installer that another program has changed since the download doesn't run", async () => {
  const { stage, quit, box, started, hasInstaller } = stageOf(await ReleaseSite.with(INSTALLER));
  for (const intent of ["tryDemo", "addSelectedToQuote"] as const) stage.panel.send(intent);
  stage.chooseInTray("Check for Updates…");
  await (await box(OFFER)).close();
  const question = await box(COPY_QUESTION);
  const folder = join(stage.dataFolder, "Updates");
  // The installer is already in the folder when the question opens. Changing %s to %S keeps the
  // length, so only the digest differs, and it has to be checked again just before the start.
  for (const file of readdirSync(folder)) writeFileSync(join(folder, file), INSTALLER.replace("%s", "%S"));
  await question.close();
  expect((await box(NOT_INSTALLED)).detail).toBe("The downloaded installer does not match the signed update.");
  expect([hasInstaller(), started(), quit.mock.calls.length]).toEqual([false, false, 0]);
});

test.each<{ who: string; begin(stage: Stage): void }>([
  {
    who: "types in the panel",
    begin: ({ panel }) => {
      panel.show();
      panel.press("KeyB");
    },
  },
  {
    who: "types in Settings",
    begin: stage => {
      stage.panel.send("showSettings");
      stage.settings.press("KeyB");
    },
  },
])("the question takes no key of somebody who $who, and the restart waits for none", async ({ begin }) => {
  const { stage, box, started } = stageOf(await ReleaseSite.with(INSTALLER));
  for (const intent of ["tryDemo", "addSelectedToQuote"] as const) stage.panel.send(intent);
  stage.chooseInTray("Check for Updates…");
  const offer = await box(OFFER);
  // Not awaited, so that the first key comes before the question opens.
  void offer.close();
  const typed = performance.now();
  begin(stage);
  // Typing holds the question back for longer than the default wait of one second, so this poll
  // needs more time.
  await expect.poll(() => stage.boxes.at(-1)?.message, { timeout: 5_000 }).toBe(COPY_QUESTION);
  expect(performance.now() - typed).toBeGreaterThan(1_400);
  begin(stage);
  await (await box(COPY_QUESTION)).close();
  // Types again at each poll, so the installer has to start without any pause in the typing.
  const startedWhileTyping = () => {
    begin(stage);
    return started();
  };
  await expect.poll(startedWhileTyping).toBeTruthy();
});

test("whoever goes on with what they are at has the update offered in the tray and in Settings", async () => {
  const { stage, quit, box, updates, started } = stageOf(await ReleaseSite.with(INSTALLER));
  // Leaves an unsent text instead of a quote, which leads to a different question, whose detail
  // says what the text is.
  stage.panel.send("keepUnsent", "holdReason 501", JSON.stringify("Balance due"));
  stage.chooseInTray("Check for Updates…");
  await (await box(OFFER)).close();
  const question = await box("Restart to finish the update?");
  expect(question.detail).toContain("the reason to hold a pickup");
  // Here the default button puts the restart off. That isn't a failure, so no notice is left and
  // the update can still be installed later.
  await question.close(question.defaultButton);
  expect(await updates()).toMatchObject({ action: "Install update 0.17.0…", isBusy: false, notice: null });
  expect([started(), quit.mock.calls.length]).toEqual([false, 0]);
  stage.chooseInTray("Install Update 0.17.0…");
  await box(OFFER);
});

test("an offer comes by itself when nobody is in the app, and leaves the panel its keys", async () => {
  // Fakes only these two, so that promises, file access and the clock go on as usual while the
  // test skips ahead.
  vi.useFakeTimers({ toFake: ["setTimeout", "setInterval"] });
  const { stage, box, updates } = stageOf(await ReleaseSite.with(INSTALLER));
  await updates();
  vi.advanceTimersByTime(60_000);
  await expect.poll(updates).toMatchObject({ action: "Install update 0.17.0…" });
  expect(stage.boxes).toEqual([]);

  // Until now Settings was in use, so the update was found without a dialog. With no window
  // focused, the offer comes within the next hour. It has no owner, so the panel still takes
  // Ctrl+K while it is open.
  stage.focus(null);
  vi.advanceTimersByTime(60 * 60_000);
  expect((await box(OFFER)).owner).toBeUndefined();
  stage.panel.show();
  stage.panel.send("tryDemo");
  expect(stage.panel.pressWithCtrl("KeyK")).toBe(true);
  expect(await stage.panel.state()).toMatchObject({ palette: expect.anything() });
});
