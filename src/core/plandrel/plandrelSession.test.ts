/*
 * Drives a `PlandrelSession` with a scripted transport, a fixed clock and mocked callbacks, and
 * checks which token callers get, what is requested and what is saved. Many tests start calls
 * without awaiting them and then give the answer, since sharing a renewal, quitting and signing
 * out depend on what happens while a renewal is under way. The order of those calls is therefore
 * part of each test.
 */
import { expect, test, vi } from "vitest";
import { connectionWith, drivenTransport, tokenAnswer } from "../../testing/service/plandrel";
import { MAKER } from "../maker";
import { exchange, PlandrelSession, type SessionOptions, type TokenUse } from "./plandrelSession";

/**
 * The clock stands still, so a token's remaining life is exactly the `life` that a test asks for.
 */
const NOW = 1_000_000;

type Answer = readonly [status: number, body: string | object];
const RENEWED: Answer = [200, tokenAnswer()];
const REFUSED: Answer = [400, { error: "invalid_grant" }];
const BUSY: Answer = [503, {}];
/**
 * Neither this answer nor the next one carries `invalid_grant`, so a renewal that meets them must
 * leave the sign-in intact.
 */
const WEB_PAGE: Answer = [400, "<html>"];
const FILTERED: Answer = [403, { error: "Forbidden", category: "Business" }];

/** Session whose access token expires in `life` milliseconds. */
function sessionWith({ life = 60_000 } = {}) {
  const service = drivenTransport();
  const save = vi.fn<SessionOptions["save"]>();
  const saveProblem = vi.fn<SessionOptions["saveProblem"]>();
  const ended = vi.fn<SessionOptions["ended"]>();
  const options = { transport: service.transport, save, saveProblem, ended, now: () => NOW };
  // The session starts with "access-1" and "refresh-1", and `RENEWED` brings "access-2" and
  // "refresh-2". The default life of 60,000 ms is not above the least life, so a plain
  // `accessToken()` renews.
  const session = new PlandrelSession(connectionWith({ accessExpires: NOW + life }), options);
  /** The refresh token of each save, null where the saved sign-in was deleted. */
  const saves = () => save.mock.calls.map(([connection]) => connection?.refreshToken ?? null);
  return { session, service, save, saves, saveProblem, ended };
}

function diskIsFull(): never {
  throw new Error("The disk is full.");
}

/**
 * Decodes the form bodies into objects, so that comparisons don't depend on the order of the
 * fields.
 */
function forms({ requests }: ReturnType<typeof drivenTransport>) {
  return requests.map(({ body }) => Object.fromEntries(new URLSearchParams(String(body))));
}

// The limits are strict: 60,001 ms left is enough for `fresh`, 60,000 is not, and `current`
// accepts 1 ms but not 0. With no renewal under way, `joined` has nothing to wait for and fails
// instead of starting one.
test.each<{ use: TokenUse; life: number; gives: string }>([
  { use: "fresh", life: 60_001, gives: "access-1" },
  { use: "fresh", life: 60_000, gives: "access-2" },
  { use: "renewed", life: 3_600_000, gives: "access-2" },
  { use: "joined", life: 60_001, gives: "access-1" },
  { use: "joined", life: 60_000, gives: "renewal_pending" },
  { use: "current", life: 1, gives: "access-1" },
  { use: "current", life: 0, gives: "token_expired" },
])("with $life ms left, $use gives $gives", async ({ use, life, gives }) => {
  const { session, service } = sessionWith({ life });
  service.answer(...RENEWED);
  // The code counts only with status 0, which shows that the session itself raised the error
  // without an answer from the service.
  const given = await session.accessToken(use).catch(error => error.status === 0 && error.code);
  expect(given).toBe(gives);
  expect(service.requests).toHaveLength(gives === "access-2" ? 1 : 0);
});

test("one renewal serves all who wait, and is saved before they go on", async () => {
  const { session, service, saves } = sessionWith();
  const uses: readonly TokenUse[] = ["fresh", "renewed", "joined", "fresh"];
  // Each caller notes the saves at the moment it goes on. A token handed out before the save would
  // show up as an empty list.
  const waiting = uses.map(async use => [await session.accessToken(use), saves()]);
  // The renewal hasn't reached the transport yet, because `requestRenewal` awaits once before it
  // sends. The answer is therefore ready when the request comes.
  service.answer(...RENEWED);
  expect(await Promise.all(waiting)).toEqual(uses.map(() => ["access-2", ["refresh-2"]]));
  expect(service.requests.map(({ url }) => url)).toEqual([`${MAKER.service}/api/oauth/token`]);
  expect(forms(service)).toEqual([
    {
      client_id: "quorvel-tessan",
      grant_type: "refresh_token",
      refresh_token: "refresh-1",
      resource: MAKER.service,
    },
  ]);
});

test.each([
  { what: "can't be reached", answer: null, kind: "unavailable", saved: [] },
  { what: "is busy", answer: BUSY, kind: "unavailable", saved: [] },
  { what: "is hidden behind a web page", answer: WEB_PAGE, kind: "unavailable", saved: [] },
  { what: "is hidden behind a web filter", answer: FILTERED, kind: "unavailable", saved: [] },
  { what: "refuses the refresh token", answer: REFUSED, kind: "signedOut", saved: [null] },
])("a service that $what fails all who wait, and the next request tries again", async row => {
  const { session, service, saves } = sessionWith();
  const uses: readonly TokenUse[] = ["fresh", "renewed", "joined"];
  const waiting = uses.map(use => session.accessToken(use).catch(error => error));
  if (row.answer) service.answer(...row.answer);
  else service.fail();
  const [first, second, joined] = await Promise.all(waiting);
  expect(first).toMatchObject({ kind: row.kind });
  // Both callers await the same promise, so they get the very same error object. `joined` swallows
  // that error and reports its own code.
  expect(second).toBe(first);
  expect(joined).toMatchObject({ code: "renewal_pending" });
  expect(saves()).toEqual(row.saved);

  // A failed renewal leaves `current` unchanged and clears `renewal`, so the next call sends
  // "refresh-1" again.
  service.answer(...RENEWED);
  expect(await session.accessToken()).toBe("access-2");
  expect(forms(service).map(form => form.refresh_token)).toEqual(["refresh-1", "refresh-1"]);
});

test("a token that was refused is renewed once, however late the refusals come", async () => {
  const { session, service } = sessionWith({ life: 3_600_000 });
  service.answer(...RENEWED);
  expect(await session.accessToken("renewed", "access-1")).toBe("access-2");
  // "access-1" is no longer the current token, so this late refusal gets the newer token without a
  // request.
  expect(await session.accessToken("renewed", "access-1")).toBe("access-2");

  // This call must come first. It sets `renewal`, which makes the late refusal of "access-1" wait
  // for "access-3" instead of taking "access-2", the token just refused.
  const refusedAgain = session.accessToken("renewed", "access-2");
  const refusedLate = session.accessToken("renewed", "access-1");
  service.answer(200, tokenAnswer({ access_token: "access-3" }));
  expect(await Promise.all([refusedAgain, refusedLate])).toEqual(["access-3", "access-3"]);
  expect(service.requests).toHaveLength(2);
});

test("a sign-in that can't be saved goes on, and is saved as soon as that works", async () => {
  const { session, service, save, saves, saveProblem } = sessionWith();
  // The renewal's own save and the first `savePending` fail, the second one succeeds, and the
  // third finds nothing unsaved. That makes three saves in all.
  save.mockImplementationOnce(diskIsFull).mockImplementationOnce(diskIsFull);
  service.answer(...RENEWED);
  expect(await session.accessToken()).toBe("access-2");
  for (let request = 0; request < 3; request += 1) session.savePending();
  expect(saves()).toEqual(["refresh-2", "refresh-2", "refresh-2"]);
  const problem = expect.stringContaining("(The disk is full.)");
  expect(saveProblem.mock.calls).toEqual([[problem], [problem], [null]]);
});

test.each([
  { what: "once more", answer: RENEWED, saved: ["refresh-1", "refresh-1", "refresh-2", "refresh-2"] },
  { what: "even if the renewal fails", answer: BUSY, saved: ["refresh-1", "refresh-1", "refresh-1"] },
  { what: "unless the sign-in has ended", answer: REFUSED, saved: ["refresh-1", "refresh-1", null] },
])("a quit waits for the renewal and saves what is unsaved $what", async ({ answer, saved }) => {
  const { session, service, save, saves } = sessionWith();
  // The first two failures hit `dropGrant` and the immediate retry in `settleAndSavePending`. The
  // third hits whatever is saved next: the new tokens, the old ones after a busy answer, or the
  // deletion, which isn't retried.
  for (let failure = 0; failure < 3; failure += 1) save.mockImplementationOnce(diskIsFull);
  session.dropGrant("zoho");
  const token = session.accessToken().catch(() => null);
  const settled = session.settleAndSavePending();
  service.answer(...answer);
  await Promise.all([settled, token]);
  expect(saves()).toEqual(saved);
});

test("a quit without a renewal under way needn't wait", () => {
  const { session, save, saves } = sessionWith();
  save.mockImplementationOnce(diskIsFull);
  session.dropGrant("zoho");
  // Null tells the caller that it can quit at once, as the retry has already run synchronously.
  expect(session.settleAndSavePending()).toBeNull();
  expect(saves()).toEqual(["refresh-1", "refresh-1"]);
});

test("a sign-in that has ended stays deleted, whatever still arrives", async () => {
  const { session, service, save, saves, saveProblem } = sessionWith();
  save.mockImplementationOnce(diskIsFull);
  session.dropGrant("designs");
  const token = session.accessToken();
  // The deletion fails too, yet `end` must neither throw nor leave the earlier save problem
  // showing.
  save.mockImplementationOnce(diskIsFull);
  session.end("It was revoked.");
  expect(saveProblem).toHaveBeenLastCalledWith(null);

  // The renewal was already under way, so its caller still gets the token, but `hasEnded` blocks
  // this save and all later ones.
  service.answer(...RENEWED);
  expect(await token).toBe("access-2");
  session.dropGrant("zoho");
  await session.settleAndSavePending();
  expect(saves()).toEqual(["refresh-1", null]);
});

test.each([
  { what: "the refresh token", during: null, revoked: "refresh-1" },
  { what: "the one that a renewal brings", during: RENEWED, revoked: "refresh-2" },
  { what: "the old one when the renewal fails", during: BUSY, revoked: "refresh-1" },
])("signing out revokes $what", async ({ during, revoked }) => {
  const { session, service } = sessionWith();
  // The renewal must start before `revoke`, which waits for it and only then reads the refresh
  // token.
  const token = during && session.accessToken().catch(() => null);
  const done = session.revoke();
  if (during) service.answer(...during);
  // The revocation request itself fails here, and `revoke` must still resolve.
  service.fail();
  await Promise.all([done, token]);
  expect(service.requests.at(-1)?.url).toBe(`${MAKER.service}/api/oauth/revoke`);
  expect(forms(service).at(-1)).toEqual({ client_id: "quorvel-tessan", token: revoked });
});

test("the code of a new sign-in is traded for its tokens", async () => {
  const service = drivenTransport();
  const trade = () => exchange("a-code", "a-verifier", "https://plandrel.example", service.transport, NOW);
  service.answer(...RENEWED);
  expect(await trade()).toMatchObject({ accessToken: "access-2", accessExpires: NOW + 3_600_000 });
  expect(forms(service)).toEqual([
    {
      client_id: "quorvel-tessan",
      code: "a-code",
      code_verifier: "a-verifier",
      grant_type: "authorization_code",
      redirect_uri: "com.quorvel.tessan://plandrel/callback",
      resource: "https://plandrel.example",
    },
  ]);

  // `exchange` passes no separate sentence for unconfirmed answers, so both cases give the same
  // message, unlike in a renewal.
  for (const answer of [REFUSED, FILTERED]) {
    service.answer(...answer);
    await expect(trade()).rejects.toThrow("The Plandrel did not accept this sign-in. Sign in again.");
  }
  service.fail();
  await expect(trade()).rejects.toThrow("The Plandrel could not be reached to finish signing in.");
});
