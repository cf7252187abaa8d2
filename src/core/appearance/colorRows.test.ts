/*
 * Builds the editor's colour rows from the default palettes and checks their values, contrast
 * texts and warnings. `row` looks a key up among the main and the extra colours together, so the
 * tests needn't know which group it is in.
 */
import { expect, test } from "vitest";
import { editedLook } from "./colorRows";
import { DEFAULT_DARK, DEFAULT_LIGHT } from "./theme";

function row(look: ReturnType<typeof editedLook>, key: string) {
  return [...look.colors, ...look.moreColors].find(each => each.key === key);
}

test("each colour says how well it reads, and where", () => {
  // The grey is just too light for secondary text, so it yields the only issue. The translucent
  // `hover` shows that the swatch drops the alpha digits.
  const look = editedLook({ ...DEFAULT_LIGHT, secondaryText: "#7d7d7d", hover: "#00000080" }, "light");
  expect(row(look, "list")).toMatchObject({ measures: "Text on lists", isReadable: true });
  expect(row(look, "secondaryText")).toMatchObject({
    ...{ ratio: "3.6:1", isReadable: false },
    measures: "Secondary text on the window, lists, and panes, whichever reads worst",
    description: expect.stringMatching(/, contrast 3\.6:1, hard to read$/),
  });
  expect(look.issues).toEqual(["Secondary text: 3.6:1, aim for 4.5:1"]);
  expect(row(look, "hover")).toMatchObject({
    ...{ value: "#00000080", swatch: "#000000", isAutomatic: false },
    ...{ ratio: null, isReadable: true, measures: "" },
  });
});

test("an extra colour that the theme leaves out shows what it is, in the look's own way", () => {
  const [light, dark] = [editedLook(DEFAULT_LIGHT, "light"), editedLook(DEFAULT_DARK, "dark")];
  expect(row(light, "heading")).toMatchObject({
    ...{ value: DEFAULT_LIGHT.text, isAutomatic: true, automaticNote: "The text color" },
    measures: expect.stringMatching(/aim for 7\.0:1$/),
  });
  // The scrim has a different default in each scheme, which is why the scheme is passed along with
  // the palette.
  expect([light, dark].map(look => row(look, "scrim")?.value)).toEqual(["#00000073", "#00000099"]);
});
