/*
 * Checks which files `PictureFiles` leaves on disk, using a real temporary folder.
 * `withEarlierPicture` stores a first picture before each test, so that a test can tell whether a
 * later one replaced it or left it alone. Deleting folders goes through a function that can be
 * made to fail, as it does when another program holds a file.
 */
import { readdirSync, rmSync } from "node:fs";
import { expect, test, vi } from "vitest";
import type { PictureSnapshot } from "../../app/quotePicture/quotePictures";
import { emptySheet } from "../../core/quotePicture/quoteSheet";
import { blankPage, PICTURE_HEADERS } from "../../testing/computer/blankPage";
import { temporaryFolder } from "../../testing/computer/stage";
import { quotePicture } from "../../testing/records/quotePictures";
import { PictureFiles } from "./pictureFiles";

const PAGE = blankPage();

/**
 * Months count from 0 in `Date`, so 2 is March and the file names carry 2026-03-07.
 */
function snapshotFor(prospectName: string): PictureSnapshot {
  const quote = { text: "Quote", sheet: emptySheet(), filledInNumber: null };
  return { data: quotePicture({ sheet: { prospectName } }), time: new Date(2026, 2, 7).getTime(), quote, paper: "a4" };
}

async function withEarlierPicture() {
  const root = temporaryFolder();
  // An object rather than a plain flag, so that a test can change it after the function below has
  // been handed over.
  const windows = { holdsFolders: false };
  const files = new PictureFiles(root, "Tessan", PICTURE_HEADERS, folder => {
    if (windows.holdsFolders) throw new Error("EBUSY");
    rmSync(folder, { recursive: true, force: true });
  });
  const earlier = await files.accept([PAGE], snapshotFor("Ann"), () => true);
  // Lists files at any depth but no folders. Tests that care about a folder left behind read
  // `root` themselves.
  const kept = () => readdirSync(root, { recursive: true, withFileTypes: true }).filter(entry => entry.isFile());
  return { files, earlier, windows, root, names: () => kept().map(({ name }) => name) };
}

test("new pages take the place of the earlier ones, under names that are no paths", async () => {
  const { files, names } = await withEarlierPicture();
  await files.accept([PAGE, PAGE], snapshotFor("Oak & Pine / Kitchen"), () => true);
  expect(names()).toEqual([1, 2].map(n => `Quorvel Quote - Oak Pine Kitchen - 2026-03-07 - ${n} of 2.png`));
  // Of two pages, index 1 is the second. An index past the end, a negative one, a fraction and a
  // text all give null.
  expect([1, 2, -1, 0.5, "0"].map(index => files.page(index)?.name ?? null)).toEqual([
    names()[1],
    ...Array(4).fill(null),
  ]);
});

// Each row fails one of the checks made before a folder is created. The JPEG has the address of a
// PNG, so only its bytes give it away. In the first row one good page doesn't save the other: the
// picture is refused as a whole.
test.each([
  ["a page 1,239 px wide", [PAGE, blankPage(1239)]],
  ["no pages", []],
  ["51 pages", Array(51).fill(PAGE)],
  ["a page in place of a list", PAGE],
  ["another type of address", [PAGE.replace("png", "jpeg")]],
  ["a JPEG", ["data:image/png;base64,/9j/AQ=="]],
  ["a page that is cut short", [PAGE.slice(0, -20)]],
])("after %s the earlier picture stays", async (_, urls) => {
  const { files, earlier, names } = await withEarlierPicture();
  await expect(files.accept(urls, snapshotFor("Bill"), () => true)).rejects.toThrow(
    "The quote picture could not be read.",
  );
  expect(files.current).toBe(earlier);
  expect(names()).toEqual(["Quorvel Quote - Ann - 2026-03-07.png"]);
});

test("pages that are no longer wanted once they are written leave nothing behind", async () => {
  const { files, earlier, root } = await withEarlierPicture();
  expect(await files.accept([PAGE], snapshotFor("Bill"), () => false)).toBeNull();
  expect(files.current).toBe(earlier);
  // The one folder is that of the earlier picture. `accept` removed its own, because it didn't
  // become the current picture.
  expect(readdirSync(root)).toHaveLength(1);
});

test("a page that was dragged into a message is there until that is sent, and goes a day later", async () => {
  const { files, earlier, names } = await withEarlierPicture();
  // Has to come before `keepForDrag`, which would otherwise start a real timer of 24 hours.
  vi.useFakeTimers();
  files.keepForDrag(earlier?.pages[0] ?? expect.unreachable());
  files.clear();
  expect(names()).toEqual(["Quorvel Quote - Ann - 2026-03-07.png"]);
  vi.advanceTimersByTime(24 * 60 * 60 * 1_000);
  vi.useRealTimers();
  expect(names()).toEqual([]);
});

test("an old folder that Windows holds doesn't fail the new picture, and goes later", async () => {
  const { files, windows, root } = await withEarlierPicture();
  windows.holdsFolders = true;
  await files.accept([PAGE], snapshotFor("Bill"), () => true);
  expect(files.page(0)?.name).toContain("Bill");
  files.clear();
  // Both folders are still there, since neither could be deleted. They also stay in the set of
  // folders, which is why the next `clear` gets rid of both.
  expect([files.page(0), readdirSync(root).length]).toEqual([null, 2]);
  windows.holdsFolders = false;
  files.clear();
  expect(readdirSync(root)).toEqual([]);
});
