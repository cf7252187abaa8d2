import { afterEach, expect, test, vi } from "vitest";
import { MAKER } from "../core/maker";
import { makeOrganization } from "../core/zoho/organization";
import { secretBox } from "../main/desktop/secretBox";
import { memoryFiles } from "../testing/computer/memoryFiles";
import { demoModel, testModel } from "../testing/people/models";
import { officeModelAt } from "../testing/people/office";
import { SAM } from "../testing/service/account";
import { MemoryService } from "../testing/service/memoryService";
import { connectionWith, drivenTransport } from "../testing/service/plandrel";
import { OTHER_ORGANIZATION } from "../testing/service/routes";
import { ZOHO, ZohoRecords } from "../testing/service/zoho/zoho";
import type { AppModel } from "./appModel";
import { clock } from "./http/runtime";
import { SearchModel } from "./panel/searchModel";
import { PlandrelCredentialStore } from "./plandrel/plandrelCredentialStore";
import { FileStorage } from "./storage/persistence";

afterEach(() => void vi.restoreAllMocks());

const ORGANIZATION = makeOrganization("700", "Quorvel", "USD");

/** Waits until the app has processed all responses that have arrived. */
const settled = () => new Promise(setImmediate);

/** App signed in to an organization, with an unfinished payment link from an earlier version. */
function atWork(transport = drivenTransport().transport): AppModel {
  const files = memoryFiles();
  const secrets = secretBox("Anna");
  const storage = new FileStorage("", files);
  new PlandrelCredentialStore(storage, secrets).save(connectionWith());
  storage.write("payment-links/com-700/link-1.json", {});
  storage.write("preferences-v1.json", { organization: ORGANIZATION });
  return testModel({ files, secrets, service: MAKER.service, transport });
}

test.each([
  { where: "an organization", begin: () => {} },
  { where: "the demo", begin: (app: AppModel) => app.connection.useDemo() },
])("whoever signs out of $where leaves it", ({ begin }) => {
  const app = atWork();
  expect(app.payments).toMatchObject({ isConnected: true, leftovers: [{ id: "1" }] });
  begin(app);
  app.connection.disconnect();
  expect(app.payments).toMatchObject({ isConnected: false, isDemo: false, leftovers: [] });
  expect(app.connection).toMatchObject({ canSearch: false, organization: null });
  expect(app.items.results).toEqual([]);
});

test("an account that couldn't be read is read again when the panel opens", async () => {
  const service = drivenTransport();
  const app = atWork(request =>
    request.url.endsWith("/account") ? service.transport(request) : new Promise(() => {}),
  );
  await settled();
  app.shown();
  expect(service.requests).toHaveLength(1);
  service.fail();
  await settled();
  app.shown();
  service.answer(200, { email: "anna@quorvel.example" });
  await settled();
  expect(app.payments.account.latest?.email).toBe("anna@quorvel.example");
});

test("a person who works in another organization by now is followed there at the first refusal", async () => {
  const service = new MemoryService(new ZohoRecords());
  const app = officeModelAt(service);
  await settled();
  service.person = { ...SAM, booksOrganizationId: "800", booksOrganizationName: "Quorvel West" };
  app.catalogSync.sync();
  await expect.poll(() => app.connection.organization?.id).toBe("800");
  expect(app.toast.text).toBe("You work in Quorvel West now");
});

test("somebody who has connected Books meanwhile finds the panel ready", async () => {
  const service = new MemoryService(new ZohoRecords());
  service.person = { email: "sam@quorvel.example" };
  const app = officeModelAt(service);
  await expect.poll(() => app.payments.account.isCurrent).toBe(true);
  expect(app.connection.canSearch).toBe(false);
  service.person = SAM;
  app.hidden();
  app.shown();
  await expect.poll(() => app.connection.canSearch).toBe(true);
});

test("an account that contradicts a refusal isn't read again and again", async () => {
  const service = new MemoryService(new ZohoRecords());
  const app = officeModelAt(service);
  await settled();
  const reads = service.askedOf("GET /api/tessan/account").length;
  service.always(ZOHO, { answer: OTHER_ORGANIZATION });
  for (let sync = 0; sync < 3; sync++) {
    app.catalogSync.sync();
    await expect.poll(() => app.catalogSync.isSyncing).toBe(false);
    await settled();
  }
  expect(service.askedOf("GET /api/tessan/account")).toHaveLength(reads + 1);
});

test("an account that names another organization each time is followed no further than once in a while", async () => {
  const service = new MemoryService(new ZohoRecords());
  const app = officeModelAt(service);
  await settled();
  const reads = () => service.askedOf("GET /api/tessan/account").length;
  const before = reads();
  service.always(ZOHO, { answer: OTHER_ORGANIZATION });
  vi.spyOn(service, "person", "get").mockImplementation(() => ({ ...SAM, booksOrganizationId: `${800 + reads()}` }));
  app.catalogSync.sync();
  for (let turn = 0; turn < 200; turn++) await settled();
  expect(reads()).toBe(before + 1);
});

test("a panel that comes back asks for the latest choices and look", async () => {
  const app = officeModelAt(new MemoryService(new ZohoRecords()));
  await expect.poll(() => app.quote.choices.lastSync).not.toBeNull();
  app.quote.show();
  app.hidden();
  vi.spyOn(clock, "now").mockImplementation(() => Date.now() + 3_600_000);
  const look = vi.spyOn(app.appearanceSync, "check");
  app.shown();
  expect([app.quote.choices.isSyncing, look.mock.calls.length]).toEqual([true, 1]);
});

test("the mode in sight hears of new records: the saved ones, then the demo's", () => {
  const shown = vi.spyOn(SearchModel.prototype, "showAgain");
  const app = atWork();
  expect(shown).toHaveBeenCalledTimes(1);
  app.connection.useDemo();
  expect(shown).toHaveBeenCalledTimes(2);
});

test("what was only glanced at is gone when the panel comes back", () => {
  const app = demoModel();
  app.quickLook.open(app.items.selected?.id ?? "", true);
  expect(app.quickLook.isOpen).toBe(true);
  app.hidden();
  expect(app.quickLook.isOpen).toBe(false);
});

test("a sign-in that the disk didn't take is saved again when the panel goes", () => {
  const app = atWork();
  const save = vi.spyOn(app.payments, "savePendingSignIn");
  app.hidden();
  expect(save).toHaveBeenCalledOnce();
});

test("a sign-out that fails changes nothing", () => {
  const app = atWork();
  vi.spyOn(app.options.storage, "remove").mockImplementation(() => {
    throw new Error("The file is in use.");
  });
  app.connection.disconnect();
  expect(app.payments).toMatchObject({
    isConnected: true,
    settingsMessage: "Windows could not remove the saved Plandrel sign-in. Try again.",
  });
  expect(app.connection.organization).toEqual(ORGANIZATION);
});
