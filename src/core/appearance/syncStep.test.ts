/*
 * Checks the decisions about syncing and the decoding of the saved sync state. Most cases are rows
 * of a table, which one test passes to `afterReading`. Sign-ins have their own tests, because
 * `afterSigningIn` ignores revisions and pending changes. All the functions tested here return
 * plain values, so no service or storage is needed.
 */
import { expect, test } from "vitest";
import { type AccountAppearance, type AppearanceDocument, UNTOUCHED, withThemes } from "./appearanceDocument";
import { readSyncState, type SyncState, turnedOff, turnedOn } from "./syncState";
import { afterReading, afterSigningIn, type SyncQuestion, type SyncStep } from "./syncStep";
import { defaultTheme, MAX_THEMES } from "./theme";

/**
 * By default the device has `BOLD` and the account `DARK`, so the two differ unless a row says
 * otherwise.
 */
const BOLD: AppearanceDocument = { ...UNTOUCHED, appearance: { ...UNTOUCHED.appearance, boldText: true } };
const DARK: AppearanceDocument = { ...UNTOUCHED, mode: "dark" };
/**
 * The themes differ only in their IDs, by which `adopting` and the check for lost themes tell them
 * apart.
 */
const withOwn = (...ids: string[]) =>
  withThemes(
    DARK,
    ids.map(id => ({ ...defaultTheme(), id })),
  );
/**
 * As many themes as are allowed. One more from the device makes 41, over the limit of 40, so the
 * user is asked.
 */
const FULL = Array.from({ length: MAX_THEMES }, (_, place) => `custom:${place}`);

function copyAt(revision: number, document = DARK): AccountAppearance {
  return { document, revision, updatedAt: null, updatedBy: "the Plandrel" };
}

/**
 * One row of the table. Members left out get the defaults in the test's parameters, such as
 * revision 0 for a device that has never synced.
 */
interface Reading extends Partial<Pick<SyncState, "revision" | "pending" | "themes">> {
  readonly what: string;
  readonly copy: AccountAppearance | null;
  readonly local?: AppearanceDocument;
  readonly hasSeenCopy?: boolean;
  /**
   * Only the details listed here are compared, so a row can leave out the copy or the question.
   */
  readonly step: { readonly kind: SyncStep["kind"]; readonly [detail: string]: unknown };
  readonly reason?: SyncQuestion["reason"];
}

/**
 * `themes` tells deleted themes from new ones. If the account had "custom:b" at the last sync and
 * lacks it now, it was deleted there, and the device's isn't kept as `made`. If instead the device
 * lacks it while other changes are pending, the step is "ask" even at an equal revision, because a
 * push would remove the theme from the account.
 */
const READINGS: readonly Reading[] = [
  { what: "none, and nothing was ever chosen here", copy: null, local: UNTOUCHED, step: { kind: "none" } },
  { what: "none", copy: null, step: { kind: "push", baseRevision: 0 } },
  { what: "none any more", copy: null, revision: 4, step: { kind: "removed" } },
  { what: "none any more, before they ever matched", copy: null, hasSeenCopy: true, step: { kind: "removed" } },
  { what: "the same", copy: copyAt(4, BOLD), revision: 4, step: { kind: "none" } },
  {
    what: "the same by now",
    copy: copyAt(7, BOLD),
    ...{ revision: 5, pending: true },
    step: { kind: "remember", revision: 7 },
  },
  { what: "the first that an untouched device sees", copy: copyAt(7), local: UNTOUCHED, step: { kind: "adopt" } },
  { what: "the first that a changed device sees", copy: copyAt(7), step: { kind: "ask" }, reason: "turningOn" },
  { what: "as it was", copy: copyAt(4), revision: 4, pending: true, step: { kind: "push", baseRevision: 4 } },
  { what: "newer", copy: copyAt(5), revision: 4, step: { kind: "adopt", made: [] } },
  { what: "as it was, and nobody has changed the device", copy: copyAt(4), revision: 4, step: { kind: "adopt" } },
  {
    what: "as it was, and the device's is gone but for a new theme",
    ...{ copy: copyAt(4, withOwn("custom:a", "custom:b")), local: withOwn("custom:new"), revision: 4 },
    ...{ themes: ["custom:a", "custom:b"], step: { kind: "adopt", made: [{ id: "custom:new" }] } },
  },
  {
    what: "newer, without a theme that the device still has",
    ...{ copy: copyAt(5, withOwn("custom:a")), local: withOwn("custom:a", "custom:b"), revision: 4 },
    ...{ themes: ["custom:a", "custom:b"], step: { kind: "adopt", made: [] } },
  },
  {
    what: "newer, and leaves no room for what was made here",
    ...{ copy: copyAt(5, withOwn(...FULL)), local: withOwn("custom:new"), revision: 4, step: { kind: "ask" } },
  },
  {
    what: "as it was, and the device has changed an older look",
    ...{ copy: copyAt(4, withOwn("custom:a", "custom:b")), local: withOwn("custom:a"), revision: 4, pending: true },
    ...{ themes: ["custom:a", "custom:b"], step: { kind: "ask" } },
  },
  { what: "newer, and so is the device", copy: copyAt(5), revision: 4, pending: true, step: { kind: "ask" } },
];

test.each(READINGS)(
  "the account's copy, once it has been read, is $what: $step.kind",
  ({ copy, local = BOLD, revision = 0, pending = false, themes = [], hasSeenCopy = false, ...then }) => {
    const step = afterReading(copy, local, { revision, pending, themes }, hasSeenCopy);
    // Spreading an undefined reason adds nothing, so the question is compared only in rows that
    // name a reason.
    expect(step).toMatchObject({ ...then.step, ...(then.reason && { question: { reason: then.reason } }) });
  },
);

test("right after a sign-in the account's look wins, and this device's goes only to an account without one", () => {
  expect(afterSigningIn(null, UNTOUCHED, []).kind).toBe("none");
  expect(afterSigningIn(null, BOLD, [])).toEqual({ kind: "push", baseRevision: 0 });
  expect(afterSigningIn(copyAt(3, BOLD), BOLD, [])).toEqual({ kind: "remember", revision: 3 });
  // `afterReading` would ask here, as the device has changes and has never synced.
  expect(afterSigningIn(copyAt(3), BOLD, []).kind).toBe("adopt");
});

// "custom:a" belongs to the previously used account, so it isn't carried over into the new one.
// "custom:new" is in neither account and is kept.
test("a sign-in keeps the themes of this device, but for those that are in somebody else's account", () => {
  const step = afterSigningIn(copyAt(3), withOwn("custom:a", "custom:new"), ["custom:a"]);
  expect(step).toMatchObject({ kind: "adopt", made: [{ id: "custom:new" }] });
});

test("what was saved of the sync is read as it was, and rubbish as never saved", () => {
  const off = turnedOff(turnedOn(readSyncState(null), "sam@quorvel.example"), "sam@quorvel.example");
  expect(off).toMatchObject({ account: null, off: ["sam@quorvel.example"] });
  const on = {
    ...turnedOn(off, "alex@quorvel.example"),
    revision: 3,
    themes: ["custom:a"],
    pending: true,
    refused: true,
  };
  // Valid states must come back from JSON unchanged, including the null account and the list of
  // accounts with sync off.
  expect([off, on].map(state => readSyncState(JSON.parse(JSON.stringify(state))))).toEqual([off, on]);
  expect(turnedOn(on, "sam@quorvel.example").off).toEqual([]);
  const damaged = {
    account: "Sam@Quorvel.example",
    revision: 2.5,
    themes: 7,
    refused: true,
    off: ["Alex@Quorvel.example", 7],
  };
  // Each damaged value is replaced on its own: 2.5 isn't a whole number and becomes 0, and the 7
  // in `off` is dropped. `refused` becomes false because nothing is pending.
  expect(readSyncState(damaged)).toEqual({
    ...{ account: "sam@quorvel.example", revision: 0, themes: [], pending: false, refused: false },
    off: ["alex@quorvel.example"],
  });
  // Without a valid account, the revision and the pending flag are reset too, although both are
  // valid by themselves.
  expect(readSyncState({ account: 7, revision: 3, pending: true, off: "all" })).toEqual(readSyncState(null));
});
