import { expect, onTestFinished, test } from "vitest";
import { squareCounter } from "../people/squareDesk";
import { CLAIM_SALE } from "../service/money/squareSales";
import { startService } from "../service/service";
import { Documents } from "../service/zoho/zohoDocuments";
import { startApp } from "./app";
import { person } from "./person";

test("a Square sale is claimed once by keyboard, though the app is killed while the claim is out", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = squareCounter().zoho;
  const app = await startApp({ signedIn: service });
  const { keyboard, panel, goTo, shows, pressButton } = person(app);
  const choose = async () => {
    await goTo("Control+Digit6", "invoices");
    await keyboard.type("501");
    await shows("Details checked");
    await pressButton("Claim Square sale…");
    await shows("exactly what it owes");
  };

  await choose();
  service.next(CLAIM_SALE, { answer: "never" });
  await (await panel()).getByRole("button", { name: "Claim this sale" }).first().press("Enter");
  await expect.poll(() => service.askedOf(CLAIM_SALE).length).toBe(1);
  await app.restart("SIGKILL");
  await choose();
  await shows("The Plandrel never got this");
  await pressButton("Try again");
  await shows("Square sale of $100.00 claimed for invoice INV-501");
  const keys = service.askedOf(CLAIM_SALE).map(({ body }) => body.operationKey);
  expect([keys.length, new Set(keys).size]).toEqual([2, 1]);
  expect(service.zoho.of(Documents).all("paymentsReceived")).toHaveLength(1);
});
