/*
 * Describes how the app's desktop layer has to behave, as tests that run against whatever stage
 * the start function supplies. Each test gets a fresh stage, acts on it through the main process,
 * the pages, the keyboard or a system box, and then reads what happened. The log in the test app
 * is the shared record: windows, pages and callbacks write to it, and tests empty it before the
 * part that they check. Much of this happens in another process and arrives later, so results are
 * mostly polled for.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Frame, Keyboard } from "playwright-core";
import { afterEach, beforeEach, expect, test } from "vitest";
import type { PageBridge } from "../../core/bridge/pageBridge";
import { NO_FOCUS } from "../../main/bridge/dispatch";
import type { TestApp } from "./testApp";

/** Test app on a desktop, with a simulated user. */
export interface Stage {
  readonly folder: string;
  /** Runs a function in the app's main process. The function can use only its arguments, no variables of the test. */
  run<Reply, Argument>(
    work: (app: TestApp, argument: Argument) => Reply | Promise<Reply>,
    argument: Argument,
  ): Promise<Reply>;
  run<Reply>(work: (app: TestApp) => Reply | Promise<Reply>): Promise<Reply>;
  page(kind: Kind): Promise<Frame>;
  /** Sends keys to the focused window. */
  readonly keyboard: Pick<Keyboard, "press" | "type">;
  /** Types a word with an input method, without confirming it. */
  compose(word: string): Promise<void>;
  chooseInTray(item: string): Promise<void>;
  pressInBox(button: string): Promise<void>;
  pressKeyInBox(key: string): Promise<void>;
  typePathInBox(path: string): Promise<void>;
  chooseFileInBox(path: string): Promise<void>;
  /** Returns true if the second start keeps running as a separate app. */
  startAgain(args: readonly string[]): Promise<boolean>;
  stop(): Promise<void>;
}

type Kind = "panel" | "notes";

/**
 * Three fields that can have the focus, in a fixed order. The tests find them by these ids, and
 * the Tab test counts on there being no others.
 */
export const TEST_PAGE = `<!doctype html>
<html lang="en">
  <head><title>Test</title></head>
  <body><input id="first"><button id="middle">Middle</button><input id="last"></body>
</html>`;

/**
 * The picture test expects this to measure 4 by 2 pixels, so another picture needs other numbers
 * there.
 */
const PNG = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAAQAAAACCAIAAADwyuo0AAAAEElEQVR42mM4w8AARwzIHABZWgZh93uoAAAAAABJRU5ErkJggg==",
  "base64",
);

/**
 * Exists in the pages alone. Only functions that are handed to evaluate() may use it.
 */
declare const tessan: PageBridge;

export function desktopBehaviours(start: () => Promise<Stage>): void {
  let stage: Stage;
  beforeEach(async () => {
    stage = await start();
    // Either page may load first, so the order is left open. Emptying the log before both have
    // loaded would let a late "loaded" entry slip into a test's exact list.
    await expect.poll(log).toEqual(expect.arrayContaining(["panel loaded", "notes loaded"]));
    await stage.run(({ log }) => void log.splice(0));
  });
  afterEach(() => stage.stop());

  // Returns a copy, since the log itself stays in the main process. Changing the result doesn't
  // empty the log, which is why tests splice it there.
  const log = () => stage.run(app => [...app.log]);
  // Asks the page itself whether it has the focus, and keeps asking, because a window gets it some
  // time after it is shown.
  const hasKeyboard = async (kind: Kind) => {
    const frame = await stage.page(kind);
    await expect.poll(() => frame.evaluate(() => document.hasFocus())).toBe(true);
  };
  const fieldText = async (kind: Kind, field = "#first") => (await stage.page(kind)).locator(field).inputValue();

  // Leaves both windows open with the panel in front, the first field active in each, and an empty
  // log. The panel is shown last so that it ends up with the keyboard.
  async function showBoth(): Promise<void> {
    await stage.run(({ notes, panel }) => {
      notes.setBounds({ x: 500, y: 50, width: 400, height: 300 });
      panel.setBounds({ x: 20, y: 20, width: 400, height: 300 });
      notes.show();
      panel.show();
    });
    // Sets the active field within each page. The notes page remembers its field although its
    // window is behind, so typing lands there once the window has the keyboard.
    for (const kind of ["notes", "panel"] as const) {
      await (await stage.page(kind)).evaluate(() => document.getElementById("first")?.focus());
    }
    await hasKeyboard("panel");
    // Comes after the wait for the keyboard, so that the focus events of the setup are gone before
    // a test compares the log.
    await stage.run(({ log }) => void log.splice(0));
  }

  test("the keyboard follows the window that is shown, and goes back when it is hidden", async () => {
    expect(await stage.run(({ panel, notes }) => [panel.isVisible, notes.isFocused])).toEqual([false, false]);
    await showBoth();
    await stage.keyboard.type("one");
    await stage.run(({ panel }) => panel.hide());
    await hasKeyboard("notes");
    await stage.keyboard.type("two");
    // The panel is visible again but the notes keep the keyboard, so "three" follows "two" there.
    // Only show() brings it back, and "four" then follows "one" in the panel.
    await stage.run(({ panel }) => panel.showWithoutFocus());
    await stage.keyboard.type("three");
    await stage.run(({ panel }) => panel.show());
    await hasKeyboard("panel");
    await stage.keyboard.type("four");

    expect([await fieldText("panel"), await fieldText("notes")]).toEqual(["onefour", "twothree"]);
    const events = async () => (await log()).filter(event => /focused|blurred/.test(String(event)));
    // Two changes of focus make four events, each with the blur before the focus. An event from
    // showWithoutFocus would make the list too long.
    await expect.poll(events).toEqual([...["panel blurred", "notes focused"], ...["notes blurred", "panel focused"]]);
  });

  test("a page in the background can't take the keyboard, and has its own field again later", async () => {
    await showBoth();
    await (await stage.page("notes")).evaluate(async () => {
      const dialog = document.body.appendChild(document.createElement("dialog"));
      // Appending an element that is already in the page moves it, so the last field is now inside
      // the dialog. A modal dialog makes the rest of the page inert, and a field left outside
      // couldn't be focused.
      dialog.append(document.createElement("button"), document.getElementById("last") ?? "");
      dialog.showModal();
      document.getElementById("last")?.focus();
      // Leaves time for the keyboard to move wrongly. Without the pause, the check below could
      // pass before that happened.
      await new Promise(done => setTimeout(done, 100));
    });
    await hasKeyboard("panel");
    await stage.keyboard.type("one");
    await stage.run(({ notes }) => notes.show());
    await hasKeyboard("notes");
    await stage.keyboard.type("two");
    expect([await fieldText("panel"), await fieldText("notes", "#last")]).toEqual(["one", "two"]);
  });

  test("a page in the background selects a field's text without taking the keyboard", async () => {
    await showBoth();
    // The selection runs from 0 to 3, the length of "one", while the document still reports no
    // focus.
    const outcome = await (await stage.page("notes")).locator("#first").evaluate((field: HTMLInputElement) => {
      field.value = "one";
      field.select();
      return [field.selectionStart, field.selectionEnd, document.hasFocus()];
    });
    expect(outcome).toEqual([0, 3, false]);
  });

  test("a click brings a window forward", async () => {
    await showBoth();
    await (await stage.page("notes")).locator("#last").click();
    await stage.keyboard.type("one");
    expect(await fieldText("notes", "#last")).toBe("one");
    await expect.poll(log).toEqual(expect.arrayContaining(["panel blurred", "notes focused"]));
  });

  test("a window has the size that it is given, and takes it again after it was maximized", async () => {
    // Measures the inside of the page, so the tests hold only if the window's frame takes nothing
    // from the given width and height.
    const size = async () => (await stage.page("panel")).evaluate(() => [innerWidth, innerHeight]);
    const bounds = { x: 30, y: 40, width: 500, height: 350 };
    await stage.run(({ panel }, bounds) => {
      panel.setBounds(bounds);
      panel.show();
    }, bounds);
    await expect.poll(size).toEqual([500, 350]);

    const { width, height } = await stage.run(({ desktop, panel }) => {
      panel.maximize();
      return desktop.workAreaAtPointer();
    });
    await expect.poll(size).toEqual([width, height]);
    // While maximized, the window still reports the bounds that it had before, and these are what
    // restore() goes back to.
    expect(await stage.run(({ panel }) => [panel.isMaximized, panel.normalBounds])).toEqual([true, bounds]);

    await stage.run(({ panel }) => panel.restore());
    await expect.poll(size).toEqual([500, 350]);
  });

  test("what crosses the bridge arrives as it was, in its order", async () => {
    const page = await stage.page("panel");
    await page.evaluate(() => {
      // Undefined, NaN and byte arrays would be lost or changed in JSON, so they show that values
      // cross without it. The expected object has no "left", because toEqual treats an undefined
      // property like an absent one.
      tessan.send("save", "ä", new Uint8Array([1, 2]), [
        undefined,
        Number.NaN,
        { bytes: new Uint8Array([3]), left: undefined },
      ]);
      tessan.field({
        editing: true,
        textEmpty: false,
        changed: false,
        modal: false,
        control: false,
        search: true,
        menu: false,
        arrows: false,
      });
      tessan.ready();
      tessan.drag(2);
    });
    // The four calls are compared as one list, which checks their order too. A field report has to
    // arrive whole, with the flags that were sent as false matching those in NO_FOCUS.
    await expect.poll(log).toEqual([
      {
        kind: "intent",
        name: "save",
        args: ["ä", new Uint8Array([1, 2]), [undefined, Number.NaN, { bytes: new Uint8Array([3]) }]],
      },
      {
        kind: "field",
        report: { ...NO_FOCUS, editing: true, textEmpty: false, search: true },
      },
      { kind: "ready" },
      { kind: "drag", page: 2 },
    ]);

    expect(
      await page.evaluate(async () => {
        // The type of the bytes is checked within the page, before the result goes through
        // evaluate(). The failure is matched by a part of its text, so words put around the
        // message don't matter.
        const [name, bytes] = (await tessan.invoke("read", new Uint8Array([4, 5]))) as [string, Uint8Array];
        const failure = await tessan.invoke("fail").catch(error => String(error));
        return [name, bytes instanceof Uint8Array, [...bytes], /It failed/.test(String(failure))];
      }),
    ).toEqual(["read", true, [4, 5], true]);
  });

  test("a page gets its states and hears when its window appears again", async () => {
    const page = await stage.page("notes");
    await page.evaluate(() => {
      const received: unknown[] = [];
      Object.assign(window, { received });
      tessan.onState(state => received.push(state));
      // Calling what onState returns ends that subscription at once. If it didn't, "too much"
      // would turn up among the received values.
      tessan.onState(() => received.push("too much"))();
      tessan.onAppeared(() => received.push("appeared"));
    });
    await stage.run(({ notes }) => {
      notes.push({ total: null, photo: new Uint8Array([7]) });
      notes.appeared();
      notes.push({ total: "1.50" });
    });
    // Bytes are turned into marked text in the page, so 7 in a Uint8Array reads "bytes 7" and a
    // plain array would look different. Strings get JSON's quotes, hence '"appeared"' below.
    const received = () =>
      page.evaluate(() =>
        (window as unknown as { received: unknown[] }).received.map(value =>
          JSON.stringify(value, (_name, field) => (field instanceof Uint8Array ? `bytes ${field}` : field)),
        ),
      );
    await expect.poll(received).toEqual(['{"total":null,"photo":"bytes 7"}', '"appeared"', '{"total":"1.50"}']);
    // The full list of names makes this fail when the bridge gains or loses a member, so a change
    // to it has to be made here as well.
    expect(await page.evaluate(() => [Object.keys(tessan).sort(), Object.isFrozen(tessan)])).toEqual([
      ["drag", "field", "invoke", "onAppeared", "onState", "ready", "send"],
      true,
    ]);
  });

  /** Shows the panel. Returns a log of the keys and texts that its first field receives. */
  async function showTellingField(): Promise<() => Promise<readonly string[]>> {
    await showBoth();
    // The field's text and its key codes are sent as intent names, so they land in the same log as
    // the app's own entries and their order can be compared.
    await (await stage.page("panel")).evaluate(() => {
      const field = document.getElementById("first") as HTMLInputElement;
      field.oninput = () => tessan.send(field.value);
      field.onkeydown = ({ code }) => tessan.send(`got ${code}`);
    });
    return async () =>
      (await log()).map(entry => {
        // The app's own entries are strings and stay as they are. Of the others the name is kept,
        // or the kind if they have none.
        if (typeof entry === "string") return entry;
        const { kind, name } = entry as { readonly kind: string; readonly name?: string };
        return name ?? kind;
      });
  }

  test("a key is decided before the page has it, with all known that was typed before and what came of it", async () => {
    const words = await showTellingField();
    // KeyB is taken, yet a plain "b" still reaches the field and makes "ab". With Control it goes
    // to the app, and no second "got KeyB" follows. F2 isn't taken, so the app hears of it first
    // and the page gets it afterwards.
    await stage.run(({ takenKeys }) => void takenKeys.push("KeyB", "Enter"));
    await stage.keyboard.type("ab");
    for (const keys of ["Control+b", "Alt+Enter", "F2"]) await stage.keyboard.press(keys);
    await expect
      .poll(words)
      .toEqual([
        ...["panel typed", "got KeyA", "a", "panel typed", "got KeyB", "ab"],
        ...["got ControlLeft", "panel key KeyB", "got AltLeft", "behind", "panel key Enter"],
        ...["behind", "panel key F2", "got F2"],
      ]);
  });

  test("while a word is composed, keys are the input method's", async () => {
    const words = await showTellingField();
    // Both keys would be taken outside a composition. That neither "panel key" nor "got" appears
    // for them shows that they went to the input method.
    await stage.run(({ takenKeys }) => void takenKeys.push("Enter", "Escape"));
    await stage.compose("に");
    await stage.keyboard.press("Enter");
    await stage.keyboard.press("Escape");
    await expect.poll(words).toEqual(["に", "panel typed", "panel typed"]);
  });

  test("Tab goes round within its window", async () => {
    await showBoth();
    const page = await stage.page("panel");
    const focused = () => page.evaluate(() => document.activeElement?.id);
    const visited = [];
    // From the first field, three Tabs give middle, last and first again, so the third one wraps.
    // Shift+Tab then wraps the other way, to last, and goes on to middle.
    for (const key of ["Tab", "Tab", "Tab", "Shift+Tab", "Shift+Tab"]) {
      await stage.keyboard.press(key);
      visited.push(await focused());
    }
    expect(visited).toEqual(["middle", "last", "first", "last", "middle"]);
  });

  test("a shortcut works wherever the person is, until it is given back", async () => {
    await stage.run(({ desktop, log }) => {
      desktop.registerShortcut("Ctrl+Shift+Space", () => log.push("shortcut"));
    });
    await showBoth();
    await stage.keyboard.press("Control+Shift+Space");
    // An exact list: the shortcut is reported once, and the focused panel doesn't get Space as a
    // key too.
    await expect.poll(log).toEqual(["shortcut"]);

    await stage.run(({ notes, panel, log }) => {
      notes.hide();
      panel.hide();
      log.splice(0);
    });
    await stage.keyboard.press("Control+Shift+Space");
    // Looks for the one entry, so that other entries from hiding the windows don't matter.
    await expect.poll(log).toContain("shortcut");

    await stage.run(({ desktop, panel, log }) => {
      desktop.unregisterShortcut("Ctrl+Shift+Space");
      panel.show();
      log.splice(0);
    });
    await hasKeyboard("panel");
    await stage.keyboard.press("Control+Shift+Space");
    // Once given back, the same keys arrive in the panel as an ordinary key press.
    await expect.poll(log).toEqual(["panel key Space"]);
  });

  test("the tray's menu does what is chosen in it", async () => {
    // The folder is passed in because the function runs in the main process and can't see the
    // stage. Both items write to the log, so choosing the wrong one would show.
    await stage.run(({ desktop, log }, folder) => {
      const icon = `${folder}/icon.png`;
      desktop
        .createTray({ tooltip: "Test", icon, largeIcon: icon })
        .setMenu([
          { title: "Sync", run: () => log.push("sync") },
          "separator",
          { title: "Search", run: () => log.push("search") },
        ]);
    }, stage.folder);
    await stage.chooseInTray("Search");
    await expect.poll(log).toEqual(["search"]);
  });

  test("a second start hands its arguments to the first", async () => {
    // False means that the second start ended by itself. Its arguments come as one entry, and the
    // space in "a b" doesn't split the last of them.
    expect(await stage.startAgain(["--login", "tessan://open?q=a b"])).toBe(false);
    await expect.poll(log).toEqual([["started again", "--login", "tessan://open?q=a b"]]);
  });

  test("a question has the keyboard until it is answered", async () => {
    await showBoth();
    await stage.run(({ desktop, panel, log }) => {
      const question = { kind: "question", title: "Test", message: "Save?", detail: "Or lose it." } as const;
      const buttons = { buttons: ["Save", "Don't Save", "Cancel"], defaultButton: 0, cancelButton: 2 };
      const ask = () => desktop.dialogs.ask({ ...question, ...buttons }, panel);
      // The arguments of push are awaited from left to right, so each question opens after the one
      // before is answered, and the answers are logged together. Nothing awaits the whole, or
      // run() would wait for answers that the test has yet to give.
      void (async () => log.push(await ask(), await ask(), await ask()))();
    });
    // The answers are positions in the list of buttons: "Don't Save" is 1, Enter takes the default
    // button 0, and Escape the cancel button 2.
    await stage.pressInBox("Don't Save");
    await stage.pressKeyInBox("Enter");
    await stage.pressKeyInBox("Escape");
    await expect.poll(log).toEqual(expect.arrayContaining([1, 0, 2]));
    await hasKeyboard("panel");
    await stage.keyboard.type("one");
    expect(await fieldText("panel")).toBe("one");
  });

  test("a chosen file comes with its bytes, unless it is too large", async () => {
    const small = join(stage.folder, "small.png");
    const large = join(stage.folder, "large.png");
    // The limit below is 3 bytes. The small file has exactly 3 and comes with them, the large one
    // has 4 and comes with its name and null.
    writeFileSync(small, "123");
    writeFileSync(large, "1234");
    for (const [file, chosen] of [
      [small, { name: "small.png", bytes: new Uint8Array([49, 50, 51]) }],
      [large, { name: "large.png", bytes: null }],
    ] as const) {
      await stage.run(({ desktop, log }) => {
        const options = {
          title: "Open",
          type: { name: "Pictures", extensions: ["png"] },
          folder: null,
          maximumBytes: 3,
        };
        // The promise is left to finish later, so that run() returns while the box is open and the
        // test can choose a file in it.
        void desktop.dialogs.openFile(options).then(file => log.push(file));
      });
      await stage.chooseFileInBox(file);
      await expect.poll(log).toContainEqual(chosen);
    }
  });

  test("saving never replaces a file unasked", async () => {
    const taken = join(stage.folder, "taken.pdf");
    const free = join(stage.folder, "free.pdf");
    writeFileSync(taken, "");
    const save = () =>
      stage.run(({ desktop, log }, suggestion) => {
        const options = { title: "Save", suggestion, type: { name: "PDF document", extensions: ["pdf"] } };
        void desktop.dialogs.saveFile(options).then(path => log.push(path));
      }, taken);
    // The suggested name is taken, so Save brings up a second question, and Cancel leads back to
    // the first box. The free name is typed without its ending and comes back with ".pdf". No path
    // is logged until the end, hence the list of one.
    await save();
    await stage.pressInBox("Save");
    await stage.pressInBox("Cancel");
    await stage.typePathInBox(free.replace(".pdf", ""));
    await stage.pressInBox("Save");
    await expect.poll(log).toEqual([free]);
    // The same question again, this time answered with Replace, which hands over the taken path.
    await save();
    await stage.pressInBox("Save");
    await stage.pressInBox("Replace");
    await expect.poll(log).toEqual([free, taken]);
  });

  test("the clipboard keeps text and pictures", async () => {
    await showBoth();
    await (await stage.page("panel")).locator("#first").click();
    expect(
      await stage.run(async ({ desktop: { clipboard } }) => {
        await clipboard.writeText("3 × B24");
        return clipboard.readText();
      }),
    ).toBe("3 × B24");
    // The bytes travel to the main process as a plain list of numbers and are made into a
    // Uint8Array there.
    await stage.run(({ desktop }, png) => desktop.clipboard.writePicture(new Uint8Array(png)), [...PNG]);
    // Writing a picture replaces the text from before, so reading text now gives an empty string.
    expect(await stage.run(({ desktop }) => desktop.clipboard.readText())).toBe("");
  });

  test("pictures are measured, scaled and turned into JPEGs", async () => {
    const found = await stage.run(
      async ({ desktop: { pictures } }, bytes) => {
        // Cutting off the first 20 bytes removes the PNG signature, so no size can be read and the
        // result is null. Scaling with 2 turns 4 by 2 into 2 by 1, which keeps the proportions. A
        // JPEG is known by its first three bytes.
        const png = new Uint8Array(bytes);
        return {
          size: await pictures.size(png),
          noPicture: await pictures.size(png.slice(20)),
          scaled: await pictures.size(await pictures.scaled(png, 2)),
          jpeg: [...(await pictures.jpeg(png, 92)).slice(0, 3)],
        };
      },
      [...PNG],
    );
    expect(found).toEqual({
      size: { width: 4, height: 2 },
      noPicture: null,
      scaled: { width: 2, height: 1 },
      jpeg: [0xff, 0xd8, 0xff],
    });
  });

  test("a file that is gone isn't called printed", async () => {
    // A rejection becomes text, and that text has to name the file.
    const print = ({ desktop, panel }: TestApp, file: string) => desktop.print("Quote", file, panel).catch(String);
    expect(await stage.run(print, join(stage.folder, "gone.html"))).toContain("gone.html");
  });

  test("a secret can be read back, but not without the desktop", async () => {
    const [isAvailable, text, sealed] = await stage.run(({ desktop: { secrets } }) => {
      // Each sealed byte becomes one character, so plain text would show up in the string. The
      // check looks for "ssword" because those letters read the same however the "ä" before them
      // is encoded.
      const sealed = secrets.encrypt("pässword");
      return [secrets.isAvailable, secrets.decrypt(sealed), Buffer.from(sealed).toString("latin1")] as const;
    });
    expect([isAvailable, text]).toEqual([true, "pässword"]);
    expect(sealed).not.toContain("ssword");
  });

  test("the app starts at sign-in with the arguments that were asked for", async () => {
    const states = await stage.run(({ desktop: { login } }) => {
      // Returns two things that can differ: whether the app opens at sign-in, and whether the
      // entry with this argument is enabled. The second is undefined when there is no such entry.
      const read = () => {
        const { opensAtLogin, entries } = login.read(["--test"]);
        return [opensAtLogin, entries.find(({ args }) => args.includes("--test"))?.isEnabled];
      };
      login.write(["--test"], true);
      const on = read();
      // The entry stays but is disabled, which gives true and false. The next write removes it,
      // giving false and undefined. Reading with no arguments stays false, as nothing was
      // registered for those.
      login.write(["--test"], true, false);
      const turnedOff = read();
      login.write(["--test"], false);
      return [on, turnedOff, read(), login.read([]).opensAtLogin];
    });
    expect(states).toEqual([[true, true], [true, false], [false, undefined], false]);
  });

  test("pages take the colours that the app asks for", async () => {
    const page = await stage.page("notes");
    const isDark = () => page.evaluate(() => matchMedia("(prefers-color-scheme: dark)").matches);
    for (const theme of ["dark", "light"] as const) {
      await stage.run(({ desktop }, theme) => {
        desktop.themeSource = theme;
      }, theme);
      // The page hears of the new theme some time later, so it is polled. Trying both themes means
      // that one of them differs from the system's own.
      await expect.poll(isDark).toBe(theme === "dark");
      expect(await stage.run(({ desktop }) => desktop.isDark)).toBe(theme === "dark");
    }
  });

  test("quitting waits until the app lets it", async () => {
    await stage.run(({ desktop, work }) => {
      // While this list has an entry, quit() leaves the app running and "ended" isn't logged. The
      // entry is then removed and quit() called again, which logs it once.
      work.push("a sign-in to be saved");
      desktop.quit();
    });
    expect(await log()).toEqual([]);
    await stage.run(({ desktop, work }) => {
      work.pop();
      desktop.quit();
    });
    expect(await log()).toEqual(["ended"]);
  });
}
