import { expect, test } from "vitest";
import { nextTurn } from "../../testing/computer/timers";
import { Quoting } from "../../testing/people/quoting";
import { Refusal } from "../../testing/service/routes";
import { CREATE_ESTIMATE } from "../../testing/service/zoho/zohoEstimates";

test.each(["list", "import"] as const)("a waiting %s never gets onto the quote to which a notice leads", async kind => {
  const at = await new Quoting().ready();
  await at.choose("Ann Plain");
  await at.add("B30_WS");
  at.service.delay = () => 50;
  at.service.next(CREATE_ESTIMATE, { answer: new Refusal(400, { message: "Not now." }) });
  at.send.createOrOpenQuoteDraft();
  while (at.service.askedOf(CREATE_ESTIMATE).length === 0) await nextTurn();
  at.send.clearQuote();
  await expect.poll(() => at.state.leftWork[0]?.text).toContain("The quote for Ann Plain");

  if (kind === "list") at.send.requestPasteList();
  else at.send.requestQuoteImport();
  await expect.poll(() => at.app.pasting.state).not.toBeNull();
  at.app.pasting.type("3 W3030_WS");
  at.send.hideQuoteComposer();
  at.send.openLeft(at.state.leftWork[0]?.key);
  await at.atRest();
  const shown = [at.lines, at.waiting, at.app.pasting.state?.text];
  if (kind === "import") expect(shown).toEqual([[], [expect.stringContaining("Ann Plain")], "3 W3030_WS"]);
  else expect(shown).toEqual([["1 B30_WS 100.00"], ["The pasted list waits."], undefined]);
});
