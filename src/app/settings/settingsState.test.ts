/*
 * Checks the texts that `settingsState` derives from an app model, above all those of the sign-in
 * section. `signedIn` builds an app over in-memory files that already hold a credential, so the
 * account's request is waiting when a test begins. The test then answers or fails that request
 * through the driven transport, polls until `isLoading` is false, and reads the state. That state
 * is a snapshot, so it has to be fetched again after a change.
 */
import { expect, test } from "vitest";
import { MAKER } from "../../core/maker";
import type { PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import { makeOrganization } from "../../core/zoho/organization";
import { secretBox } from "../../main/desktop/secretBox";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { testModel } from "../../testing/people/models";
import { officeModel } from "../../testing/people/office";
import { filesWith, withOwnTheme } from "../../testing/records/themes";
import { connectionWith, drivenTransport } from "../../testing/service/plandrel";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { PlandrelCredentialStore } from "../plandrel/plandrelCredentialStore";
import { FileStorage } from "../storage/persistence";
import { settingsState } from "./settingsState";

/** Starts the app with a saved sign-in, so that it loads the account. */
function signedIn(grants: Partial<PlandrelConnection> = {}) {
  const files = memoryFiles();
  const storage = new FileStorage("", files);
  const secrets = secretBox("Anna");
  // Saved before the app is built, and with the same files and secret box that the app gets, so
  // that the app finds a sign-in as it starts.
  new PlandrelCredentialStore(storage, secrets).save(connectionWith(grants));
  const service = drivenTransport();
  const app = testModel({ files, secrets, transport: service.transport, service: MAKER.service });
  return { app, service, storage };
}

const ACCOUNT = { email: "anna@quorvel.example", booksOrganizationId: "700000001", booksOrganizationName: "Quorvel" };

// A row's `shown` lists just what differs from a quiet state, so a note that the row leaves out
// has to be null. `account: null` makes the request fail, and a row without `grants` keeps those
// of `connectionWith`.
test.each([
  {
    what: "signed in",
    account: ACCOUNT,
    shown: {
      ...{ signedIn: "anna@quorvel.example", organization: "Quorvel" },
      step: "Signed in as anna@quorvel.example",
    },
  },
  {
    what: "without a Books organization",
    account: { email: ACCOUNT.email },
    shown: { organization: "None", organizationNote: expect.stringContaining("Connect Zoho Books") },
  },
  {
    what: "with a sign-in that can't reach Zoho",
    grants: { zoho: false },
    account: ACCOUNT,
    shown: { organization: "Quorvel", zohoNote: expect.stringContaining("Sign in to Quorvel again") },
  },
  {
    what: "with a sign-in that may not list designs",
    grants: { designs: false },
    account: ACCOUNT,
    shown: { lackingNote: "Sign in again to see the designs behind a quote." },
  },
  {
    what: "with a sign-in that is good for little",
    grants: { assistant: false, designs: false, salesOrders: false },
    account: ACCOUNT,
    shown: {
      lackingNote:
        "Sign in again to use Quorvel's AI, see the designs behind a quote, and submit sales orders of paid quotes.",
    },
  },
  {
    what: "with an account that couldn't be read",
    account: null,
    shown: { signedIn: "Signed in", organization: "Unknown", message: expect.any(String) },
  },
])("$what, Settings says so and nothing else", async ({ account, shown, grants }) => {
  const { app, service } = signedIn(grants);
  // Holds for all rows, because nothing has been answered yet. No organization name is saved
  // either, so the fallback is "Checking…" and not yet "Unknown".
  expect(settingsState(app).signIn).toMatchObject({
    ...{ signedIn: "Signed in", organization: "Checking…", message: null },
    step: "Reading your account…",
  });
  if (account) service.answer(200, account);
  else service.fail();
  // A failed request ends the loading as well, so one poll serves both outcomes.
  await expect.poll(() => app.payments.account.isLoading).toBe(false);
  const quiet = {
    lackingNote: null,
    organizationNote: null,
    zohoNote: null,
    warning: null,
    message: null,
    leftovers: [],
  };
  // Later keys win: `shown` replaces the nulls of `quiet`. Fields in neither of them, such as
  // `loadingAccount`, aren't compared.
  expect(settingsState(app).signIn).toMatchObject({ ...quiet, ...shown });
});

test("Texting says why nothing can be sent", () => {
  const app = officeModel(new ZohoRecords());
  // A function, so that each call reads the connection as `useDemo` or `disconnect` has left it.
  const texting = () => settingsState(app).texting;
  expect(texting()).toContain("Zoho Voice");
  app.connection.useDemo();
  expect(texting()).toContain("demo data");
  app.connection.disconnect();
  expect(texting()).toBe("Sign in to Quorvel in Settings → Plandrel first.");
});

test("an organization that is known has its name in Settings also when the account can't be read", async () => {
  const { app, service } = signedIn();
  // Once the request has failed, this saved name is all that is left to show. Without it the
  // organization would read "Unknown", as in the last row of the table above.
  app.preferences.change({ organization: makeOrganization("700000001", "Quorvel", "USD") });
  service.fail();
  await expect.poll(() => app.payments.account.isLoading).toBe(false);
  expect(settingsState(app).signIn.organization).toBe("Quorvel");
});

test("unfinished payment links of an earlier version are told by their records, or by what can't be read", () => {
  const { app, storage } = signedIn();
  // The folder's name joins "com" and the organization's id, the same two values that `configure`
  // gets below.
  const folder = "payment-links/com-700000001";
  const link = { phase: "awaitingPayment", amount: 1600, quote: { number: "QT-7" }, invoice: { number: "INV-1" } };
  storage.write(`${folder}/link-a.json`, link);
  storage.write(`${folder}/link-b.json`, { retainer: { number: "RET-2" } });
  storage.write(`${folder}/link-c.json`, {});
  storage.write(`${folder}/link-d.json`, []);
  app.payments.configure({ id: "700000001", name: "Quorvel", currencyCode: "USD", pricePrecision: 2 }, "com");
  // Link a has two numbers, an amount and a phase, which make four parts. Link b has just a
  // retainer's number. Link c is a record without any number, so its id stands in. Link d is a
  // list instead of a record, so its file is named.
  expect(settingsState(app).signIn.leftovers).toEqual([
    "Quote QT-7 · Invoice INV-1 · $1,600.00 · Waiting for payment",
    "Retainer invoice RET-2",
    "Link c",
    "link-d.json",
  ]);
});

test("a person's own theme can be chosen too", () => {
  const { themes } = settingsState(testModel({ files: filesWith(withOwnTheme({})) })).appearance;
  // Own themes follow the presets, so the last choice is the one from the file.
  expect(themes.at(-1)?.value).toBe("custom:own");
});
