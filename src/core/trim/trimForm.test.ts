/*
 * Follows the trim sheet from opening through ticking, typing and asking the design to the
 * sentence that says what will be set on the quote. Functions that change a `TrimForm` return a
 * form, so the tests chain them and then read the result through `trimSheetState`. Two sources
 * compete for the numbers: estimates from the quote's cabinets, and counts from the design, which
 * hold only until a choice changes. The last tests cover trim that has to follow its cabinets to
 * another color.
 */
import { expect, test } from "vitest";
import { COMPANY_ITEMS, cabinet, cabinets, inColours } from "../../testing/records/cabinets";
import { cabinetLines, designLine, designTrim } from "../../testing/records/trim";
import { KITCHEN_DESIGN } from "../../testing/service/quote/trim";
import { makeDraft } from "../quote/quoteDraft";
import type { QuoteLine } from "../quote/quoteLine";
import type { DesignTrimLine } from "./designTrim";
import { TrimForm, type TrimSubject } from "./trimForm";
import type { TrimRole } from "./trimRole";
import { trimSheetState } from "./trimSheetState";

/**
 * The bases have 2 × 24 + 36 = 84 inches of front, which takes 1 stick of toe kick with waste. The
 * wall cabinets have 4 × 30 = 120 inches, which takes 2 sticks of crown.
 */
const KITCHEN = ["2 × B24_WS", "B36_WS", "4 × W3030_WS"];
const NOTHING_TO_SET = "Tick a kind of trim that the quote needs pieces of.";

function opened(lines = KITCHEN, changes: Partial<TrimSubject> = {}): TrimForm {
  const subject = { catalog: COMPANY_ITEMS, designLink: KITCHEN_DESIGN, designUnavailable: null };
  // `changes` comes last, so that a test can replace the catalog or the design link.
  return TrimForm.open({ ...subject, lines: cabinetLines(...lines), ...changes });
}

function counted(form: TrimForm, ...lines: readonly DesignTrimLine[]): TrimForm {
  // The form has to be asking before it is answered, because an answer that it isn't waiting for
  // is ignored.
  return TrimForm.designAnswered(TrimForm.askingDesign(form), designTrim(lines));
}

/**
 * The draft is made from the form's own lines, so what is "on the quote now" and what the summary
 * changes refer to the same quote.
 */
const shown = (form: TrimForm) => trimSheetState(form, 1, makeDraft({ lines: form.lines as readonly QuoteLine[] }));
const row = (form: TrimForm, role: TrimRole) => shown(form).rows.find(each => each.role === role);

test("opens with the toe kick of the quote's cabinets, ready to be set", () => {
  expect(shown(opened())).toMatchObject({ summary: "Sets 1 TK8_WS on the quote.", setDisabled: false, exact: false });
  expect(shown(opened()).rows.slice(0, 2)).toMatchObject([
    { name: "Toe kick", highlighted: true, choices: null, lengthPlaceholder: "84″", pieces: "1 piece", onQuote: null },
    { name: "Crown", included: false, choices: ["CM2_WS", "CM4_WS"], pieces: "2 pieces", designLength: null },
  ]);
});

test("has nothing to set from a catalog without trim", () => {
  // Without trim in the catalog there are no rows, so moving the highlight has to leave it null
  // instead of choosing a row that doesn't exist.
  const form = TrimForm.moveHighlight(opened(KITCHEN, { catalog: cabinets("B24_WS") }), 1);
  expect(form.highlighted).toBeNull();
  expect(shown(form)).toMatchObject({ rows: [], empty: expect.any(String), blocker: NOTHING_TO_SET, summary: "" });
});

// The pieces include waste: 15 feet are 180 inches, or 198 with waste, which takes 3 sticks. A
// blank text goes back to the estimate of 84 inches, so it isn't an error.
test.each([
  ["120", { pieces: "2 pieces", invalid: false }, null],
  ["15'", { pieces: "3 pieces", invalid: false }, null],
  [" ", { pieces: "1 piece", invalid: false, detail: "Fronts of 3 cabinets" }, null],
  [
    "abc",
    { invalid: true, detail: expect.stringContaining("Type inches") },
    `Enter toe kick's length in inches, or feet and inches, such as 120 or 10' 6".`,
  ],
])("typing %j over a length", (lengthText, expected, blocker) => {
  // The 500 typed first must leave no trace, whether the next text is a length, blank or
  // unreadable.
  const form = TrimForm.typeLength(TrimForm.typeLength(opened(), "toe-kick", "500"), "toe-kick", lengthText);
  expect(row(form, "toe-kick")).toMatchObject({ ...expected, lengthText, lengthPlaceholder: "84″" });
  expect(shown(form)).toMatchObject({ blocker, setDisabled: blocker !== null });
});

test("an unreadable length is in nobody's way while it isn't ticked, or the design's counts stand in its place", () => {
  const form = TrimForm.typeLength(opened(), "crown", "abc");
  expect(shown(form).blocker).toBeNull();
  // Crown is ticked here, so its unreadable text would block the form if the design's count didn't
  // replace it.
  const exact = counted(TrimForm.toggle(form, "crown"), designLine("CM4_WS", 2));
  expect([shown(exact).blocker, row(exact, "crown")?.invalid]).toEqual([null, false]);
});

test("the highlight stops at either end", () => {
  const form = opened(KITCHEN, { catalog: cabinets("TK8", "SHOE", "SM8") });
  const after = (...offsets: number[]) => offsets.reduce(TrimForm.moveHighlight, form).highlighted;
  // Steps past the end aren't remembered: after three steps down through three rows, a single step
  // up already leaves the last row.
  expect([after(-1), after(1), after(1, 1, 1), after(1, 1, 1, -1)]).toEqual(["toe-kick", "shoe", "scribe", "shoe"]);
  // The catalog of this test has no crown, so there is no such row. The same object comes back,
  // which shows that nothing changed.
  expect(TrimForm.highlight(form, "crown")).toBe(form);
});

test("profiles step around the ends, and each says what the quote has of it", () => {
  const form = opened([...KITCHEN, "3 × CM4_WS"]);
  const onQuote = "3 on the quote now. Set on quote replaces that.";
  // Crown starts with CM4_WS, because the quote has it. That is the last of two choices, so one
  // step forward wraps around to CM2_WS, and one step back wraps to CM4_WS again.
  const next = TrimForm.stepProfile(form, "crown", 1);
  expect(row(next, "crown")).toMatchObject({ sku: "CM2_WS", onQuote: null });
  expect(row(TrimForm.stepProfile(next, "crown", -1), "crown")).toMatchObject({ sku: "CM4_WS", onQuote });
  expect(TrimForm.choose(form, "crown", "TK8_WS")).toBe(form);
});

test("keeps what the quote has of a kind that isn't ticked, or that the estimate has no piece of", () => {
  // Shoe is ticked when the form opens, because the quote already has some, so this toggle unticks
  // it. Scribe stays ticked but has no estimate, and that must not remove the 2 pieces from the
  // quote.
  const form = TrimForm.toggle(opened(["B24_WS", "3 × SHOE_WS", "2 × SM8_WS"]), "shoe");
  expect(shown(form)).toMatchObject({
    summary: "Sets 1 TK8_WS on the quote.",
    staying: "Stays on the quote as it is: 3 SHOE_WS, 2 SM8_WS.",
  });
  expect([row(form, "shoe")?.onQuote, row(form, "scribe")?.onQuote]).toEqual([
    "3 on the quote now. Set on quote keeps that.",
    "2 on the quote now. Set on quote keeps that.",
  ]);
});

test("while it is priced only the highlight moves, and a typed length is taken back", () => {
  const form = { ...opened(), pricing: true };
  expect(TrimForm.toggle(form, "crown")).toBe(form);
  expect(TrimForm.stepProfile(form, "crown", 1)).toBe(form);
  const typed = TrimForm.typeLength(TrimForm.moveHighlight(form, 1), "crown", "10' 6");
  // Crown is highlighted because the move was allowed, but the typed text is gone. Keeping it
  // would show a length that isn't part of what is being priced.
  expect(row(typed, "crown")).toMatchObject({ highlighted: true, lengthText: "" });
  expect(shown(typed)).toMatchObject({ lengthReset: 1, setDisabled: true, designButton: { disabled: true } });
});

test.each<[TrimRole[], object | null]>([
  [[], { toeKick: true, profiles: {} }],
  [["toe-kick", "crown", "shoe"], { toeKick: false, profiles: { crown: "CM4_WS", shoe: "SHOE_WS" } }],
  [["toe-kick"], null],
])("asks the design for what is ticked, after toggling %j", (roles, request) => {
  // Only toe kick is ticked at first, so toggling it removes it from the request. `reduce` also
  // passes the index and the array, so an optional third parameter of `toggle` would receive the
  // index.
  const form = roles.reduce(TrimForm.toggle, opened());
  expect(TrimForm.designRequest(form)).toEqual(request && { designID: "k7Qe2", ...request });
});

// A design that could be asked, but not now, keeps a disabled button and gives the reason. Without
// a link, or with a design that isn't in the cloud, there is no button, and the reason isn't shown
// either.
test.each<[Partial<TrimSubject>, object]>([
  [{ designUnavailable: "Sign in." }, { designButton: { disabled: true }, unavailable: "Sign in." }],
  [
    { designLink: null, designUnavailable: "Sign in." },
    { designButton: null, unavailable: null },
  ],
  [{ designLink: { ...KITCHEN_DESIGN, cloud: false } }, { designButton: null, unavailable: null }],
])("can't ask the design with %j", (subject, state) => {
  const form = opened(KITCHEN, subject);
  expect(TrimForm.designRequest(form)).toBeNull();
  expect(shown(form)).toMatchObject(state);
});

test("waits for the design, then shows its counts for the kinds that were asked", () => {
  const asking = TrimForm.askingDesign(TrimForm.toggle(TrimForm.typeLength(opened(), "crown", "500"), "crown"));
  expect(shown(asking)).toMatchObject({ blocker: "Wait for the design's counts.", designButton: { disabled: true } });
  // Crown adds up to 96 + 96 + 76.5 + 30 = 298.5 inches in two profiles, and replaces the typed
  // 500. Toe kick was asked but has no line, which means that the design needs none. Shoe wasn't
  // asked, so its 9 pieces are ignored.
  const lines = [designLine("CM4_WS", 3, [96, 96, 76.5]), designLine("CM2_WS", 1, [30]), designLine("SHOE_WS", 9)];
  const form = TrimForm.designAnswered(asking, designTrim(lines, { wastePercent: 12.25, notes: ["Low ceiling."] }));
  expect(shown(form)).toMatchObject({
    ...{ asking: false, exact: true, notes: ["Low ceiling."], summary: "Sets 3 CM4_WS, 1 CM2_WS on the quote." },
    source: "Exact counts from the design “Smith kitchen”, with 12.3% for waste.",
  });
  expect(shown(form).rows.slice(0, 4)).toMatchObject([
    { designLength: "0″", pieces: "0 pieces", detail: "The design needs none." },
    {
      ...{ designLength: "298.5″", pieces: "4 pieces" },
      detail: "3 × CM4_WS: 22′ 4.5″ in 3 cuts · 1 × CM2_WS: 2′ 6″ in 1 cut",
    },
    { designLength: null },
    { designLength: null, pieces: "1 piece" },
  ]);
});

test.each<[string, (form: TrimForm) => TrimForm]>([
  ["tick", form => TrimForm.toggle(form, "scribe")],
  ["profile", form => TrimForm.choose(form, "crown", "CM2_WS")],
])("another %s puts the design's counts away, also those still to come", (_, change) => {
  // The choice changes while the design is still being asked, so neither the answer with 7 pieces
  // nor the later failure may have any effect. Otherwise the sheet would show counts for choices
  // that no longer apply.
  const late = TrimForm.designAnswered(change(TrimForm.askingDesign(opened())), designTrim([designLine("TK8_WS", 7)]));
  for (const form of [change(counted(opened(), designLine("TK8_WS", 7))), TrimForm.designFailed(late, "Too late.")]) {
    expect(shown(form)).toMatchObject({
      ...{ exact: false, asking: false, error: null, summary: "Sets 1 TK8_WS on the quote." },
      notice: "Choices changed, so these are estimates again. Get the design's counts again for exact ones.",
    });
    expect(shown(TrimForm.askingDesign(form)).notice).toBeNull();
  }
  // Without counts or a request to put away, the same change gives no notice.
  expect(shown(change(opened())).notice).toBeNull();
});

test("the design's counts outlast what changes no choice, and a request that fails", () => {
  const exact = counted(opened(), designLine("TK8_WS", 7));
  // Neither step changes a choice: toe kick is already ticked, and it has just one profile to step
  // through. The 7 pieces must survive both, and also the length typed for shoe below.
  const same = TrimForm.stepProfile(TrimForm.setIncluded(exact, "toe-kick", true), "toe-kick", 1);
  const failed = TrimForm.designFailed(TrimForm.askingDesign(TrimForm.typeLength(same, "shoe", "9")), "No answer.");
  expect(shown(failed)).toMatchObject({ error: "No answer.", asking: false, summary: "Sets 7 TK8_WS on the quote." });
  expect(shown(TrimForm.askingDesign(failed)).error).toBeNull();
});

test.each<[what: string, lines: DesignTrimLine[], summary: string, missing: string | null]>([
  ["takes off what the design needs none of", [designLine("CM4_WS", 0)], "no CM4_WS", null],
  ["swaps it for the design's own profile", [designLine("CM2_WS", 2)], "2 CM2_WS, no CM4_WS", null],
  ["adds up an item's lines", [designLine("CM4_WS", 2), designLine("CM4_WS", 5)], "CM4_WS 3 → 7", null],
  [
    "leaves off what no single active item is",
    ["CM9_WS", "CM9_WS", "CM6_WS", "CM7_WS", "CM4_WS"].map(sku => designLine(sku, 1)),
    "CM4_WS 3 → 1",
    "Leaves off CM9_WS, CM6_WS, CM7_WS: not in the catalog here.",
  ],
])("Set on quote %s", (_, lines, summary, missing) => {
  // CM6_WS is in the catalog twice and CM7_WS is inactive, so neither can be matched to a single
  // active item. CM9_WS isn't there at all, and is named once although the design lists it twice.
  const unusable = [cabinet("CM6_WS"), cabinet("CM6_WS", { id: "2" }), cabinet("CM7_WS", { status: "inactive" })];
  const form = counted(opened(["3 × CM4_WS"], { catalog: [...COMPANY_ITEMS, ...unusable] }), ...lines);
  expect(shown(form)).toMatchObject({ summary: `Sets ${summary} on the quote.`, missing });
});

const COLOURFUL = cabinets(...["TK8", "CM2", "CM4", "SM8"].flatMap(core => inColours(`${core}_WS`)));
/**
 * The wall cabinets outnumber the bases 5 to 3 and have another color, so toe kick gets the right
 * color only if it follows the cabinets that take it, not the majority on the quote.
 */
const GRAY_BASES = ["4 × W3030_WS", "W1530_WS", "2 × B24_GS", "B36_GS"];

// The old color is removed only as far as no cabinet needs it. With a B30_WS on the quote, its 30
// inches still take 1 TK8_WS, so 3 become 1 instead of none.
test.each<[what: string, lines: string[], summary: string]>([
  ["of the cabinets that take it", GRAY_BASES, "1 TK8_GS"],
  ["of all that take it", [...GRAY_BASES, "DB30_NS"], "1 TK8_GS, 1 TK8_NS"],
  ["that they have now", [...GRAY_BASES, "3 × TK8_WS"], "1 TK8_GS, no TK8_WS"],
  ["that they have now, in the quote's own profile", ["4 × W3030_GS", "2 × CM2_WS"], "2 CM2_GS, no CM2_WS"],
  ["that others still have", [...GRAY_BASES, "B30_WS", "3 × TK8_WS"], "1 TK8_GS, TK8_WS 3 → 1"],
])("trim has the color %s", (_, lines, summary) => {
  expect(shown(opened(lines, { catalog: COLOURFUL })).summary).toBe(`Sets ${summary} on the quote.`);
});

test("a row says what the cabinets of other colors take of it", () => {
  const form = opened([...GRAY_BASES, "DB30_NS", "SP2434.5_NS"], {
    catalog: [...COLOURFUL, ...cabinets("SBM2_WS", "SBM2_NS")],
  });
  // The text before "The others" describes only the gray cabinets, 2 × B24 and B36. They have no
  // open end, so the panel's piece of SBM2_NS appears among the others.
  expect([row(form, "toe-kick")?.detail, row(form, "base")?.detail]).toEqual([
    "Fronts of 3 cabinets. The others take 1 TK8_NS.",
    "Only at open ends. Add an end panel or skin to count one, or enter a length. The others take 1 SBM2_NS.",
  ]);
});

test("the design's toe kick has the color that the cabinets have by now", () => {
  // The design still answers with TK8_WS, although the bases are gray by now. Its 3 pieces are
  // therefore compared with the TK8_GS on the quote, so 1 becomes 3.
  const form = counted(opened([...GRAY_BASES, "TK8_GS"], { catalog: COLOURFUL }), designLine("TK8_WS", 3));
  expect([shown(form).summary, row(form, "toe-kick")?.detail]).toEqual([
    "Sets TK8_GS 1 → 3 on the quote.",
    "3 × TK8_GS: 7′ 6″ in 1 cut",
  ]);
});

// The design's 3 pieces are divided, not repeated for each color, so both rows add up to 3. The
// gray bases and the other base would each take 1 piece by estimate, and the rows fix which color
// gets the third.
test.each([
  ["DB30_NS", "2 TK8_GS, 1 TK8_NS"],
  ["DB30_WS", "2 TK8_WS, 1 TK8_GS"],
])("the design's count is shared out among gray bases and a %s", (base, summary) => {
  const form = counted(opened([...GRAY_BASES, base], { catalog: COLOURFUL }), designLine("TK8_WS", 3));
  expect(shown(form).summary).toBe(`Sets ${summary} on the quote.`);
});

test("a chosen profile follows the cabinets to another color", () => {
  const chosen = TrimForm.choose(TrimForm.toggle(opened(KITCHEN, { catalog: COLOURFUL }), "crown"), "crown", "CM2_WS");
  // The choice was CM2_WS, but no cabinet has that color any more. The profile is kept and only
  // its color changes, so 120 inches take 2 CM2_GS instead of the usual CM4.
  const form = TrimForm.recounted(chosen, cabinetLines("2 × B24_GS", "4 × W3030_GS"), COLOURFUL);
  expect(shown(form)).toMatchObject({ summary: "Sets 1 TK8_GS, 2 CM2_GS on the quote.", problem: null });
});

test.each([
  [["2.0 × B24", "B36"], true],
  [["3 × B24", "B36"], false],
  [["2 × B24", "B30"], false],
  [["2 × B24"], false],
  [["2 × B24", "B36", "B36"], false],
])("knows whether it has counted %j", (lines, expected) => {
  // Quantities are compared as numbers, so 2.0 equals 2. A changed quantity, another cabinet, a
  // missing line and an additional line each mean that the form has to count again.
  expect(TrimForm.hasCounted(opened(["2 × B24", "B36"]), cabinetLines(...lines))).toBe(expected);
});
