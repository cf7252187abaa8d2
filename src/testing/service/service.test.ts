import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Fault } from "./faults";
import { Refusal } from "./routes";
import { type Service, startService } from "./service";

const CALLBACK = "com.quorvel.tessan://plandrel/callback";
// The example of RFC 7636, appendix B.
const VERIFIER = "dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk";
const CHALLENGE = "E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM";

let service: Service;
let link: URL;
beforeEach(async () => {
  service = await startService({ openLink: address => (link = new URL(address)) });
});
afterEach(() => service.stop());

function signInPage(): string {
  const query = new URLSearchParams({
    response_type: "code",
    client_id: "quorvel-tessan",
    redirect_uri: CALLBACK,
    scope: "payments assistant designs.read sales.orders zoho skelda.capture offline_access",
    state: "state",
    code_challenge: CHALLENGE,
    code_challenge_method: "S256",
    resource: service.address,
  });
  return `${service.address}/oauth/authorize?${query}`;
}

async function post(path: string, form: Record<string, string>, patience = 30_000) {
  const body = new URLSearchParams({ client_id: "quorvel-tessan", ...form });
  const answer = await fetch(service.address + path, { method: "POST", body, signal: AbortSignal.timeout(patience) });
  const text = await answer.text();
  return { status: answer.status, ...(text && JSON.parse(text)) };
}

const renew = (token: string, patience?: number) =>
  post("/api/oauth/token", { grant_type: "refresh_token", refresh_token: token, resource: service.address }, patience);

const account = (token: string, query = "") =>
  fetch(`${service.address}/api/tessan/account${query}`, { headers: { Authorization: `Bearer ${token}` } });

test("a sign-in lasts until a spent token is used again or it is revoked", async () => {
  await service.browse(signInPage());
  expect(link.href.split("?")[0]).toBe(CALLBACK);
  expect(Object.fromEntries(link.searchParams)).toMatchObject({ state: "state", iss: service.address });

  const first = await post("/api/oauth/token", {
    grant_type: "authorization_code",
    code: link.searchParams.get("code") ?? "",
    code_verifier: VERIFIER,
    redirect_uri: CALLBACK,
    resource: service.address,
  });
  expect(first).toMatchObject({ token_type: "Bearer", expires_in: 3600, scope: service.grants.join(" ") });
  expect(await (await account(first.access_token)).json()).toEqual(service.person);

  const second = await renew(first.refresh_token);
  expect((await account(second.access_token)).status).toBe(200);
  expect((await renew(first.refresh_token)).status).toBe(400);
  expect((await account(second.access_token)).status).toBe(401);
  expect((await renew(second.refresh_token)).status).toBe(400);

  const [revoked, other] = [await service.connection(), await service.connection()];
  expect((await post("/api/oauth/revoke", { token: revoked.refreshToken })).status).toBe(200);
  expect((await renew(revoked.refreshToken)).status).toBe(400);
  expect((await account(other.accessToken)).status).toBe(200);
  service.revokeAll();
  expect((await account(other.accessToken)).status).toBe(401);
  expect((await renew(other.refreshToken)).status).toBe(400);
});

test.each<{ fault: Fault; status: number | null; isDone: boolean }>([
  { fault: { late: 20 }, status: 200, isDone: true },
  { fault: { answer: "never" }, status: null, isDone: false },
  { fault: { answer: "dropped" }, status: null, isDone: false },
  { fault: { answer: "dropped", landed: true }, status: null, isDone: true },
  { fault: { answer: "half" }, status: null, isDone: false },
  { fault: { answer: "half", landed: true }, status: null, isDone: true },
  { fault: { answer: new Refusal(503, { error: "Busy." }) }, status: 503, isDone: false },
  { fault: { answer: new Refusal(503, { error: "Busy." }), landed: true }, status: 503, isDone: true },
])("after $fault a renewal is done: $isDone", async ({ fault, status, isDone }) => {
  const { refreshToken } = await service.connection();
  service.next("POST /api/oauth/token", fault);
  const patience = "answer" in fault && fault.answer === "never" ? 500 : undefined;
  const answer = await renew(refreshToken, patience).catch(() => null);
  expect(answer?.status ?? null).toBe(status);
  expect(service.done).toEqual(isDone ? service.asked : []);
  expect((await renew(refreshToken)).status).toBe(isDone ? 400 : 200);
});

test("a fault meets the requests that it was meant for, until it is taken back", async () => {
  const { accessToken } = await service.connection();
  const mend = service.always("GET /api/tessan/account?page=7", { answer: new Refusal(500) });
  const statuses = async () => [
    (await account(accessToken, "?page=6")).status,
    (await account(accessToken, "?page=7&size=200")).status,
  ];
  expect([await statuses(), await statuses()]).toEqual([
    [200, 500],
    [200, 500],
  ]);
  mend();
  expect(await statuses()).toEqual([200, 200]);
});

test("a path of Zoho that it doesn't know fails the test by name", async () => {
  const error = vi.spyOn(console, "error").mockReturnValue();
  const own = await startService();
  const headers = { Authorization: `Bearer ${(await own.connection()).accessToken}` };
  await fetch(`${own.address}/api/tessan/zoho?service=books&path=bills`, { headers });
  await expect(own.stop()).rejects.toThrow("books GET bills");
  error.mockRestore();
});
