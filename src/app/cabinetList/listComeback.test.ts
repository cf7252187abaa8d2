import { expect, test } from "vitest";
import { MAKER } from "../../core/maker";
import { Listing } from "../../testing/people/listing";
import { lineID, smallShop } from "../../testing/people/quoting";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { SAM } from "../../testing/service/account";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith, tokenAnswer } from "../../testing/service/plandrel";
import { PRICE_LIST_RATES } from "../../testing/service/quote/priceLists";
import { Refusal } from "../../testing/service/routes";
import { ZOHO } from "../../testing/service/zoho/zoho";
import { PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";
import { quoteListState } from "./listState";

const TOKEN = "POST /api/oauth/token";

/** Signed-in app whose browser completes each new sign-in at once. */
async function desk() {
  const service = new MemoryService(smallShop());
  const openURL = async (address: string) => {
    const state = new URL(address).searchParams.get("state");
    app.deliverSignInCallback(`com.quorvel.tessan://plandrel/callback?code=1&state=${state}&iss=${MAKER.service}`);
  };
  const { transport } = service;
  const app = signedInModel(signedInFiles(connectionWith()), { transport, platform: { openURL } });
  app.shown();
  const atRest = async () => {
    const { payments, catalogSync, quote, list } = app;
    const isBusy = () => payments.account.isLoading || catalogSync.isLoading || catalogSync.isSyncing;
    await expect.poll(() => isBusy() || quote.choices.isReading || quote.isBusy, { interval: 1 }).toBe(false);
    await list.preparation.settled;
  };
  await atRest();
  return { app, service, atRest, list: new Listing(app) };
}

type Desk = Awaited<ReturnType<typeof desk>>;

function workIn({ app, service }: Desk, booksOrganizationId: string) {
  service.person = { ...SAM, booksOrganizationId };
  app.payments.refreshAccount();
  return expect.poll(() => app.connection.organization?.id).toBe(booksOrganizationId);
}

/** Ends the sign-in: the response to a token renewal was lost, and the service rejects both the old and the new token. */
async function loseSignIn({ app, service }: Desk): Promise<void> {
  const session = app.payments.client?.session;
  if (session) session.current = { ...session.current, accessExpires: 0 };
  service.next(TOKEN, { answer: new Refusal(400, { error: "invalid_grant" }) });
  app.payments.refreshAccount();
  await expect.poll(() => app.payments.isConnected).toBe(false);
}

function signIn({ app, service }: Desk): Promise<unknown> {
  service.next(TOKEN, { answer: new Refusal(200, { ...tokenAnswer() }) });
  return app.payments.signIn();
}

test.each<{ what: string; away(at: Desk): unknown; back(at: Desk): unknown }>([
  {
    what: "the demo",
    away: ({ app }) => app.connection.useDemo(),
    back: ({ app }) => app.connection.returnToConnectedCatalog(),
  },
  { what: "a sign-in that has ended", away: loseSignIn, back: signIn },
  { what: "another company", away: at => workIn(at, "800"), back: at => workIn(at, MAKER.organizationID) },
])("after $what a list is over the composer again, as it was settled, in the catalog as it is by then", async way => {
  const at = await desk();
  const { app, service, list, atRest } = at;
  list.match("2 B30", "ZZ15", "TK8", "W3030, TK8", "HINGE");
  list.type(0, "5");
  list.pick(1, lineID("W3030_WS"));
  list.leaveOut(2);
  list.send.setListAssembled(true);
  list.send.setListSplit(3, "W3030\nTK8 x 3", list.pane.revision);
  const { rows } = list;

  await way.away(at);
  expect(quoteListState(app).list).toBeNull();
  service.zoho.change(lineID("B30_WSx"), { rate: 150 });
  const late = service.hold(ZOHO);
  await way.back(at);
  await expect.poll(() => quoteListState(app).list).not.toBeNull();
  expect([app.quote.isPresented, list.rows, list.pane.holdsWork]).toEqual([true, rows, true]);
  late();
  app.catalogSync.sync();
  await atRest();
  expect([list.rows, list.row(0).lineTotal, list.row(3).split]).toEqual([rows, "$750.00", "W3030\nTK8 x 3"]);
});

test("what would be added has to be from the catalog first", async () => {
  const { app, service, list, atRest } = await desk();
  list.match("B30");
  app.connection.useDemo();
  const late = service.hold(ZOHO);
  app.connection.returnToConnectedCatalog();
  expect(list.pane).toMatchObject({ addTitle: "Waiting for the catalog…", addDisabled: true });
  list.add();
  expect(app.quote.draft.lines).toEqual([]);
  late();
  await atRest();
  list.add();
  expect(app.quote.draft.lines).toHaveLength(1);
});

test("a list that was being added comes back and is added once", async () => {
  const { app, service, list, atRest } = await desk();
  app.quote.prices.selectPriceList(PRICE_LIST_IDS.trade);
  await atRest();
  list.match("2 B30");
  const late = service.hold(PRICE_LIST_RATES);
  list.add();
  app.connection.useDemo();
  late();
  app.connection.returnToConnectedCatalog();
  await atRest();
  expect([list.rows, list.pane.adding, app.quote.draft.lines]).toEqual([["Matched 2 B30_WS"], false, []]);
  list.add();
  await atRest();
  expect(app.quote.draft.lines.map(({ quantity }) => String(quantity))).toEqual(["2"]);
});

test("a list under the hidden composer waits there again, and so does what was settled before its text is edited", async () => {
  const { app, list, atRest } = await desk();
  list.match("2 B30", "ZZ15").pick(1, lineID("W3030_WS"));
  const lookAtDemo = () => {
    app.connection.useDemo();
    app.connection.returnToConnectedCatalog();
    return atRest();
  };
  app.quote.hide();
  await lookAtDemo();
  expect([app.quote.isPresented, list.rows]).toEqual([false, ["Matched 2 B30_WS", "Picked 1 W3030_WS"]]);
  list.send.closeList();
  await lookAtDemo();
  expect(list.match("3 B30", "ZZ15").rows).toEqual(["Matched 3 B30_WS", "Picked 1 W3030_WS"]);
});
