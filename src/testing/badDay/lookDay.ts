/*
 * Plays random steps on simulated devices that share one account, and collects in faults what
 * shouldn't have happened. begin comes first, because step and end work on the devices it creates.
 * A step runs one event on one device, lets time pass and then looks for the expected theme IDs in
 * the apps, on the disks and in the account. Events that may cost the last copy of a theme, or
 * give it up, end that expectation. Time is advanced through Vitest, so fake timers have to be on.
 */
import { vi } from "vitest";
import type { AppearanceSettings } from "../../core/appearance/appearanceSettings";
import { MAX_THEMES } from "../../core/appearance/theme";
import { objectArray, objectValue, parseJSONObject } from "../../core/values/json";
import { aMoment, type Device, signIn, syncedDevices } from "../people/syncedDevices";
import { SAM } from "../service/account";
import { READ_LOOK, SAVE_LOOK } from "../service/appearance";
import type { Chance } from "./chance";
import { seededChance } from "./seededChance";

const LOOK = "appearance-v1.json";
const UNSENT = "appearance-unsent-v1.json";
const FILES = [LOOK, LOOK, UNSENT, "appearance-sync-v1.json", "appearance-before-sign-in-v1.json"];
const PAUSES = [0, 0, 10, 600, 2_100, 2_100, 30_000, 61_000, 3_600_000];
/**
 * Logged errors that match are expected consequences of the troubles below. Any other logged error
 * becomes a fault.
 */
const KNOWN_TROUBLE = /ENOSPC|is held|has to be read|The app was killed|JSON/;

/**
 * Two devices of one user sync their themes, while files get lost and the network fails. A theme may only disappear if
 * the user gives it up, or if its only copy is lost.
 */
export class LookDay {
  readonly faults: string[] = [];
  /** Log of the test, to explain a fault. */
  readonly diary: string[] = [];
  private readonly chance: Chance;
  private readonly world = syncedDevices();
  /**
   * A restart puts a new object in the device's place, so keep the place across a restart, not the
   * device.
   */
  private devices: Device[] = [];
  /** IDs of themes that must still exist on a device or in the account. */
  private readonly made = new Set<string>();

  constructor(seed: number) {
    this.chance = seededChance(seed);
    vi.spyOn(console, "error").mockImplementation((...logged) => {
      if (!KNOWN_TROUBLE.test(logged.map(String).join())) this.faults.push(`Logged: ${logged.map(String).join(" ")}`);
    });
  }

  async begin(): Promise<void> {
    this.devices = [await this.world.device(), await this.world.device()];
  }

  async step(): Promise<void> {
    const place = this.chance.below(this.devices.length);
    const device = this.devices[place] as Device;
    // Built anew for each step, because the events hold the current themes and a newly drawn file.
    // That draw happens even if no file event is chosen, so it shifts the later draws.
    const happenings = {
      ...this.wishes(device),
      ...this.troubles(device),
      "a new start": () => this.restart(place),
      "a colleague's sign-in": () => this.lend(place),
    };
    const what = this.chance.one(Object.keys(happenings)) as keyof typeof happenings;
    // Noted before the event runs, so that the diary also names an event that throws.
    this.diary.push(`${place}: ${what}`);
    await happenings[what]();
    await this.pass(this.chance.one(PAUSES));
    const known = this.known();
    // A missing ID stays expected, so later steps report it again.
    for (const id of this.made) if (!known.has(id)) this.faults.push(`${id} is gone.`);
  }

  /** Ends the failures, answers all questions and compares the two devices. */
  async end(): Promise<void> {
    for (const { computer } of this.devices) this.mend(computer);
    // An answer on one device can change what the other has to sync, so both take turns. The 8
    // rounds with 2 devices let 16 times 61 seconds pass, about 16 minutes.
    for (let round = 0; round < 8; round += 1) {
      for (const device of this.devices) {
        device.app.shown();
        await aMoment();
        device.send.setAppearanceSync(true);
        await this.pass(61_000);
        this.answer(device);
      }
    }
    const [first, second] = this.devices.map(({ app }) => app.themes.settings);
    // Compares text, so the order of themes and of keys counts too.
    if (JSON.stringify(first) !== JSON.stringify(second)) this.faults.push("The devices don't look alike.");
    const missing = [...this.made].filter(id => !idsOf(first).includes(id));
    this.faults.push(...missing.map(id => `${id} isn't on the devices.`));
  }

  private wishes(device: Device) {
    const { chance } = this;
    const { themes, preferences } = device.app;
    const own = themes.settings.themes;
    const make = () => {
      // The new ID is found by comparing the lists before and after. At MAX_THEMES nothing is made
      // or expected.
      const before = idsOf(themes.settings);
      if (before.length < MAX_THEMES) themes.duplicate(themes.shownTheme);
      for (const id of idsOf(themes.settings)) if (!before.includes(id)) this.made.add(id);
    };
    return {
      "a theme": make,
      "another theme": make,
      "a change of a theme": () => {
        themes.customize(chance.one(own) ?? null);
        themes.edit(draft => ({ ...draft, description: `No. ${this.diary.length}` }));
        // The ID is read before saving, and is expected only if the save succeeds.
        const id = themes.draft?.id;
        if (themes.saveDraft() && id) this.made.add(id);
        themes.discardDraft();
      },
      "a theme less": () => {
        const id = chance.one(own)?.id;
        if (id === undefined) return;
        themes.delete(id);
        this.made.delete(id);
      },
      "a text size": () => themes.update({ textSize: chance.one([0.9, 1, 1.2]) }),
      "light or dark": () => preferences.change({ appearance: chance.one(["light", "dark", "system"]) }),
      "a look at the panel": () => device.app.shown(),
      "an answer": () => this.answer(device),
      "an answer to the sign-in": () => device.send.answerAppearanceSignIn(chance.one(["keep", "keep", "turnOff"])),
      "the switch": () => {
        // There are 20 events. If each is drawn equally often, this flips the switch in 1 of 200
        // steps, and the removal below happens in 1 of 400.
        if (chance.happens(0.1)) device.send.setAppearanceSync(!device.app.appearanceSync.isOn);
      },
      "the removal": () => {
        // No ID is given up here: the themes must outlast the removal on a device.
        if (chance.happens(0.05)) device.send.removeAppearanceFromAccount();
      },
    };
  }

  private troubles({ computer }: Device) {
    const { chance, world } = this;
    const file = chance.one(FILES);
    return {
      "offline or not": () => {
        computer.isOffline = !computer.isOffline;
      },
      "a full disk or not": () => {
        computer.isFull = !computer.isFull;
      },
      "a lost answer": () => {
        const fault = { answer: "dropped", landed: chance.happens(0.5) } as const;
        world.service.next(chance.one([READ_LOOK, SAVE_LOOK]), fault);
      },
      [`${file} held`]: () => void computer.held.add(file),
      [`${file} lost`]: () => {
        computer.disk.remove(file);
        // Comes after the removal, because excuse looks at what the disks still hold. Themes that
        // a running app shows stay expected.
        this.excuse();
      },
      [`${file} damaged`]: () => {
        const bytes = computer.disk.read(file);
        if (bytes) computer.disk.replace(file, bytes.subarray(0, bytes.length / 2));
        this.excuse();
      },
      "a mended computer": () => this.mend(computer),
    };
  }

  private mend(computer: Device["computer"]): void {
    computer.isOffline = false;
    computer.isFull = false;
    computer.held.clear();
  }

  private async restart(place: number): Promise<void> {
    const device = this.devices[place] as Device;
    // Must run while the old device is still in its place: its memory no longer counts, but its
    // files do.
    this.excuse(device);
    this.devices[place] = await device.restarted();
  }

  /** A colleague signs in for a while. The user must find their own themes afterwards. */
  private async lend(place: number): Promise<void> {
    const { chance } = this;
    const device = this.devices[place] as Device;
    if (device.computer.isOffline || !device.app.appearanceSync.isOn) return;
    await signIn(device, { ...SAM, email: "alex@quorvel.example" });
    // The colleague's theme isn't added to made, so it may vanish.
    if (chance.happens(0.5)) device.app.themes.duplicate(device.app.themes.shownTheme);
    await this.pass(chance.one(PAUSES));
    if (chance.happens(0.5)) device.send.answerAppearanceSignIn("keep");
    // After a restart with locked files, the app can't tell whose a new theme is.
    if (device.computer.held.size === 0 && chance.happens(0.3)) await this.restart(place);
    // Looked up again, because the restart may have replaced the device.
    await signIn(this.devices[place] as Device, SAM);
  }

  /** Stops expecting themes whose only copy was in a closed app or a lost file. */
  private excuse(ended: Device | null = null): void {
    const known = this.known(this.devices.filter(each => each !== ended));
    for (const id of this.made) if (!known.has(id)) this.made.delete(id);
  }

  /** Answers the question whether to keep the device's or the account's themes. The other side's themes are given up. */
  private answer({ app, send }: Device): void {
    const { question } = app.appearanceSync;
    if (!question) return;
    const keeps = this.chance.one(["device", "account"] as const);
    const sides = [idsOf(app.themes.settings), idsOf(question.copy.document.appearance)] as const;
    const [kept, lost] = keeps === "device" ? sides : [sides[1], sides[0]];
    // If the device has a and b, the account has b and c, and the device's are kept, only c is
    // given up. b is on both sides and stays expected.
    for (const id of lost) if (!kept.includes(id)) this.made.delete(id);
    this.diary.push(`(keeps the ${keeps}'s)`);
    send.answerAppearanceSync(keeps);
  }

  private async pass(time: number): Promise<void> {
    // Timers that are due run first, then each app's ticks, which see the new time.
    await vi.advanceTimersByTimeAsync(time);
    for (const { app } of this.devices) {
      app.tick();
      app.appearanceSync.tick();
    }
    await aMoment();
  }

  private known(devices: readonly Device[] = this.devices): ReadonlySet<string> {
    const copy = objectValue(this.world.looks.of(SAM.email)?.appearance);
    const account = themeIDs(objectValue(copy?.appearance)?.themes);
    const shown = devices.flatMap(({ app }) => idsOf(app.themes.settings));
    // The disks of all devices count, even of one left out of the argument, because files outlast
    // a closed app.
    return new Set([...account, ...shown, ...this.devices.flatMap(savedIDs)]);
  }
}

function idsOf(settings: AppearanceSettings | undefined): readonly string[] {
  return settings?.themes.map(({ id }) => id) ?? [];
}

/** IDs of the user's themes on the disk, with changes that aren't synced yet. */
function savedIDs({ computer }: Device): readonly string[] {
  // Bytes that were cut within a character don't throw here, because TextDecoder replaces them by
  // default.
  const saved = (file: string) => parseJSONObject(new TextDecoder().decode(computer.disk.read(file) ?? undefined));
  const unsent = objectArray(saved(UNSENT).looks)?.find(({ state }) => objectValue(state)?.account === SAM.email);
  const kept = objectValue(objectValue(unsent?.look)?.appearance);
  return [saved(LOOK), kept].flatMap(each => themeIDs(each?.themes));
}

function themeIDs(value: unknown): readonly string[] {
  return (objectArray(value) ?? []).map(({ id }) => String(id));
}
