import { expect, test } from "vitest";
import { signedInFiles } from "../../testing/people/signedIn";
import { BASES, Trimming } from "../../testing/people/trimming";
import { connectionWith } from "../../testing/service/plandrel";
import { finishInTessan } from "../../testing/service/quote/plandrelPage";
import { FloorPlans, KITCHEN_DESIGN, TRIM } from "../../testing/service/quote/trim";
import { Refusal } from "../../testing/service/routes";

const SIGN_IN_AGAIN = "Sign in again in Settings → Plandrel to get a design's exact counts.";

test("a design's counts take the estimates' place, and go on the quote", async () => {
  const at = await Trimming.over(BASES);
  at.send.setTrimIncluded("crown", true);
  await at.askDesign();
  expect(at.sheet).toMatchObject({ exact: true, notes: [expect.stringContaining("Crown won't fit")] });
  await at.set();
  expect(at.quantities.slice(2)).toEqual(["3 TK8_WS", "4 CM4_WS"]);
});

test("what the design doesn't need comes off the quote, and what the catalog lacks is named", async () => {
  const at = await Trimming.over({ ...BASES, CM4_WS: 2 });
  const plan = { name: "Pantry", toeKickSKU: "TK4_ES", runs: { "toe-kick": [60] } };
  at.service.zoho.of(FloorPlans).byID.set(KITCHEN_DESIGN.id, plan);
  await at.askDesign();
  await at.set();
  expect([at.quantities, at.pane.notice]).toEqual([
    ["2 B24_WS", "1 B36_WS"],
    { text: "Set no CM4_WS on the quote. Left off TK4_ES: not in the catalog here.", isProblem: true },
  ]);
});

test("an answer for earlier choices never lands, also when the design has been asked again", async () => {
  const at = await Trimming.over(BASES);
  const releaseFirst = await at.askDesignAndWait();
  await at.set();
  at.send.setTrimIncluded("crown", true);
  expect(at.sheet).toMatchObject({ asking: false, error: null, notice: expect.stringContaining("estimates again") });
  const releaseSecond = await at.askDesignAndWait();
  releaseFirst();
  await at.atRest();
  expect(at.sheet).toMatchObject({ asking: true, exact: false });
  releaseSecond();
  await expect.poll(() => at.ticked).toEqual(["3 pieces TK8_WS", "4 pieces CM4_WS"]);
});

test("a design that can't be opened says so in the service's words, and the estimate can still be set", async () => {
  const at = await Trimming.over(BASES, { design: { ...KITCHEN_DESIGN, id: "gone" } });
  await at.askDesign();
  expect(at.sheet).toMatchObject({ error: "You can't open that design.", exact: false, setDisabled: false });
});

test("a sign-in that loses its designs is not used for them again", async () => {
  const at = await Trimming.over(BASES);
  const headers = { "WWW-Authenticate": 'Bearer error="insufficient_scope"' };
  at.service.next(TRIM, { answer: new Refusal(403, { error: "No.", code: "insufficient_scope" }, headers) });
  await at.askDesign();
  await at.askDesign();
  expect([at.sheet.error, at.service.asked.filter(({ route }) => route === TRIM).length]).toEqual([SIGN_IN_AGAIN, 1]);
});

test("without the grant, and in the demo, the sheet says why no design can be asked", async () => {
  const at = await Trimming.over(BASES, {}, signedInFiles(connectionWith({ designs: false })));
  expect(at.sheet).toMatchObject({ unavailable: SIGN_IN_AGAIN, designButton: { disabled: true } });
  at.send.tryDemo();
  at.finishDesign(finishInTessan({ B30_WS: 1 }));
  at.send.openTrim("click");
  expect(at.sheet.unavailable).toBe("Exact counts from a design aren't available with demo data.");
});
