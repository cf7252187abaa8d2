/*
 * Sends print requests through a staged panel and checks the answer, what reaches the printer and
 * what remains on disk. `office` replaces the desktop's print function and its temporary folder,
 * so each test can look into a folder of its own. An answer of null means that printing succeeded;
 * everything else is a sentence for the user.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { expect, test, vi } from "vitest";
import { ascii, concat } from "../../core/values/bytes";
import { Stage, temporaryFolder } from "../../testing/computer/stage";
import type { Desktop } from "../desktop/desktop";

const PNG = ascii("\x89PNG\r\n\x1a\n");
/**
 * Slightly more than 4 MiB, so 60 of these pages exceed the limit of 200 MiB while their number is
 * still allowed.
 */
const HEAVY = concat([PNG, new Uint8Array(4 * 2 ** 20)]);
const LETTER = { png: PNG, width: 612, height: 792 };

/** Opens the panel. `print` stands for the printer. */
function office(print = vi.fn<Desktop["print"]>(async () => null)) {
  const temporary = temporaryFolder();
  const stage = new Stage({ desktop: { folder: () => temporary, print } });
  const { panel } = stage;
  return {
    ...{ stage, panel, print },
    ask: (pages: unknown, title: unknown = "Invoice INV-42.pdf") => panel.events.request("printPdf", [title, pages]),
    left: () => readdirSync(temporary),
  };
}

test("the panel stays up under the dialog, and nothing is left of what was printed", async () => {
  const printed: string[] = [];
  const { stage, panel, ask, left } = office(
    vi.fn<Desktop["print"]>(async (title, file, window) => {
      // Takes the focus away from the panel, as an open dialog does. The panel must stay visible
      // regardless.
      stage.focus(null);
      printed.push(title, readFileSync(file, "utf8"));
      expect([window, panel.isVisible]).toEqual([panel, true]);
      return null;
    }),
  );
  // The title has 16 characters before the emoji, and each emoji takes two UTF-16 units. The limit
  // of 200 therefore leaves room for (200 - 16) / 2 = 92 of the 99.
  expect(await ask([LETTER, { ...LETTER, png: PNG.subarray() }], `"Tom & Jo's" <b>${"🏠".repeat(99)}`)).toBeNull();
  expect(printed).toEqual([
    `"Tom & Jo's" <b>${"🏠".repeat(92)}`,
    expect.stringContaining(`<title>&#34;Tom &#38; Jo&#39;s&#34; &#60;b&#62;🏠`),
  ]);
  expect(left()).toEqual([]);
});

test.each([
  { what: "is said", print: async () => "Windows didn't say why.", said: "Could not print. Windows didn't say why." },
  { what: "is thrown", print: () => Promise.reject(new Error("No.")), said: "Could not print. No." },
])("what goes wrong and $what is a sentence, and leaves no file", async ({ print, said }) => {
  const { ask, left } = office(vi.fn(print));
  expect([await ask([LETTER]), left()]).toEqual([said, []]);
});

test("a second document waits until the first dialog is closed", async () => {
  // Each call of the printer replaces `close` with the function that ends its own dialog. The test
  // must therefore wait for the call before closing, or it would run the previous function and the
  // new dialog would stay open.
  let close = () => {};
  const { ask, print } = office(vi.fn<Desktop["print"]>(() => new Promise(done => (close = () => done(null)))));
  const first = ask([LETTER]);
  await expect.poll(() => print.mock.calls).toHaveLength(1);
  expect(await ask([LETTER])).toBe("Could not print. Close the other print dialog first.");
  close();
  // The second argument of the last print call is the path of the file, which must be gone once
  // the request is answered.
  expect([await first, existsSync(print.mock.lastCall?.[1] ?? "")]).toEqual([null, false]);
  const second = ask([LETTER]);
  await expect.poll(() => print.mock.calls).toHaveLength(2);
  close();
  expect(await second).toBeNull();
});

// Each row breaks one rule of `printedPages`, and the printer must not be reached. The hole counts
// as an undefined page, and 71.9 points is just under the minimum of 72.
test.each([
  ["nothing", null],
  ["no page", []],
  ["61 pages", Array(61).fill(LETTER)],
  ["a hole", Array(1)],
  ["a page that is none", [LETTER, null]],
  ["another kind of picture", [{ ...LETTER, png: ascii("\xff\xd8\xff") }]],
  ["a picture as text", [{ ...LETTER, png: "\x89PNG\r\n\x1a\n" }]],
  ["a sheet of less than an inch", [{ ...LETTER, width: 71.9 }]],
  ["a sheet of more than 200 inches", [{ ...LETTER, height: 14_401 }]],
  ["a size that isn't a number", [{ ...LETTER, height: Number.NaN }]],
  ["a size that is a style", [{ ...LETTER, width: "99pt; } body { display: none" }]],
  ["more than 200 MB", Array(60).fill({ ...LETTER, png: HEAVY })],
])("%s isn't printed", async (_, pages) => {
  const { ask, print } = office();
  expect(await ask(pages)).toBe("Could not print. The PDF's pages could not be prepared.");
  expect(print).not.toHaveBeenCalled();
});
