import { expect, test, vi } from "vitest";
import { AppModel } from "../../app/appModel";
import { NO_FOCUS } from "../bridge/dispatch";
import { panelKey } from "./panelKeys";

const CTRL = { ctrl: true };
const SHEET = { ...NO_FOCUS, modal: true };

test.each([
  { what: "Escape hides the panel", code: "Escape", does: "hide" },
  { what: "Escape belongs to an open sheet", code: "Escape", focus: SHEET, does: null },
  { what: "Escape with another key is the page's", code: "Escape", held: { shift: true }, does: null },
  { what: "Ctrl+1 goes to the search of items", code: "Digit1", held: CTRL, does: "search" },
  { what: "Ctrl+Alt+1 may type a character", code: "Digit1", held: { ...CTRL, alt: true }, does: null },
  { what: "a digit is typed", code: "Digit1", does: null },
  { what: "a key of no mode is the page's", code: "Digit0", held: CTRL, does: null },
])("$what", ({ code, held, focus = NO_FOCUS, does }) => {
  const app = new AppModel();
  const panel = { hide: vi.fn() };
  const press = { code, key: "", ctrl: false, alt: false, shift: false, meta: false, repeat: false, ...held };
  expect(panelKey(press, focus, app, panel)).toBe(does !== null);
  expect([panel.hide.mock.calls.length, app.search.focusRequest]).toEqual([
    does === "hide" ? 1 : 0,
    does === "search" ? 1 : 0,
  ]);
});
