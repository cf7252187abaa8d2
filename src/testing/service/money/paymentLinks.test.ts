/*
 * Checks that the web addresses the service hands out really open, using the sample company and
 * real HTTP. It pays part of a link through its page and reads the lower amount due through the
 * client, then opens the page of a design.
 */
import { expect, test } from "vitest";
import { LinkedDesign } from "../../../core/designs/linkedDesign";
import { plandrelDesigns } from "../../../core/designs/plandrelDesigns";
import { readPayable, readQuoteLinks } from "../../../core/paymentLinks/paymentLinkRoutes";
import { dec } from "../../../core/values/decimal";
import { fetchTransport } from "../../computer/nodeNetwork";
import { drivenClient } from "../plandrelClient";
import { startService } from "../service";
import { Documents } from "../zoho/zohoDocuments";
import { linkState, SquareLinks } from "./squareLinks";

test("the company's links can be paid, and its designs opened, in a browser", async () => {
  const service = await startService({ hasCompany: true });
  const organizationID = service.person.booksOrganizationId ?? "";
  const { client } = drivenClient(await service.connection(), { transport: fetchTransport, now: Date.now });

  // Links with an owner are a colleague's, which the route for a quote's links leaves out, so
  // `links[0]` would not be found by them.
  const open = service.zoho.of(SquareLinks).all.find(link => linkState(link) === "open" && !link.owner);
  const estimateID = String(open?.quote.estimate_id);
  const { links } = await readQuoteLinks(client, { organizationID, estimateID });
  const { link, url, amountDue } = await readPayable(client, links[0]?.id ?? "");
  expect(await (await fetch(url)).text()).toContain(`Invoice ${link.retainerNumber}`);
  // Sent as a customer might type it, with a dollar sign; the page has to read it as 10.5. A part
  // payment leaves the link open, so it can still be read as payable.
  await fetch(url, { method: "POST", body: new URLSearchParams({ amount: "$10.50" }) });
  expect(await readPayable(client, link.id)).toMatchObject({ amountDue: amountDue.minus(dec("10.5")) });

  const [quote] = service.zoho.of(Documents).all("quotes");
  const about = { organizationID, estimateID: String(quote?.estimate_id), reference: "", customerID: null };
  const [design] = await plandrelDesigns(client, about);
  expect(design && LinkedDesign.summary(design)).toBe("14.3′ × 10′ room · 60 items");
  // An absent design would give an empty address, on which `fetch` rejects.
  expect((await fetch(design?.url ?? "")).status).toBe(200);
  await service.stop();
});
