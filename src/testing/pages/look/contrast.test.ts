import { expect, test } from "vitest";
import { PRESETS } from "../../../core/appearance/presets";
import { withOwnTheme, wornWith } from "../../records/themes";
import { showLooks } from "../looks";
import { sharedPage } from "../pagesForTests";
import { hardToSee } from "./contrast";

const gallery = sharedPage("gallery");

/** Built-in themes, and themes with the control styles that they don't use. */
const THEMES = {
  ...Object.fromEntries(PRESETS.map(({ id, name }) => [name, { active: id }])),
  Underlined: withOwnTheme({ buttons: "outline", checks: "switch", fields: "underline", selection: "outline" }),
  Outlined: withOwnTheme({ buttons: "flat", checks: "circle", fields: "outlined", selection: "fill" }),
  Dashed: withOwnTheme({ borderStyle: "dashed", fields: "underline" }),
};

test.each([
  { colorScheme: "light", contrast: "no-preference" },
  { colorScheme: "dark", contrast: "no-preference" },
  { colorScheme: "light", contrast: "more" },
  { colorScheme: "dark", contrast: "more" },
] as const)("weak eyes see every control and its state in all themes: $colorScheme, contrast $contrast", async look => {
  const { page, push } = await gallery();
  await page.emulateMedia(look);
  await showLooks(page);
  const faults: Record<string, readonly string[]> = {};
  for (const [name, settings] of Object.entries(THEMES)) {
    await push(wornWith(settings));
    faults[name] = await hardToSee(page);
  }
  expect(faults).toEqual(Object.fromEntries(Object.keys(THEMES).map(name => [name, []])));
});

test.each([
  { fault: "text", css: ".caption { color: #888 }" },
  { fault: "text", css: ".primary:disabled { opacity: 0.4 !important }" },
  { fault: "icon", css: ".icon-button { color: #aaa !important }" },
  { fault: "edge", css: ":root { --control-line: #0003 !important }" },
  { fault: "state", css: "[role=radio]::before { content: none !important }" },
  { fault: "focus", css: ".button:focus { outline-color: #ccc }" },
])("a control that weak eyes would miss is found by its $fault", async ({ fault, css }) => {
  const { page, push } = await gallery();
  await page.emulateMedia({ colorScheme: "light", contrast: "no-preference" });
  await push(wornWith({}));
  const style = await page.addStyleTag({ content: css });
  const found = await hardToSee(page);
  await style.evaluate(element => (element as Element).remove());
  expect([...new Set(found.map(text => text.split(" ")[0]))]).toEqual([fault]);
});
