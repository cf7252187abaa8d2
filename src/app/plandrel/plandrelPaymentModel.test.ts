import { expect, onTestFinished, test, vi } from "vitest";
import type { Transport } from "../../core/http/transport";
import { MAKER } from "../../core/maker";
import type { PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import { makeOrganization } from "../../core/zoho/organization";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { connectionWith, drivenTransport, tokenAnswer } from "../../testing/service/plandrel";
import { clock } from "../http/runtime";
import { FileStorage } from "../storage/persistence";
import { LegacyPaymentLinks } from "./legacyPaymentLinks";
import { PlandrelCredentialStore } from "./plandrelCredentialStore";
import { PlandrelPaymentModel } from "./plandrelPaymentModel";

const ORGANIZATION = makeOrganization("700", "Quorvel", "USD");
const SAFE = {
  isAvailable: true,
  encrypt: (text: string) => new TextEncoder().encode(text),
  decrypt: (bytes: Uint8Array) => new TextDecoder().decode(bytes),
};

/** Waits until the app has processed all responses that have arrived. */
const settled = () => new Promise(resolve => setImmediate(resolve));

interface Start {
  readonly saved?: Partial<PlandrelConnection> | null;
  readonly isPreview?: boolean;
}

/** Starts the app, signed in unless `saved` is null. The test answers each kind of request separately. */
function start({ saved = {}, isPreview = false }: Start = {}) {
  const storage = new FileStorage("", memoryFiles());
  const credentials = new PlandrelCredentialStore(storage, SAFE);
  if (saved) credentials.save(connectionWith(saved));
  const service = {
    code: drivenTransport(),
    renewal: drivenTransport(),
    revocation: drivenTransport(),
    account: drivenTransport(),
  };
  const transport: Transport = (request, signal) => {
    const { url, body } = request;
    if (url.endsWith("/revoke")) return service.revocation.transport(request, signal);
    if (url.endsWith("/account")) return service.account.transport(request, signal);
    const isCode = String(body).includes("authorization_code");
    return service[isCode ? "code" : "renewal"].transport(request, signal);
  };
  const opened: string[] = [];
  const platform = { copy: async () => {}, openURL: async (address: string) => void opened.push(address) };
  const legacy = new LegacyPaymentLinks(storage);
  const payments = new PlandrelPaymentModel(
    { credentials, legacy, platform, isPreview, transport, streamTransport: null, service: MAKER.service },
    () => {},
  );
  const news: string[] = [];
  payments.onStatus = sentence => news.push(sentence);
  payments.onAccount = fresh => news.push(fresh ? "fresh account" : "account");
  payments.onSignInChanged = () => news.push("another sign-in");

  /** Signs in up to the browser's callback. The code hasn't been exchanged for tokens yet. */
  async function comeBack(issuer: string = MAKER.service): Promise<void> {
    opened.length = 0;
    void payments.signIn();
    await expect.poll(() => opened).toHaveLength(1);
    const state = new URL(opened[0] ?? "").searchParams.get("state");
    payments.deliverSignInCallback(`com.quorvel.tessan://plandrel/callback?code=1&state=${state}&iss=${issuer}`);
    await settled();
  }

  async function signIn(tokens: object = {}): Promise<void> {
    service.code.answer(200, tokenAnswer({ refresh_token: "new", ...tokens }));
    await comeBack();
  }

  const revoked = () => service.revocation.requests.map(({ body }) => new URLSearchParams(String(body)).get("token"));
  return { payments, credentials, storage, service, opened, news, comeBack, signIn, revoked };
}

type App = ReturnType<typeof start>;

test("a person signs in", async () => {
  const { payments, credentials, service, news, signIn } = start({ saved: null });
  await signIn();
  expect(news).toEqual(["another sign-in", "Signed in to Quorvel"]);
  expect(credentials.read()).toMatchObject({ refreshToken: "new" });
  expect(payments).toMatchObject({ isConnected: true, hasZoho: true, isSigningIn: false, settingsMessage: null });

  service.account.answer(200, { email: "ana@quorvel.example" });
  await settled();
  payments.refreshAccount();
  service.account.answer(200, { email: "ana@quorvel.example" });
  await settled();
  expect(news.slice(2)).toEqual(["fresh account", "account"]);
});

const LATE = {
  account: { begin: ({ payments }: App) => payments.refreshAccount(), answer: { email: "old@quorvel.example" } },
  renewal: {
    begin: ({ payments }: App) => payments.refreshAccount(),
    answer: tokenAnswer({ refresh_token: "renewed" }),
  },
  code: { begin: ({ comeBack }: App) => comeBack(), answer: tokenAnswer({ refresh_token: "late" }) },
};
const MEANWHILE = {
  "a sign-out": ({ payments }: App) => payments.disconnect(),
  "another sign-in": ({ signIn }: App) => signIn(),
  "another organization": ({ payments }: App) => payments.configure(ORGANIZATION, "com"),
  "a cancelled sign-in": ({ payments }: App) => payments.cancelSignIn(),
};

test.each<{
  late: keyof typeof LATE;
  meanwhile: keyof typeof MEANWHILE;
  saved: string | null;
  email: string | null;
  revoked: readonly string[];
}>([
  { late: "account", meanwhile: "a sign-out", saved: null, email: null, revoked: ["old"] },
  { late: "account", meanwhile: "another sign-in", saved: "new", email: null, revoked: ["old"] },
  { late: "account", meanwhile: "another organization", saved: "old", email: "old@quorvel.example", revoked: [] },
  { late: "renewal", meanwhile: "a sign-out", saved: null, email: null, revoked: ["renewed"] },
  { late: "renewal", meanwhile: "another sign-in", saved: "new", email: null, revoked: ["renewed"] },
  { late: "renewal", meanwhile: "another organization", saved: "renewed", email: null, revoked: [] },
  { late: "code", meanwhile: "a sign-out", saved: null, email: null, revoked: ["old", "late"] },
  { late: "code", meanwhile: "a cancelled sign-in", saved: "old", email: null, revoked: ["late"] },
  { late: "code", meanwhile: "another organization", saved: "late", email: null, revoked: ["old"] },
])("the answer to the $late after $meanwhile", async ({ late, meanwhile, saved, email, revoked }) => {
  const app = start({ saved: { refreshToken: "old", accessExpires: late === "renewal" ? 0 : Date.UTC(2100, 0) } });
  await LATE[late].begin(app);
  await settled();
  await MEANWHILE[meanwhile](app);
  app.service[late].answer(200, LATE[late].answer);
  await settled();
  expect(app.credentials.read()?.refreshToken ?? null).toBe(saved);
  expect(app.payments.account.latest?.email ?? null).toBe(email);
  expect(app.revoked()).toEqual(revoked);
  expect(app.payments).toMatchObject({ isConnected: saved !== null, isSigningIn: false, settingsMessage: null });
});

const diskIsFull = () => {
  throw new Error("The disk is full.");
};

test.each([
  {
    what: "may not make payment links",
    begin: ({ signIn }: App) => signIn({ scope: "zoho" }),
    message: "The Plandrel signed Tessan in without payment links. Sign in again and approve Quorvel Tessan.",
    revoked: ["new"],
  },
  {
    what: "can't be saved",
    begin: ({ credentials, signIn }: App) => {
      vi.spyOn(credentials, "save").mockImplementation(diskIsFull);
      return signIn();
    },
    message: "The new sign-in isn't in use, because it couldn't be saved. The disk is full.",
    revoked: ["new"],
  },
  {
    what: "is another service's",
    begin: ({ comeBack }: App) => comeBack("https://elsewhere.example"),
    message: "The sign-in response did not come from the Plandrel. Start signing in again.",
    revoked: [],
  },
])("a new sign-in that $what leaves the one before in use", async ({ begin, message, revoked }) => {
  const app = start({ saved: { refreshToken: "old" } });
  await begin(app);
  expect(app.payments).toMatchObject({ settingsMessage: message, isSigningIn: false });
  expect(app.payments.client?.session.current.refreshToken).toBe("old");
  expect(app.credentials.read()).toMatchObject({ refreshToken: "old" });
  expect(app.revoked()).toEqual(revoked);
  expect(app.news).toEqual([]);
});

test("whoever closed the browser cancels, and signs in again at once", async () => {
  const { payments, service, opened, comeBack } = start({ saved: null });
  void payments.signIn();
  await expect.poll(() => opened).toHaveLength(1);
  await payments.signIn();
  expect(payments.canCancelSignIn).toBe(true);
  payments.cancelSignIn();
  await settled();
  expect(payments).toMatchObject({ isSigningIn: false, settingsMessage: null });

  await comeBack();
  expect(payments).toMatchObject({ isSigningIn: true, canCancelSignIn: false });
  service.code.answer(200, tokenAnswer());
  await settled();
  expect(payments.isConnected).toBe(true);
});

test("a saved sign-in that can't be removed stays in use", () => {
  const { payments, credentials, news, revoked } = start();
  vi.spyOn(credentials, "delete").mockImplementation(diskIsFull);
  payments.disconnect();
  expect(payments).toMatchObject({ isConnected: true, settingsMessage: "The disk is full." });
  expect([...news, ...revoked()]).toEqual([]);
});

test.each([
  { what: "is busy", status: 503, isConnected: true, says: "The Plandrel is not answering right now." },
  { what: "has ended the sign-in", status: 401, isConnected: false, says: "The Plandrel sign-in expired" },
])("the account is not relied on when the service $what", async ({ status, isConnected, says }) => {
  const { payments, credentials, service } = start();
  const { account } = payments;
  const rep = { name: "Ana", phone: "555", email: "" };
  payments.refreshAccount();
  service.account.answer(200, { rep });
  await settled();
  expect(account).toMatchObject({ isCurrent: true, salesRep: rep });

  const { checks } = account;
  payments.refreshAccount();
  payments.refreshAccount();
  expect(account).toMatchObject({ isCurrent: false, isLoading: true, checks: checks + 1, salesRep: rep });
  service.account.answer(status);
  service.renewal.answer(400, { error: "invalid_grant" });
  await expect.poll(() => payments.isConnected).toBe(isConnected);
  await settled();
  expect(account).toMatchObject({ isCurrent: false, isLoading: false, salesRep: null });
  expect(payments).toMatchObject({ isConnected, settingsMessage: expect.stringContaining(says) });
  expect(credentials.read() !== null).toBe(isConnected);
});

test("an app that is never quit has the account as it is by now, and nothing waits while it looks", async () => {
  const { payments, service } = start();
  const { account } = payments;
  let now = Date.now();
  vi.spyOn(clock, "now").mockImplementation(() => now);
  onTestFinished(() => void vi.restoreAllMocks());
  const set = { configured: true, booksOrganizationId: "700000001" };
  const look = async (status: number, phone: string) => {
    payments.lookAgain();
    expect(account.isLoading).toBe(false);
    service.account.answer(status, { ...set, rep: { name: "Ana", phone, email: "" } });
    await settled();
    return [service.account.requests.length, account.salesRep?.phone ?? null, account.isCurrent];
  };
  payments.refreshAccount();
  service.account.answer(503);
  await settled();
  expect(await look(200, "555")).toEqual([2, "555", true]);
  const { checks } = account;
  now += 31 * 60_000;
  expect(await look(200, "555")).toEqual([3, "555", true]);
  expect(account.checks).toBe(checks);
  now += 31 * 60_000;
  expect(await look(503, "")).toEqual([4, "555", true]);
  expect(await look(200, "777")).toEqual([5, "777", true]);
  payments.lookAgain();
  expect(service.account.requests).toHaveLength(5);
});

test("a late refusal ends only the sign-in that it was meant for", async () => {
  const { payments, credentials, service, signIn } = start({ saved: { accessExpires: 0 } });
  payments.refreshAccount();
  await settled();
  await signIn();
  service.renewal.answer(400, { error: "invalid_grant" });
  await settled();
  expect(payments).toMatchObject({ isConnected: true, settingsMessage: null });
  expect(credentials.read()).toMatchObject({ refreshToken: "new" });
});

test("a quit waits until the service knows of a sign-out", async () => {
  const { payments, service } = start();
  payments.disconnect();
  const done = vi.fn();
  void payments.savePendingSignIn()?.then(done);
  await settled();
  expect(done).not.toHaveBeenCalled();
  service.revocation.answer(200);
  await settled();
  expect(done).toHaveBeenCalled();
  expect(payments.savePendingSignIn()).toBeNull();
});

test("a renewal that can't be saved is told until it is", async () => {
  const { payments, credentials, service } = start({ saved: { accessExpires: 0 } });
  const save = vi.spyOn(credentials, "save").mockImplementation(diskIsFull);
  service.renewal.answer(200, tokenAnswer());
  service.account.answer(200, { email: "ana@quorvel.example" });
  payments.refreshAccount();
  await settled();
  expect(payments).toMatchObject({ settingsMessage: null, warning: expect.stringContaining("The disk is full.") });
  save.mockRestore();
  expect(payments.savePendingSignIn()).toBeNull();
  expect(payments.warning).toBeNull();
  expect(credentials.read()).toMatchObject({ refreshToken: "refresh-2" });
});

test.each([
  { what: "to another service is left alone", saved: { baseURL: "https://elsewhere.example" }, message: null },
  {
    what: "that can't be read is told",
    saved: { accessExpires: Number.NaN },
    message:
      "The saved Plandrel sign-in could not be read. Sign in again. The saved Plandrel sign-in is not in the expected format.",
  },
])("a saved sign-in $what, until another takes its place", async ({ saved, message }) => {
  const { payments, credentials, revoked, signIn } = start({ saved });
  expect(payments).toMatchObject({ isConnected: false, settingsMessage: message });
  await signIn();
  expect(payments).toMatchObject({ isConnected: true, settingsMessage: null });
  expect(credentials.read()).toMatchObject({ refreshToken: "new" });
  expect(revoked()).toEqual([]);
});

test("the token for pictures is the sign-in's that was asked for it, or none", async () => {
  const old = start({ saved: { skeldaCapture: false } });
  await expect(old.payments.skeldaSubjectToken()).rejects.toMatchObject({ code: "insufficient_scope" });
  expect(old.payments.isConnected).toBe(true);

  const { payments, service, signIn } = start({ saved: { accessExpires: 0 } });
  const token = payments.skeldaSubjectToken();
  await signIn();
  service.renewal.answer(200, tokenAnswer());
  await expect(token).rejects.toThrow("Another Quorvel sign-in took the place");
  expect(await payments.skeldaSubjectToken()).toBe("access-2");
});

test("a preview build never signs in", async () => {
  const { payments, opened } = start({ isPreview: true });
  await payments.signIn();
  expect(payments).toMatchObject({ isConnected: false, settingsMessage: "PR previews use demo data only." });
  expect(opened).toEqual([]);
});

test("each organization has its own leftovers, the demo has none", () => {
  const { payments, storage } = start({ saved: null });
  storage.write("payment-links/eu-700/link-1.json", { phase: "creating" });
  payments.configure(ORGANIZATION, "eu");
  expect(payments).toMatchObject({ isDemo: false, leftovers: [{ id: "1" }] });
  const { generation } = payments;
  payments.useDemo();
  expect(payments).toMatchObject({ isDemo: true, leftovers: [] });
  expect(payments.generation).toBeGreaterThan(generation);
  payments.configure(ORGANIZATION, "com");
  expect(payments).toMatchObject({ isDemo: false, leftovers: [] });
});
