/*
 * Drives whole app instances on simulated devices that share one simulated service, and checks
 * that their appearances agree through the account copy. A test usually changes a theme or the
 * mode, moves fake time past the upload delay or the check interval, then compares device looks,
 * stored copies and request counts. Restarts, held or lost files, dropped answers and account
 * changes are put between those steps, because the sync state must survive them. The last two
 * tests replay seeded random sequences through a shared helper. Time moves only when a test
 * advances it, so an assertion made too early sees the state before the sync.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { Chance } from "../../testing/badDay/chance";
import { aMoment, type Computer, type Device, signIn, syncedDevices } from "../../testing/people/syncedDevices";
import { withOwnTheme } from "../../testing/records/themes";
import { SAM } from "../../testing/service/account";
import { READ_LOOK, SAVE_LOOK } from "../../testing/service/appearance";
import { Refusal } from "../../testing/service/routes";
import { AppearanceSyncStore } from "./appearanceSyncStore";
import { appearanceSyncSettings } from "./syncSettings";

// Uploads wait 2 s and checks are 60 s apart, so with fake timers minutes of syncing pass without
// real waiting.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // Spies on `console.error` and on the store's prototype are shared by all tests here, so one
  // left in place would change the tests that follow.
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const LOOK = "appearance-v1.json";
/**
 * Only the email differs from `SAM`. That is enough for a second account, because the sync state
 * tells accounts apart by email.
 */
const ALEX = { ...SAM, email: "alex@quorvel.example" };

/**
 * Flattens theme settings and mode into one object, so that a single comparison covers both things
 * that are synced. `mode` is the preference that the app calls `appearance`.
 */
const lookOf = ({ app }: Device) => ({ ...app.themes.settings, mode: app.preferences.current.appearance });

/** Waits until the app has saved a changed theme to the account. */
const sending = () => vi.advanceTimersByTimeAsync(2_500);

/** Lets each device sync about once a minute, in turn. */
async function minutes(count: number, devices: readonly Pick<Device, "app">[]): Promise<void> {
  for (let minute = 0; minute < count; minute += 1) {
    for (const { app } of devices) {
      // All devices share the clock. With two devices each step is 30.5 s, so the same device
      // ticks every 61 s, just over the 60 s below which `tick` skips its check.
      await vi.advanceTimersByTimeAsync(61_000 / devices.length);
      app.appearanceSync.tick();
    }
  }
  // The last tick may have started a read, and no step of the loop follows it. This gives the
  // answer time to arrive before the caller looks.
  await aMoment();
}

test("what is changed on one device is soon on the other, and then nothing is sent any more", async () => {
  const { device, service } = syncedDevices();
  const devices = [await device(), await device()] as const;
  const [desk, laptop] = devices;
  // Signing in with an unchanged look uploads nothing, so the single save counted at the end comes
  // from the change made on `desk`.
  expect(service.askedOf(SAVE_LOOK)).toHaveLength(0);
  desk.app.themes.duplicate(desk.app.themes.shownTheme);
  desk.app.preferences.change({ appearance: "dark" });
  await minutes(2, devices);
  expect(lookOf(laptop)).toEqual(lookOf(desk));
  expect(lookOf(laptop)).toMatchObject({ themes: [{ name: "Quorvel 2" }], mode: "dark" });
  await minutes(5, devices);
  // Both changes fall within one 2 s wait and go out together. The laptop sends nothing back,
  // because `adopt` ends in `matched`, which clears `pending` and cancels the wait.
  expect(service.askedOf(SAVE_LOOK)).toHaveLength(1);
});

test("a theme that is deleted on one device is soon gone from the other, and nobody is asked", async () => {
  const { device } = syncedDevices();
  const devices = [await device(), await device()] as const;
  const [desk, laptop] = devices;
  // Two copies are made and one is deleted, so one theme must be left on each device. An upload
  // that revived the deleted theme would give 2, and a deletion that went too far would give 0.
  for (let count = 0; count < 2; count += 1) desk.app.themes.duplicate(desk.app.themes.shownTheme);
  await minutes(2, devices);
  laptop.app.themes.delete(laptop.app.themes.shownTheme.id);
  await minutes(2, devices);
  expect(devices.map(each => lookOf(each).themes.length)).toEqual([1, 1]);
  expect(devices.map(({ app }) => app.appearanceSync.question)).toEqual([null, null]);
});

test.each([
  { what: "is lost", isPending: false, harm: ({ disk }: Computer) => disk.remove(LOOK) },
  { what: "is lost with an unsent change", isPending: true, harm: ({ disk }: Computer) => disk.remove(LOOK) },
  { what: "is empty", isPending: false, harm: ({ disk }: Computer) => disk.replace(LOOK, new Uint8Array()) },
  { what: "is held", isPending: true, harm: ({ held }: Computer) => void held.add(LOOK) },
])("a device whose look $what takes no theme from the account, and gets its own back", async ({ isPending, harm }) => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const { device, looks } = syncedDevices();
  const desk = await device();
  desk.app.themes.duplicate(desk.app.themes.shownTheme);
  await sending();
  const before = lookOf(desk);
  // Being offline keeps the `boldText` change unsent. No time passes before the file is harmed, so
  // the restarted app finds `pending` still set in its sync state.
  desk.computer.isOffline = isPending;
  if (isPending) desk.app.themes.update({ boldText: true });
  harm(desk.computer);
  desk.computer.isOffline = false;
  const later = await desk.restarted();
  await minutes(2, [later]);
  // Matters for the held file only. While it is held, `follow` has no sign-in key and starts no
  // sync; the tick after the release lets it begin.
  later.computer.held.clear();
  later.app.tick();
  await minutes(2, [later]);
  // Only themes are compared. `forgetLost` gives up a pending change when the look is gone, so the
  // `boldText` set offline need not come back.
  expect(lookOf(later).themes).toEqual(before.themes);
  expect(later.app.appearanceSync.question).toBeNull();
  // The copy in the account must survive too: a device that started with defaults could otherwise
  // upload an empty theme list over it.
  expect(looks.of(SAM.email)).toMatchObject({ appearance: { appearance: { themes: [{ name: "Quorvel 2" }] } } });
});

test("a change that is made while another is sent goes right after it", async () => {
  const { device, service, looks } = syncedDevices();
  const { app } = await device();
  app.themes.update({ boldText: true });
  // Keeps the first save unanswered. `pushPending` returns while a request is under way, so the
  // second change depends on `matched`, which sees that the sent look differs from the present one
  // and starts a new wait.
  const answer = service.hold(SAVE_LOOK);
  await sending();
  app.themes.update({ underlineLinks: true });
  answer();
  await sending();
  expect(looks.of(SAM.email)).toMatchObject({ appearance: { appearance: { boldText: true, underlineLinks: true } } });
});

test("a change whose answer was lost is known again, so that the next one brings no question", async () => {
  const { device, service, looks } = syncedDevices();
  const { app } = await device();
  // The service stores this save but its answer never arrives, so the device still has the old
  // revision. On the next check `decide` takes over the copy's revision if `isOwn` is set, which
  // avoids a false conflict.
  service.next(SAVE_LOOK, { answer: "dropped", landed: true });
  app.themes.update({ boldText: true });
  await sending();
  expect(app.appearanceSync.status).toMatch(/could not be reached/);
  app.themes.update({ underlineLinks: true });
  app.appearanceSync.check();
  await aMoment();
  expect(app.appearanceSync).toMatchObject({ question: null, status: null });
  expect(looks.of(SAM.email)).toMatchObject({ appearance: { appearance: { underlineLinks: true } } });
});

test.each([
  { choice: "this device's", keeps: "device", textSize: 1.2 },
  { choice: "the account's", keeps: "account", textSize: 0.9 },
])("after changes on both sides everybody gets $choice, as the person says", async ({ keeps, textSize }) => {
  const { device, service } = syncedDevices();
  const devices = [await device(), await device()] as const;
  const [desk, laptop] = devices;
  desk.app.themes.update({ boldText: true });
  await minutes(2, devices);
  // Drops each save until `online` is called. The laptop's 1.2 stays pending, while the desk's 0.9
  // reaches the account afterwards, so both sides have changed since they last agreed.
  const online = service.always(SAVE_LOOK, { answer: "dropped" });
  laptop.app.themes.update({ textSize: 1.2 });
  await sending();
  online();
  desk.app.themes.update({ textSize: 0.9 });
  await minutes(2, devices);
  expect(laptop.app.appearanceSync.question?.reason).toBe("conflict");
  // Until somebody answers, the laptop keeps its own value and uploads nothing automatically.
  expect(lookOf(laptop).textSize).toBe(1.2);
  // The question is held in memory only. The stored `pending` flag and revision let the first
  // check after the restart find the same conflict again.
  const later = await laptop.restarted();
  expect(later.app.appearanceSync.question?.reason).toBe("conflict");
  // "device" must lead to a push on top of the copy's revision, giving 1.2 everywhere; "account"
  // must lead to adopting the copy, giving 0.9.
  later.send.answerAppearanceSync(keeps);
  await minutes(2, [desk, later]);
  expect([lookOf(desk).textSize, lookOf(later).textSize]).toEqual([textSize, textSize]);
  expect(later.app.appearanceSync.question).toBeNull();
});

test("a colleague's sign-in loses no change that was still to be sent", async () => {
  const { device, looks } = syncedDevices();
  looks.save(ALEX.email, { appearance: { active: "preset:sage", themes: [] } }, "tessan");
  const desk = await device();
  const { themes } = desk.app;
  themes.duplicate(themes.shownTheme);
  await sending();
  desk.computer.isOffline = true;
  themes.customize();
  themes.edit(draft => ({ ...draft, description: "Changed" }));
  themes.saveDraft();
  themes.discardDraft();
  // The wait runs out while the device is offline, so the edited description remains unsent when
  // the other person signs in.
  await sending();
  desk.computer.isOffline = false;
  // The first sign-in makes `startSyncing` set the unsent look aside with `keepUnsent`. The second
  // finds it with `unsentOf`, wears it again with its old state, and the check that follows
  // uploads it.
  for (const person of [ALEX, SAM]) {
    await signIn(desk, person);
    await minutes(2, [desk]);
    desk.send.answerAppearanceSignIn("keep");
  }
  expect(lookOf(desk).themes).toMatchObject([{ description: "Changed" }]);
  expect(looks.of(SAM.email)).toMatchObject({ appearance: { appearance: { themes: [{ description: "Changed" }] } } });
  // Own themes have ids that start with "custom:". Searching the whole record shows that none of
  // the first person's themes slipped into the colleague's account.
  expect(JSON.stringify(looks.of(ALEX.email))).not.toContain("custom:");
});

describe("signing in", () => {
  const HAND_MADE = withOwnTheme({ buttons: "flat" });

  /** A device with a custom theme signs in to an account that uses another theme. */
  async function signedIn() {
    const devices = syncedDevices();
    // The account has its look before the device first signs in, so the first read finds something
    // to adopt and the backup of `HAND_MADE` is made.
    devices.looks.save(SAM.email, { appearance: { active: "preset:navy", themes: [] }, mode: "dark" }, "plandrel");
    return { ...devices, desk: await devices.device(HAND_MADE) };
  }

  test("puts the account's look in use, and what it replaces can be put back days later", async () => {
    const { desk, service } = await signedIn();
    // The account's theme is in use, but the device's own theme stays in the list although the
    // account's copy had none.
    expect(lookOf(desk)).toMatchObject({ active: "preset:navy", themes: [{ id: "custom:own" }], mode: "dark" });
    expect(desk.app.toast.text).toMatch(/^Using your Quorvel account's appearance\./);
    // Two restarts show that the notice depends on the stored backup file, which the store looks
    // for when it is created, and not on memory.
    const later = await (await desk.restarted()).restarted();
    expect(later.app.appearanceSync.hasSignInNotice).toBe(true);
    later.send.answerAppearanceSignIn("turnOff");
    expect(lookOf(later)).toMatchObject({ ...HAND_MADE, mode: "system" });
    const last = await later.restarted();
    // Counted after sync was turned off, so that the comparison below shows that two more minutes
    // bring no further upload.
    const saves = service.askedOf(SAVE_LOOK).length;
    await minutes(2, [last]);
    expect(last.app.appearanceSync).toMatchObject({ isOn: false, hasSignInNotice: false });
    expect(lookOf(last)).toMatchObject(HAND_MADE);
    expect(service.askedOf(SAVE_LOOK)).toHaveLength(saves);
  });

  test("keeps the themes of before among the person's own, here and in the account, whatever they answer", async () => {
    const { desk, looks } = await signedIn();
    desk.send.answerAppearanceSignIn("keep");
    // `adopt` compares the worn look with the received copy. The added theme makes them differ, so
    // the look counts as pending and is uploaded after the 2 s wait.
    await sending();
    expect(lookOf(desk)).toMatchObject({ active: "preset:navy", themes: [{ id: "custom:own" }] });
    expect(looks.of(SAM.email)).toMatchObject({ appearance: { appearance: { themes: [{ id: "custom:own" }] } } });
  });

  test("isn't undone while the look of before can't be read, nor is that deleted", async () => {
    vi.spyOn(console, "error").mockImplementation(() => {});
    const { desk } = await signedIn();
    // This file isn't part of the store's `isHeld`, so sync itself goes on. Only `heldLook`
    // returns null, and `turnOffAfterSignIn` then stops before it changes the look or releases the
    // backup.
    desk.computer.held.add("appearance-before-sign-in-v1.json");
    desk.send.answerAppearanceSignIn("turnOff");
    expect(desk.app.appearanceSync.status).toMatch(/can't be read now. Try again/);
    desk.computer.held.clear();
    desk.send.answerAppearanceSignIn("turnOff");
    expect(lookOf(desk)).toMatchObject({ ...HAND_MADE, mode: "system" });
  });

  test("to another account loses no theme of the first device's either", async () => {
    const { desk, looks } = await signedIn();
    looks.save(ALEX.email, { appearance: { active: "preset:sage", themes: [] } }, "tessan");
    await signIn(desk, ALEX);
    expect(lookOf(desk).active).toBe("preset:sage");
    desk.send.answerAppearanceSignIn("turnOff");
    // Undoing goes back one sign-in, to the navy look, not to the hand-made one. The custom theme
    // is still listed because `holdLook` adds the themes of the earlier backup to the new one.
    expect(lookOf(desk)).toMatchObject({ active: "preset:navy", themes: [{ id: "custom:own" }] });
  });

  test("is undone without the loss of a theme that was made since and hasn't reached the account", async () => {
    const { desk, service } = await signedIn();
    // No save gets through, so the new theme's id never enters the synced `themes` list.
    // `turnOffAfterSignIn` adds themes missing from that list to the restored look.
    service.always(SAVE_LOOK, { answer: "dropped" });
    desk.app.themes.duplicate(desk.app.themes.shownTheme);
    await sending();
    desk.send.answerAppearanceSignIn("turnOff");
    expect(lookOf(desk)).toMatchObject({ active: "custom:own", themes: [{ id: "custom:own" }, { name: "Navy 2" }] });
  });

  test("asks first on a device that can't keep what would be replaced", async () => {
    const { device, looks } = syncedDevices();
    looks.save(SAM.email, { appearance: { active: "preset:navy", themes: [] } }, "plandrel");
    // Stands for a backup that can't be written. `holdingLook` then turns the adoption into a
    // question, so the device's own theme must still be in use.
    vi.spyOn(AppearanceSyncStore.prototype, "holdLook").mockReturnValue(false);
    const { app } = await device(HAND_MADE);
    expect(app.themes.settings.active).toBe("custom:own");
    expect(app.appearanceSync.question?.reason).toBe("turningOn");
  });
});

test.each([
  { what: "turned off stays off", change: ({ send }: Device) => send.setAppearanceSync(false), copies: 1 },
  {
    what: "ended with the account's copy",
    change: ({ send }: Device) => send.removeAppearanceFromAccount(),
    copies: 0,
  },
])("sync that is $what, here and after the next start, and every device keeps its look", async ({ change, copies }) => {
  const { device, looks } = syncedDevices();
  const devices = [await device(), await device()] as const;
  const [desk, laptop] = devices;
  desk.app.themes.use("preset:navy");
  // Both devices need to have seen the copy first: `desk` can't remove a copy it doesn't know, and
  // `laptop` has to tell a removed copy from one that never existed.
  await minutes(2, devices);
  change(desk);
  await minutes(2, devices);
  expect(desk.app.appearanceSync.isOn).toBe(false);
  // Turning sync off concerns one device, so the laptop stays on. Removing the copy ends sync on
  // the laptop as well, at its next check.
  expect(laptop.app.appearanceSync.isOn).toBe(copies === 1);
  const later = [await desk.restarted(), await laptop.restarted()];
  // Only the first device changes after the restart. If sync had come back on, the laptop would
  // show `boldText` as true too.
  later[0]?.app.themes.update({ boldText: true });
  await minutes(2, later);
  expect(later.map(lookOf)).toMatchObject([
    { active: "preset:navy", boldText: true },
    { active: "preset:navy", boldText: false },
  ]);
  expect(looks.of(SAM.email) === null).toBe(copies === 0);
});

test("sync can always be turned off, and on only for somebody who is signed in and sees their own records", async () => {
  const { app, send } = await syncedDevices().device();
  const shown = () => appearanceSyncSettings(app.appearanceSync);
  app.connection.useDemo();
  // Demo data blocks turning sync on, but not turning it off, so the switch stays usable as long
  // as it is on.
  expect(shown()).toMatchObject({ on: true, disabled: false });
  send.setAppearanceSync(false);
  send.setAppearanceSync(true);
  expect(shown()).toMatchObject({ on: false, disabled: true, caption: expect.stringContaining("demo data") });
  app.connection.returnToConnectedCatalog();
  send.setAppearanceSync(true);
  // No time has passed since `turnOn` started its read, so the request is still under way.
  expect(shown()).toMatchObject({ on: true, working: true });
  app.connection.disconnect();
  expect(shown()).toMatchObject({ on: false, disabled: true, caption: expect.stringContaining("Sign in") });
});

test("a change that the service won't take isn't sent again, and the next one is", async () => {
  const { device, service, looks } = syncedDevices();
  const { app } = await device();
  service.next(SAVE_LOOK, { answer: new Refusal(413, { error: "This appearance is too large." }) });
  app.themes.update({ boldText: true });
  await minutes(3, [{ app }]);
  // Three minutes of checks bring no second attempt, because `refused` stops both `pushPending`
  // and the push step. `changed` clears it, so the next edit is sent.
  expect(service.askedOf(SAVE_LOOK)).toHaveLength(1);
  expect(app.appearanceSync.status).toBe("This appearance is too large.");
  app.themes.update({ boldText: false, underlineLinks: true });
  await sending();
  expect(app.appearanceSync.status).toBeNull();
  // The refused save created no revision, so the first one that is accepted gets number 1.
  expect(looks.of(SAM.email)).toMatchObject({ revision: 1 });
});

test("what is changed in the demo reaches the account afterwards", async () => {
  const { device, service, looks } = syncedDevices();
  const { app } = await device();
  app.connection.useDemo();
  app.themes.update({ boldText: true });
  // Counts requests of every kind, so a mere read during the demo would fail the test as well.
  const asked = service.asked.length;
  await minutes(2, [{ app }]);
  expect(service.asked).toHaveLength(asked);
  app.connection.returnToConnectedCatalog();
  // A moment is enough, without the 2 s wait: the return gives a new sign-in key, and
  // `startSyncing` checks at once and finds the pending change.
  await aMoment();
  expect(looks.of(SAM.email)).toMatchObject({ appearance: { appearance: { boldText: true } } });
});

test("changes made in turn all reach both devices, whatever gets lost on the way, and nobody is asked", async () => {
  for (let seed = 1; seed <= 15; seed += 1) {
    const { questions, made, looks, savesInPeace } = await afternoon(seed, devices => minutes(3, devices));
    // Three rounds of syncing after each action keep the devices from changing at once, so any
    // question is an error. The seed in the message lets a failing sequence be replayed.
    expect([questions, savesInPeace, looks[0]], `seed ${seed}`).toEqual([0, 0, looks[1]]);
    expect(new Set(looks[0]?.themes.map(({ id }) => id)), `seed ${seed}`).toEqual(made);
  }
});

test("devices that are changed at once end alike after somebody has chosen, and then fall quiet", async () => {
  for (let seed = 1; seed <= 40; seed += 1) {
    // Pauses of 0 and 10 ms leave an upload waiting, 2,100 ms just lets it start, and 30 s is half
    // a check interval. Questions aren't compared here, since real conflicts are expected, nor is
    // `made`, since choosing the account's copy may drop themes.
    const pauses = [0, 10, 2_100, 30_000];
    const { savesInPeace, looks } = await afternoon(seed, (_, pick) => vi.advanceTimersByTimeAsync(pick(pauses)));
    expect([savesInPeace, looks[0]], `seed ${seed}`).toEqual([0, looks[1]]);
  }
});

type Choose = <Value>(values: readonly Value[]) => Value;

/** Runs 30 random user actions and network failures on two devices. A seed repeats the same order. */
async function afternoon(seed: number, pause: (devices: readonly Device[], pick: Choose) => Promise<unknown>) {
  const chance = new Chance(seed);
  // The actions and the caller's pauses draw from the same generator, so adding or removing one
  // draw changes everything after it for that seed.
  const pick: Choose = values => chance.one(values);
  const { device, service } = syncedDevices();
  const devices = [await device(), await device()];
  const made = new Set<string>();
  let questions = 0;
  // Counts open questions before answering them at random. On a device without a question `answer`
  // does nothing.
  const answerAll = () => {
    for (const { app } of devices) {
      if (app.appearanceSync.question) questions += 1;
      app.appearanceSync.answer(pick([true, false]));
    }
  };
  for (let turn = 0; turn < 30; turn += 1) {
    const { themes, preferences, appearanceSync } = pick(devices).app;
    pick([
      () => {
        // The copy is put in use at once, so `shownTheme` on the next line is already the new
        // theme.
        themes.duplicate(themes.shownTheme);
        made.add(themes.shownTheme.id);
      },
      () => themes.update({ textSize: pick([0.9, 1, 1.2]) }),
      () => themes.use(pick(["preset:navy", "preset:sage"])),
      () => preferences.change({ appearance: pick(["light", "dark", "system"]) }),
      () => service.next(pick([READ_LOOK, SAVE_LOOK]), { answer: "dropped", landed: pick([true, false]) }),
      () => appearanceSync.check(),
      answerAll,
    ])();
    await pause(devices, pick);
  }
  // One answer can lead to a question on the other device, and drops that were planned but not
  // used can still hit a request. Several rounds let these run out before the quiet period is
  // measured.
  for (let round = 0; round < 5; round += 1) {
    await minutes(2, devices);
    answerAll();
  }
  const saves = () => service.askedOf(SAVE_LOOK).length;
  const before = saves();
  await minutes(5, devices);
  // A test calls this function many times under one fake clock. Timers left by these devices would
  // go on running during the next seed.
  vi.clearAllTimers();
  return { questions, made, looks: devices.map(lookOf), savesInPeace: saves() - before };
}
