/*
 * Checks that the cash of a refund leaves the till only once, even if answers are late or lost,
 * the notes on the device can't be read or written, or colleagues act at the same time. The tests
 * press the buttons of one or more refund counters and read the status that the person would see.
 * Time is faked, so late answers and repeated checks happen only when a test advances the clock.
 * The last test does all this at random and checks rules instead of fixed texts.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Chance } from "../../testing/badDay/chance";
import { heldFiles } from "../../testing/computer/heldFiles";
import { paidSale, refundCounter, serviceFor, Till } from "../../testing/people/refundCounter";
import { signedInFiles } from "../../testing/people/signedIn";
import type { MemoryService } from "../../testing/service/memoryService";
import { RefundBook } from "../../testing/service/money/refundBook";
import { READ_REFUNDS, REFUND_ACTION } from "../../testing/service/money/refunds";
import { connectionWith } from "../../testing/service/plandrel";

// `void` keeps the hook from returning the `vi` object to the test runner.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Press = "beginHandBack" | "abandonHandBack" | "confirmRefund";
type Fault = Parameters<MemoryService["next"]>[1];

/**
 * A lost answer comes in two kinds, with the action carried out or not, which look the same from
 * the till. The random test picks from this list by index.
 */
const FAULTS: readonly Fault[] = [
  ...([{ answer: "dropped" }, { answer: "dropped", landed: true }] as const),
  ...[{ late: 2_000 }, { late: 20_000 }],
];

test("a hand-back of which the others may not know never says to hand the cash back", async () => {
  const at = await refundCounter();
  await at.start();
  // The service has noted the hand-back, but this till can't know that. As long as it is unsure,
  // it must neither ask for the cash nor offer to begin again.
  at.service.next(REFUND_ACTION, { answer: "dropped", landed: true });
  await at.say("beginHandBack");
  await vi.advanceTimersByTimeAsync(5_000);
  expect(at.cash).toMatchObject({ status: expect.stringContaining("don't hand it back yet"), begin: null });
});

test("whoever has already paid the cash that a colleague is told to hand back is asked to stop them", async () => {
  const sam = await refundCounter();
  await sam.start();
  // Dana has a service of her own on top of the same Zoho data, so each of the two sees what the
  // other has recorded.
  const dana = await refundCounter(serviceFor("Dana", sam.service.zoho));
  // `press` isn't awaited, so Dana's confirmation comes while Sam's hand-back is still on its way.
  sam.press("beginHandBack", sam.section.card?.id ?? "", "801");
  await dana.say("confirmRefund");
  expect(sam.cash?.status).toMatch(/^Hand \$50.00 back/);
  expect([dana.cash?.status, dana.section.notice]).toEqual([expect.stringMatching(/by Sam on .* Tell them now/), null]);
  // Once Sam says that he didn't hand the cash back, nothing contradicts Dana any more, and her
  // confirmation goes through.
  await sam.say("abandonHandBack");
  await vi.advanceTimersByTimeAsync(5_000);
  await dana.say("confirmRefund");
  expect(dana.cash?.status).toBe("Handed back");
});

const NOT_GIVEN = "Has this cash been handed back to the customer?";

/** `row` is the start of the payment's final status text. */
test.each<{ press: Press; fault: Fault; row: string }>([
  { press: "beginHandBack", fault: { late: 300 }, row: "Noted on this" },
  { press: "beginHandBack", fault: { answer: "dropped", landed: true }, row: "Noted on this" },
  { press: "abandonHandBack", fault: { late: 300 }, row: NOT_GIVEN },
  { press: "abandonHandBack", fault: { answer: "dropped", landed: true }, row: NOT_GIVEN },
  { press: "abandonHandBack", fault: { answer: "dropped" }, row: "The Plandrel didn't answer" },
  { press: "confirmRefund", fault: { answer: "dropped" }, row: "Not recorded" },
  { press: "confirmRefund", fault: { late: 300 }, row: "Handed back" },
  { press: "confirmRefund", fault: { answer: "dropped", landed: true }, row: "Handed back" },
])("whoever has gone on after $press hears what the row says, with $fault", async ({ press, fault, row }) => {
  // Shared with the counter that is opened at the end, which therefore finds the notes that this
  // one leaves on the device.
  const files = signedInFiles(connectionWith());
  const at = await refundCounter(undefined, { files });
  // Keeps the app's regular work going on the faked clock: the 60 seconds below bring six ticks.
  setInterval(() => at.app.tick(), 10_000);
  await at.start();
  // Abandoning and confirming need a hand-back that has begun.
  if (press !== "beginHandBack") await at.say("beginHandBack");
  await vi.advanceTimersByTimeAsync(10_000);
  const before = at.toasts.length;
  at.service.next(REFUND_ACTION, fault);
  at.press(press, at.section.card?.id ?? "", "801");
  await vi.advanceTimersByTimeAsync(100);
  // Moves to another record before the outcome is known. An answer that is 300 ms late is still on
  // its way after 100 ms.
  at.app.search.records.moveSelection(1);
  await vi.advanceTimersByTimeAsync(60_000);
  const banner = at.waiting();
  at.app.search.records.moveSelection(-1);
  await vi.advanceTimersByTimeAsync(2_000);
  const status = at.cash?.status ?? "";
  // Success is told once, as a toast, and leaves nothing waiting. Anything else gives no toast but
  // a banner that repeats the row's own status, so the two can't disagree.
  const heard =
    row === "Handed back" ? [["Cash for INV-501 handed back"], []] : [[], [`Refund of INV-501 stays open: ${status}`]];
  expect([status, at.section.notice, at.toasts.slice(before), banner]).toEqual([
    ...[expect.stringContaining(row), null],
    ...heard,
  ]);
  const next = await refundCounter(at.service, { files });
  // A restart asks whether the cash was handed back only if the row was already asking that.
  expect(next.cash?.status.startsWith(NOT_GIVEN)).toBe(status === NOT_GIVEN);
});

test.each(["beginHandBack", "confirmRefund"] as const)("%s isn't sent before the device has its note", async name => {
  vi.spyOn(console, "error").mockReturnValue();
  const files = signedInFiles(connectionWith());
  const at = await refundCounter(undefined, { files });
  await at.start();
  // Makes writing the note fail. If the action were sent all the same, a restart would leave this
  // device without a trace of cash that may have gone out.
  files.flush = () => {
    throw new Error("The disk is full.");
  };
  await at.say(name);
  expect([at.section.notice, at.service.askedOf(REFUND_ACTION)]).toEqual([
    expect.stringMatching(/couldn't note on this device.*[Dd]on't hand it back/),
    [],
  ]);
});

test("whoever hands cash back can still say that they didn't, though another program had the notes at the start", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  const files = signedInFiles(connectionWith());
  const before = await refundCounter(undefined, { files });
  await before.start();
  await before.say("beginHandBack");
  before.app.hidden();
  let isHeld = true;
  // The flag is looked at on each access, so setting it to false later releases the file without a
  // restart.
  const held = heldFiles(files, path => isHeld && path === "refund-starts-v1.json");
  const at = await refundCounter(before.service, { files: held });
  // Without its notes, the till can't tell that the hand-back is its own. It treats it like a
  // colleague's and doesn't offer to abandon it.
  expect(at.cash).toMatchObject({ status: expect.stringContaining("Already being handed back"), abandon: null });
  isHeld = false;
  await at.check();
  expect(at.cash?.abandon).toBe("Cash wasn't handed back…");
});

test("whoever hands cash back that is noted here already is told so, though the notes couldn't be read until then", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  const files = signedInFiles(connectionWith());
  const before = await refundCounter(undefined, { files });
  await before.start();
  // Nothing landed, so the note on this device is the only trace of the hand-back.
  before.service.next(REFUND_ACTION, { answer: "dropped" });
  await before.say("beginHandBack");
  before.app.hidden();
  let isHeld = true;
  const held = heldFiles(files, path => isHeld && path === "refund-starts-v1.json");
  const at = await refundCounter(before.service, { files: held });
  // Counted before the press, so that the comparison below shows that the press itself sent
  // nothing.
  const asked = at.service.askedOf(REFUND_ACTION).length;
  isHeld = false;
  await at.say("beginHandBack");
  expect(at.section.notice).toMatch(/^This cash is already noted on this device/);
  expect([at.cash?.begin, at.service.askedOf(REFUND_ACTION).length]).toEqual([null, asked]);
});

test("cash goes out once, whatever happens at three computers meanwhile", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  const seen = new Set<string>();
  let confirmed = 0;
  for (let seed = 1; seed <= 20; seed += 1) {
    // Timers left over from the previous afternoon would otherwise go on running in this one.
    vi.clearAllTimers();
    const end = await afternoon(seed);
    for (const status of end.seen) seen.add(status);
    if (end.isConfirmed) confirmed += 1;
  }
  // Makes sure that the random afternoons reached every status.
  for (const words of ["Hand $50.00 back", "If the customer", "Noted on", "Already being", "Not recorded"]) {
    expect([...seen].some(status => status.startsWith(words))).toBe(true);
  }
  // Guards against a test that passes only because the cash is hardly ever handed back: at least 4
  // of the 20 afternoons must end with a confirmation.
  expect(confirmed).toBeGreaterThan(3);
});

/** Runs 100 random user actions and network failures on three computers. A seed makes them repeatable. */
async function afternoon(seed: number) {
  const chance = new Chance(seed);
  const random = (count: number) => chance.below(count);
  const zoho = paidSale();
  const book = zoho.of(RefundBook);
  // Three computers but two people: Sam is signed in on two of them, so the same name doesn't mean
  // the same device.
  const tills = ["Sam", "Dana", "Sam"].map(person => new Till(serviceFor(person, zoho)));
  for (const till of tills) {
    await till.launch();
    // Only the first till starts the refund. The others have to learn of it from the shared data.
    if (till === tills[0]) await till.counter.start();
  }
  /** Computer whose user has given the cash to the customer, and the latest `rankOf` value of its status. */
  let giver: Till | null = null;
  // The lowest rank that the giver's own status may still have. It rises with the status and never
  // falls.
  let rankThere = 0;
  const seen = new Set<string>();
  for (let turn = 0; turn < 100; turn += 1) {
    const till = tills[random(tills.length)] as Till;
    const { cash, section, app } = till.counter;
    const { records } = app.search;
    const press = (name: Press) => {
      // The list has four entries, so 8 of the 12 draws find none and the press goes through
      // undisturbed.
      const fault = FAULTS[random(12)];
      if (fault) till.service.next(REFUND_ACTION, fault);
      // One press in four gets a limit from 0 to 7, after which the till may die. The others get
      // none.
      till.mayDieAfter(random(4) ? Number.POSITIVE_INFINITY : random(8));
      till.counter.press(name, section.card?.id ?? "", "801");
    };
    // Readings fail more often while the till asks for the cash, one turn in four instead of one
    // in 14, because a wrong status does the most harm then.
    if (random(asks(till.status) ? 4 : 14) === 0) till.service.next(READ_REFUNDS, FAULTS[random(4)] as Fault);
    const action = random(14);
    const isOutOfSight = action === 0 || action === 4;
    if (isOutOfSight && giver === till) rankThere = 2; // After looking away, the user may have forgotten about the cash.
    // The order of the branches matters. Cash is given only where a till asks for it and only
    // once, and after that nobody abandons the hand-back. A draw whose condition doesn't hold
    // falls through to the later branches, and may do nothing.
    if (action === 0) app.hidden();
    else if (action === 1) book.isPaused = random(3) === 0;
    else if (action === 2 && random(3) === 0) await till.launch();
    else if (action === 4) records.moveSelection(1);
    else if (action < 7 && !giver && asks(till.status)) giver = till;
    else if (section.card?.busy) await vi.advanceTimersByTimeAsync(1_000);
    else if (action > 8 && giver && cash?.confirm) press("confirmRefund");
    else if (action > 11 && !giver && cash?.abandon) press("abandonHandBack");
    else if (action > 7 && cash?.begin) press("beginHandBack");
    await vi.advanceTimersByTimeAsync(random(4) ? 300 : 6_000);
    await till.survive();
    // The app comes back into view only after time has passed, so answers can arrive while nobody
    // is looking.
    if (action === 0) till.counter.app.shown();
    if (action === 4) till.counter.app.search.records.moveSelection(-1);
    const where = `: seed ${seed}, turn ${turn}.`;
    // Looks at all three tills after each turn, because an action at one of them can change what
    // the others show.
    for (const each of tills) {
      const { status } = each;
      seen.add(status);
      if (!giver) continue;
      const rank = rankOf(status);
      // The giver knows that the cash is gone, so that status may be vague but must not become
      // less clear than before. The other people don't know, so theirs must give the full warning
      // at once: a rank of 1 passes at the giver's till and fails elsewhere.
      if (rank < (each === giver ? rankThere : 2)) throw new Error(`Cash that is gone is asked for again${where}`);
      if (each === giver) rankThere = rank;
    }
    // Applies even before any cash is given, since two people who are asked at the same time could
    // both pay.
    if (tills.filter(each => asks(each.status)).length > 1)
      throw new Error(`Two people are asked for the cash${where}`);
  }
  // Both marks have to be on the same payment. A confirmation without a hand-off doesn't count.
  return { seen, isConfirmed: book.all[0]?.tenders.some(({ confirmed, handoff }) => confirmed && handoff) ?? false };
}

/**
 * These are the two openings that can lead a person to take cash out of the till, the second one
 * under a condition.
 */
function asks(status: string): boolean {
  return status.startsWith("Hand $") || status.startsWith("If the customer");
}

/** How clearly the status warns against giving the cash again, from 0 to 2. Must never fall once the cash was given. */
function rankOf(status: string): number {
  // Has to come first, because `asks` is true for this text as well and would rank it 1.
  if (status.startsWith("Hand $")) return 0;
  return asks(status) || status.includes("couldn't read") ? 1 : 2;
}
