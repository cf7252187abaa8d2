/*
 * Checks `LoginModel` against an in-memory list of login entries: what it adds, removes or leaves
 * alone, and what its state says afterwards. Entries differ in their arguments, their scope and
 * whether they are enabled. Writes that fail or do nothing are simulated by replacing `write`.
 */
import { expect, test, vi } from "vitest";
import { MemoryLoginItem } from "../../testing/computer/loginItem";
import { LoginModel } from "./loginModel";

const CURRENT = { args: ["--login"], scope: "user", isEnabled: true };
const OLDER = { ...CURRENT, args: [] };
const OFF = { isEnabled: false };
const EVERYONES = { ...OLDER, scope: "machine" };

function loginWith(...entries: MemoryLoginItem["entries"]) {
  const item = new MemoryLoginItem(entries);
  return { item, login: new LoginModel(item, () => {}) };
}

// `made` is what `refreshLogin` adds behind the given entries, which stay as they are. In the last
// row the user's own entry decides: it is off, so the new one is off too, although the entry of
// scope "machine" is on.
test.each([
  { what: "no entry", entries: [], made: [], enabled: false },
  { what: "its entry", entries: [CURRENT], made: [], enabled: true },
  { what: "its entry, turned off in Windows", entries: [{ ...CURRENT, ...OFF }], made: [], enabled: false },
  { what: "an older entry", entries: [OLDER], made: [CURRENT], enabled: true },
  { what: "an older entry that was moved", entries: [CURRENT, { ...OLDER, ...OFF }], made: [], enabled: true },
  {
    what: "an older entry, turned off in Windows",
    entries: [EVERYONES, { ...OLDER, ...OFF }],
    made: [{ ...CURRENT, ...OFF }],
    enabled: false,
  },
])("with $what the switch is on: $enabled", ({ entries, made, enabled }) => {
  const { item, login } = loginWith(...entries);
  login.refreshLogin();
  expect(item.entries).toEqual([...entries, ...made]);
  expect(login.state).toEqual({ enabled, message: null });
});

test("turning it off removes the older entry too, and turning it on overrules Windows' list", () => {
  const { item, login } = loginWith(OLDER, CURRENT);
  login.setLogin(false);
  expect([item.entries, login.state]).toEqual([[], { enabled: false, message: null }]);
  // `refreshLogin` leaves such an entry off, as the table shows, but a user who turns the switch
  // on here wants it enabled.
  item.entries = [{ ...CURRENT, ...OFF }];
  login.setLogin(true);
  expect([item.entries, login.state]).toEqual([[CURRENT], { enabled: true, message: null }]);
});

test("a change that Windows ignores is said until one succeeds", () => {
  const { item, login } = loginWith();
  // One write does nothing and throws nothing, so only reading the entries back reveals it. The
  // refresh that follows has to keep the message.
  vi.spyOn(item, "write").mockReturnValueOnce();
  login.setLogin(true);
  login.refreshLogin();
  expect(login.state).toEqual({ enabled: false, message: expect.stringContaining("Windows did not allow") });
  login.setLogin(true);
  expect(login.state).toEqual({ enabled: true, message: null });
});

test("a failed move only goes to the console, a failed change is said", () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  const { item, login } = loginWith(OLDER);
  // All writes fail from here on. The older entry still starts the app, so the switch stays on
  // both times.
  vi.spyOn(item, "write").mockImplementation(() => {
    throw new Error("Access is denied.");
  });
  login.refreshLogin();
  expect(log.mock.calls).toEqual([["Tessan couldn't update its Start at login entry.", "Access is denied."]]);
  expect(login.state).toEqual({ enabled: true, message: null });
  login.setLogin(false);
  expect(login.state).toEqual({ enabled: true, message: "Could not change login setting: Access is denied." });
});
