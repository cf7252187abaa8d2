import { describe, expect, test } from "vitest";
import { type AccountAppearance, type AppearanceDocument, UNTOUCHED } from "./appearanceDocument";
import { readSyncState, turnedOff, turnedOn } from "./syncState";
import { afterReading, afterSigningIn } from "./syncStep";

const BOLD: AppearanceDocument = { ...UNTOUCHED, appearance: { ...UNTOUCHED.appearance, boldText: true } };
const DARK: AppearanceDocument = { ...UNTOUCHED, mode: "dark" };

function copyAt(revision: number, document = DARK): AccountAppearance {
  return { document, revision, updatedAt: null, updatedBy: "the Plandrel" };
}

describe("once the account's copy has been read", () => {
  test.each([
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
    { what: "newer", copy: copyAt(5), revision: 4, step: { kind: "adopt" } },
    { what: "newer, and so is the device", copy: copyAt(5), revision: 4, pending: true, step: { kind: "ask" } },
  ])(
    "it is $what: $step.kind",
    ({ copy, local = BOLD, revision = 0, pending = false, hasSeenCopy = false, ...then }) => {
      const step = afterReading(copy, local, { revision, pending }, hasSeenCopy);
      expect(step).toMatchObject({ ...then.step, ...(then.reason && { question: { reason: then.reason } }) });
    },
  );
});

test("right after a sign-in the account's look wins, and this device's goes only to an account without one", () => {
  expect(afterSigningIn(null, UNTOUCHED).kind).toBe("none");
  expect(afterSigningIn(null, BOLD)).toEqual({ kind: "push", baseRevision: 0 });
  expect(afterSigningIn(copyAt(3, BOLD), BOLD)).toEqual({ kind: "remember", revision: 3 });
  expect(afterSigningIn(copyAt(3), BOLD).kind).toBe("adopt");
});

test("what was saved of the sync is read as it was, and rubbish as never saved", () => {
  const off = turnedOff(turnedOn(readSyncState(null), "sam@quorvel.example"), "sam@quorvel.example");
  expect(off).toMatchObject({ account: null, off: ["sam@quorvel.example"] });
  const on = { ...turnedOn(off, "alex@quorvel.example"), revision: 3, pending: true, refused: true };
  expect([off, on].map(state => readSyncState(JSON.parse(JSON.stringify(state))))).toEqual([off, on]);
  expect(turnedOn(on, "sam@quorvel.example").off).toEqual([]);
  const damaged = { account: "Sam@Quorvel.example", revision: 2.5, refused: true, off: ["Alex@Quorvel.example", 7] };
  expect(readSyncState(damaged)).toEqual({
    ...{ account: "sam@quorvel.example", revision: 0, pending: false, refused: false },
    off: ["alex@quorvel.example"],
  });
  expect(readSyncState({ account: 7, revision: 3, pending: true, off: "all" })).toEqual(readSyncState(null));
});
