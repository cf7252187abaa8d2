import { expect, onTestFinished, test } from "vitest";
import type { SearchMode } from "../../core/panel/searchMode";
import { fetchTransport } from "../../testing/computer/nodeNetwork";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { SAM } from "../../testing/service/account";
import { company } from "../../testing/service/company/company";
import { type Service, startService } from "../../testing/service/service";
import type { AppModel } from "../appModel";

interface Desk {
  readonly app: AppModel;
  readonly service: Service;
}

const MODES: readonly SearchMode[] = ["items", "customers", "quotes"];

async function desk(): Promise<Desk> {
  const service = await startService();
  service.zoho = company(40);
  const app = signedInModel(signedInFiles(await service.connection()), {
    service: service.address,
    transport: fetchTransport,
    platform: { openURL: address => service.browse(address) },
  });
  service.openLink = link => app.deliverSignInCallback(link);
  onTestFinished(async () => {
    app.connection.useDemo();
    await service.stop();
  });
  app.shown();
  await expect.poll(() => app.connection.person).not.toBeNull(); // The app remembers places only for a known user.
  return { app, service };
}

/** Remembered place in each search mode, once a record is selected. */
async function places({ search }: AppModel) {
  const found = [];
  for (const mode of MODES) {
    search.switchMode(mode);
    await expect.poll(() => search.records.selectedID, { interval: 5 }).not.toBeNull();
    found.push(search.records.place);
  }
  return found;
}

async function signInAgain({ app, service }: Desk): Promise<void> {
  service.revokeAll();
  app.payments.refreshAccount();
  await expect.poll(() => app.payments.isConnected).toBe(false);
  await app.payments.signIn();
}

function seeDemo({ app }: Desk): void {
  app.connection.useDemo();
  app.search.search("Olivia", "customers");
  app.customers.includeInactive = true;
  app.connection.returnToConnectedCatalog();
}

test("whoever leaves the company's records finds each mode again as it was, and nobody else does", async () => {
  const at = await desk();
  const { app, service } = at;
  await places(app);
  for (const mode of MODES) {
    app.search.search("a", mode);
    if (mode === "quotes") app.documents.quotes.statusFilter = "accepted";
    app.search.records.moveSelection(2);
  }
  const before = await places(app);
  for (const leave of [seeDemo, signInAgain, seeDemo]) {
    await leave(at);
    expect(await places(app)).toEqual(before);
  }
  service.person = { ...SAM, email: "dana@quorvel.example" };
  await signInAgain(at);
  expect(await places(app)).toMatchObject([{ query: "a" }, { query: "" }, { query: "", status: "" }]);
  service.person = SAM;
  await signInAgain(at);
  expect(await places(app)).toEqual(before);
  app.connection.disconnect();
  await app.payments.signIn();
  expect(await places(app)).toMatchObject([{ query: "a" }, { query: "" }, { query: "", status: "" }]);
});

test("the demo and the company's records know nothing of what is looked for in the other", async () => {
  const { app } = await desk();
  const filters = ({ customers, documents, preferences }: AppModel) => [
    customers.includeInactive,
    documents.quotes.statusFilter,
    preferences.current.catalogCategory,
  ];
  const look = () => {
    for (const mode of MODES) app.search.search("zzz", mode);
    app.customers.includeInactive = true;
    app.documents.quotes.statusFilter = "sent";
    app.preferences.change({ catalogCategory: "wall" });
  };
  app.connection.useDemo();
  const first = await places(app);
  expect(first).toMatchObject([{ query: "B30" }, { query: "" }, { query: "" }]);
  look();
  app.connection.returnToConnectedCatalog();
  expect(filters(app)).toEqual([false, "", "all"]);
  expect(await places(app)).toMatchObject([{ query: "" }, { query: "" }, { query: "" }]);
  look();
  app.connection.useDemo();
  expect(filters(app)).toEqual([false, "", "all"]);
  expect(await places(app)).toEqual(first);
  app.connection.returnToConnectedCatalog();
  expect(filters(app)).toEqual([true, "sent", "wall"]);
});
