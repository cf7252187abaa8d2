import { expect, onTestFinished, test } from "vitest";
import { smallShop } from "../quoting";
import { startService } from "../service/service";
import { ZOHO_WRITE } from "../service/zoho";
import { CRM } from "../service/zohoCRM";
import { Contacts } from "../service/zohoCustomers";
import { Documents } from "../service/zohoDocuments";
import { startApp } from "./app";
import { person } from "./person";
import { signInFromPanel } from "./signingIn";

test("a new customer and their quote are made once, though the app is killed during two of the writes", async () => {
  const service = await startService({ openLink: link => void app.startAgain(link) });
  onTestFinished(() => service.stop());
  service.zoho = smallShop();
  const app = await startApp({ service: service.address });
  const { keyboard, panel, shows, inMode, goTo } = person(app);
  await signInFromPanel(app, "Zoho Books quote choices synced");
  await inMode("items");

  await keyboard.type("b30");
  await shows("B30_WS");
  await keyboard.press("Alt+Enter");
  await keyboard.press("Control+Shift+KeyN");
  const press = async (name: string) => (await panel()).getByRole("button", { name }).press("Enter");
  const firstName = (await panel()).getByLabel("Customer first name");
  await expect.poll(() => firstName.evaluate(field => field.matches(":focus"))).toBe(true);
  for (const text of ["Ann", "Lee", "ann@lee.example", "", "Lee kitchen"]) {
    await keyboard.type(text);
    await keyboard.press("Tab");
  }
  /** Everything that Zoho has to say of the quote is there by then. */
  const create = async (title: string) => {
    await (await panel()).locator(".quote-create .button:not([aria-disabled])", { hasText: title }).waitFor();
    await keyboard.press("Control+Enter");
  };

  /** Books gets the next write, and the app dies before the answer. */
  const killedDuring = async (title: string, landed: boolean) => {
    const writes = service.askedOf(`${ZOHO_WRITE}?service=books`).length;
    service.next(`${ZOHO_WRITE}?service=books`, { answer: "never", landed });
    await create(title);
    await expect
      .poll(() => service.askedOf(`${ZOHO_WRITE}?service=books`).length, { timeout: 20_000 })
      .toBe(writes + 1);
    await app.restart("SIGKILL");
    await goTo("Control+Digit0", "items");
  };
  await killedDuring("Create customer & quote", true);
  await killedDuring("Find customer & continue", false);
  await shows("The result of Creating Books quote is unconfirmed. Check Zoho before retrying that step.");
  await press("I checked Zoho…");
  await press("I checked; it did not complete");
  await create("Continue & open in Quotes");
  await inMode("quotes");

  const { leads, accounts, deals } = service.zoho.of(CRM);
  const customers = service.zoho.of(Contacts).all.filter(({ contact_name }) => contact_name === "Ann Lee");
  const quotes = service.zoho.of(Documents).all("quotes");
  expect([leads, accounts, deals, customers, quotes].map(({ length }) => length)).toEqual([1, 1, 1, 1, 1]);
  await shows("Ann Lee");
});
