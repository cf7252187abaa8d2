/*
 * Checks how PendingSalespeople notes a chosen salesperson on disk, sends the save, and warns
 * until Books is seen to have that person. The tests drive it with choose(), which runs a save
 * with a given outcome, and with recordRead(), which reports what Books has. They then look at the
 * warning and at the files. The disk is a map that outlives the object under test, so calling
 * start() again acts as a restart of the app. Later tests make single file operations fail, to
 * show that no change is sent without a note.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { RecordSalesperson } from "../../../core/records/documents/recordSalesperson";
import { RecordEditError } from "../../../core/records/recordWrite";
import { TessanError } from "../../../core/values/errors";
import { heldFiles } from "../../../testing/computer/heldFiles";
import { memoryFiles } from "../../../testing/computer/memoryFiles";
import { recordOf } from "../../../testing/records/records";
import { FileStorage } from "../../storage/persistence";
import { PendingSalespeople, type RecordPlace } from "./pendingSalespeople";

const FILE = "data/pending-salespeople-v1.json";
const QUOTE: RecordPlace = { region: "com", organizationID: "60012345", kind: "quote", id: "501" };
/**
 * The IDs are 71, 72 and 73. The cast is needed because map() returns an array of unknown length.
 */
const [ANN, BEN, CAT] = ["Ann", "Ben", "Cat"].map((name, place) => ({ id: String(71 + place), name, email: "" })) as [
  RecordSalesperson,
  RecordSalesperson,
  RecordSalesperson,
];
/**
 * Carries no saved record, so it stays open whether Books took the change. The note therefore has
 * to stay.
 */
const LOST = new RecordEditError("uncertain", "No answer.");
/**
 * Expected once a record has been read with Ann in it. UNCONFIRMED is expected while nothing is
 * known about whom Books has.
 */
const ANN_NOT_BEN = "Zoho Books has Ann, not Ben as you chose. Choose again, or check it in Zoho Books.";
const UNCONFIRMED = "The salesperson you chose isn't confirmed. Check in Zoho Books whether it has them.";

/**
 * Null means that Books says there is no salesperson, undefined that its answer doesn't mention
 * one. The warnings differ accordingly.
 */
const soldBy = (salesperson: RecordSalesperson | null | undefined) => recordOf("quote", { salesperson });

let disk: Map<string, Uint8Array>;
let pending: PendingSalespeople;

/**
 * Creates an object with empty memory on the current disk, so whatever it knows comes from the
 * file.
 */
const start = (files = memoryFiles(disk)) => new PendingSalespeople(new FileStorage("data", files));
/**
 * Gives null if the file doesn't exist, which is the expected state when no notes are left.
 */
const onDisk = () => JSON.parse(new TextDecoder().decode(disk.get(FILE)) || "null");

beforeEach(() => {
  vi.spyOn(console, "error").mockReturnValue();
  disk = new Map();
  pending = start();
});

/** Saves a new salesperson. The save fails with `outcome`, or returns a record with the salesperson that Books has. */
async function choose(salesperson: RecordSalesperson, outcome: Error | RecordSalesperson = LOST): Promise<void> {
  const save = async () => {
    if (outcome instanceof Error) throw outcome;
    return soldBy(outcome);
  };
  // saveNoted() has to rethrow the very error that the save threw. If a save that should succeed
  // fails, this comparison fails too.
  await pending.saveNoted(QUOTE, salesperson, save).catch(error => expect(error).toBe(outcome));
}

test("a salesperson whom Books didn't take is told of, also after a restart", async () => {
  await choose(BEN);
  expect(pending.warning(QUOTE)).toBe(UNCONFIRMED);
  pending.recordRead(QUOTE, soldBy(ANN));
  expect(pending.warning(QUOTE)).toBe(ANN_NOT_BEN);
  pending = start();
  pending.recordRead(QUOTE, soldBy(ANN));
  expect(pending.warning(QUOTE)).toBe(ANN_NOT_BEN);
  // The region is part of the key, so the same organization and quote IDs elsewhere are another
  // record.
  expect(pending.warning({ ...QUOTE, region: "eu" })).toBeNull();
  pending.recordRead(QUOTE, soldBy(BEN));
  expect(pending.warning(QUOTE)).toBeNull();
  // Confirming the last note deletes the file instead of leaving an empty list.
  expect(disk.size).toBe(0);
});

test("Books is said to have shown somebody else only once it has been read", async () => {
  // The error contains the record as read back after saving. Ann in it may be outdated, so the
  // warning doesn't claim that Books has her.
  await choose(BEN, new RecordEditError("uncertain", "No salesperson.", soldBy(ANN)));
  expect(pending.warning(QUOTE)).toContain("isn't confirmed: Zoho Books didn't show it when the record was read back.");
  // This failure brings no record, so what was known about the quote is dropped. Ben now has two
  // notes but is still named as one person.
  await choose(BEN);
  expect(pending.warning(QUOTE)).toBe(UNCONFIRMED);
});

// `left` lists the notes that remain. A confirmed Cat also settles the earlier Ben, a refusal
// removes only Cat's note, and an unclear outcome keeps both.
test.each<[what: string, outcome: Error | RecordSalesperson, left: readonly RecordSalesperson[]]>([
  ["saved", CAT, []],
  ["saved, though not all of it shows", new RecordEditError("uncertain", "No date.", soldBy(CAT)), []],
  ["saved with Ann", new RecordEditError("uncertain", "No salesperson.", soldBy(ANN)), [BEN, CAT]],
  ["saved without a word on the salesperson", new RecordEditError("uncertain", "", soldBy(undefined)), [BEN, CAT]],
  ["never answered", LOST, [BEN, CAT]],
  ["refused", TessanError.message("Refused."), [BEN]],
  ["refused, as the quote had changed", new RecordEditError("conflict", "Changed."), [BEN]],
])("after Ben, Cat is chosen, and the quote is %s", async (_what, outcome, left) => {
  await choose(BEN);
  await choose(CAT, outcome);
  // `attempt` is a new random ID for each choice, so only its type can be compared.
  const notes = left.map(person => ({ ...person, attempt: expect.any(String) }));
  expect(onDisk()).toEqual(left.length > 0 ? { "com:60012345": { "quote:501": notes } } : null);
});

test("names everybody once, in the order of the last choices", async () => {
  // Notes are Ann, Ben, Ann. Each person counts at their latest choice, which gives "Ben, then
  // Ann".
  for (const person of [ANN, BEN, ANN]) await choose(person);
  expect(pending.warning(QUOTE)).toBe(
    "The salespeople you chose (Ben, then Ann) aren't confirmed. Choose again, or check it in Zoho Books.",
  );
  pending.recordRead(QUOTE, soldBy(null));
  expect(pending.warning(QUOTE)).toContain("aren't confirmed: Zoho Books has no salesperson. Choose again");
  pending.recordRead(QUOTE, soldBy(undefined));
  expect(pending.warning(QUOTE)).toContain("aren't confirmed. Choose again");
  // Ben's note is the second of three, so it goes together with the first Ann. The later choice of
  // Ann stays open.
  pending.recordRead(QUOTE, soldBy(BEN));
  expect(pending.warning(QUOTE)).toBe(
    "Zoho Books has Ben, not Ann as you chose. Choose again, or check it in Zoho Books.",
  );
});

test("a change is on the disk before it leaves, and no other follows until it is answered", async () => {
  let lose = () => {};
  const answer = new Promise<never>((_resolve, reject) => {
    lose = () => reject(LOST);
  });
  const save = vi.fn(() => answer);
  // Not awaited: the note is written and the save called before saveNoted() first waits, so both
  // can be checked right away.
  const first = pending.saveNoted(QUOTE, BEN, save);
  expect(save).toHaveBeenCalledOnce();
  // The note is already on disk, but there is no warning while the request is in flight.
  expect([onDisk()["com:60012345"]["quote:501"][0].name, pending.warning(QUOTE)]).toEqual(["Ben", null]);
  await expect(pending.saveNoted(QUOTE, CAT, save)).rejects.toThrow("is still being saved");
  // Signs out while the save is still open. Its late failure mustn't bring the note back to memory
  // or disk.
  pending.clear();
  lose();
  await expect(first).rejects.toBe(LOST);
  expect([save.mock.calls.length, disk.size, pending.warning(QUOTE)]).toEqual([1, 0, null]);
});

test("a change that can't be noted isn't sent, and a note that can't be taken back is told of until it is", async () => {
  const files = memoryFiles(disk);
  // Kept so that the working functions can be put back after each simulated failure.
  const { replace, remove } = files;
  const fail = () => {
    throw new Error("The disk is full");
  };
  pending = start(files);
  files.replace = fail;
  const save = vi.fn();
  await expect(pending.saveNoted(QUOTE, BEN, save)).rejects.toThrow("so the salesperson change wasn't sent. ");
  // The failed note isn't kept in memory either, or the user would be warned about a change that
  // was never sent.
  expect([save.mock.calls.length, pending.warning(QUOTE)]).toEqual([0, null]);

  files.replace = replace;
  files.remove = fail;
  // Books confirms Ben, but the file can't be deleted, so the note is gone from memory and still
  // on disk.
  await choose(BEN, BEN);
  expect(pending.warning(QUOTE)).toMatch(/^Tessan couldn't update its recovery note for this quote's salesperson/);
  files.remove = remove;
  // No note is left to confirm. Reading the record still retries the failed file operation, and
  // its success ends the warning.
  pending.recordRead(QUOTE, soldBy(BEN));
  expect([pending.warning(QUOTE), disk.size]).toEqual([null, 0]);
});

test("a damaged file is set aside, and told of with the first record", async () => {
  // Valid JSON, but a list where an object is expected, which counts as damaged.
  disk.set(FILE, new TextEncoder().encode("[]"));
  pending.recordRead(QUOTE, soldBy(ANN));
  const [copy = ""] = disk.keys();
  expect(copy).toMatch(/^data.pending-salespeople-v1\.json\.corrupt-\d{4}-\d\d-\d\dT\d\d-\d\d-\d\dZ$/);
  // slice(5) cuts off "data/", as the warning names the file without its folder.
  expect(pending.warning(QUOTE)).toContain(`it was set aside as ${copy.slice(5)}.`);
  await choose(BEN);
  expect(disk.size).toBe(2);
  // Reading a second record ends the message about the damaged file, so only Ben's warning is
  // left.
  pending.recordRead({ ...QUOTE, id: "502" }, soldBy(ANN));
  expect(pending.warning(QUOTE)).toBe(UNCONFIRMED);
  pending.clear();
  expect(disk.size).toBe(0);
});

test("a damaged file that can't be moved is never written over, and nothing is sent until it can", async () => {
  disk.set(FILE, new TextEncoder().encode("{"));
  const files = memoryFiles(disk);
  const { rename } = files;
  files.rename = () => {
    throw new Error("In use");
  };
  pending = start(files);
  const save = vi.fn(async () => soldBy(BEN));
  await expect(pending.saveNoted(QUOTE, BEN, save)).rejects.toThrow("Try again");
  // The single byte is still in place: without a successful rename, the file is neither replaced
  // nor followed by a save.
  expect([disk.get(FILE)?.length, save.mock.calls.length]).toEqual([1, 0]);
  files.rename = rename;
  // The same object recovers without a restart, because it tries to load the file again as long as
  // that hasn't succeeded.
  await choose(BEN);
  expect([...disk.values()].map(({ length }) => length)).toContain(1);
  expect(pending.warning(QUOTE)).toContain(UNCONFIRMED);
});

test("what another program has isn't damaged: nothing is sent, and all is there once it is free", async () => {
  await choose(BEN);
  let isHeld = true;
  pending = start(heldFiles(memoryFiles(disk), () => isHeld));
  pending.recordRead(QUOTE, soldBy(ANN));
  expect(pending.warning(QUOTE)).toContain("Another program is using");
  const save = vi.fn();
  await expect(pending.saveNoted(QUOTE, CAT, save)).rejects.toThrow("Try again");
  // A file in use stays under its own name, unlike a damaged one, which is set aside.
  expect([save.mock.calls.length, [...disk.keys()]]).toEqual([0, [FILE]]);
  isHeld = false;
  pending.recordRead(QUOTE, soldBy(ANN));
  expect(pending.warning(QUOTE)).toBe(ANN_NOT_BEN);
  await choose(CAT);
  // Ben's note from before the block is still there, next to Cat's.
  expect(onDisk()["com:60012345"]["quote:501"]).toHaveLength(2);
});

test("a sign-out tries each file, and tells of the one that stays", async () => {
  await choose(BEN);
  const others = [`${FILE}.corrupt-2026-01-05T14-03-09Z`, `${FILE}.tmp-7`];
  for (const name of others) disk.set(name, new Uint8Array());
  pending = start(heldFiles(memoryFiles(disk), path => path === FILE));
  expect(() => pending.clear()).toThrow("held");
  // The two other files are deleted although the held one makes clear() throw.
  expect([...disk.keys()]).toEqual([FILE]);
});

test("reads the notes of earlier versions, and leaves out what is none", () => {
  // A single note outside a list is accepted, and its blank name becomes "Salesperson 72". In the
  // list, the entry that is no salesperson is skipped and Ben is kept, although he has no
  // `attempt`.
  const notes = { "quote:501": { id: "72", name: " " }, "quote:502": [{ id: "x" }, BEN], "quote:503": 7 };
  disk.set(FILE, new TextEncoder().encode(JSON.stringify({ "com:60012345": notes, "com:1": null })));
  const warnings = ["501", "502", "503"].map(id => {
    pending.recordRead({ ...QUOTE, id }, soldBy(ANN));
    return pending.warning({ ...QUOTE, id });
  });
  expect(warnings).toEqual([ANN_NOT_BEN.replace("Ben", "Salesperson 72"), ANN_NOT_BEN, null]);
});
