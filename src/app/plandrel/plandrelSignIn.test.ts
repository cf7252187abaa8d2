/*
 * Plays both the browser and the service around a single sign-in attempt, with fake timers.
 * `begin` returns once the browser has been asked to open, and each test then ends the wait in its
 * own way: by a callback, the time limit, a cancellation or a failed opening.
 */
import { createHash } from "node:crypto";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { MAKER } from "../../core/maker";
import { drivenTransport, tokenAnswer } from "../../testing/service/plandrel";
import { PlandrelSignIn } from "./plandrelSignIn";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

async function begin(openBrowser = vi.fn(async (_address: string) => {})) {
  const service = drivenTransport();
  const signIn = new PlandrelSignIn({ service: MAKER.service, transport: service.transport, openBrowser });
  const person = new AbortController();
  const signedIn = signIn.authenticate(person.signal);
  signedIn.catch(() => {}); // Avoids an unhandled rejection. Tests check the result later.
  await expect.poll(() => openBrowser).toHaveBeenCalledOnce();
  const asked = Object.fromEntries(new URL(openBrowser.mock.calls[0]?.[0] ?? "").searchParams);
  // Answers with the attempt's own `state` unless a test passes another.
  const answerWith = (state = asked.state) =>
    signIn.deliverCallback(`com.quorvel.tessan://plandrel/callback?code=a-code&state=${state}&iss=${MAKER.service}`);
  return { signIn, service, person, signedIn, asked, answerWith };
}

test("the browser's answer is traded for a sign-in, another attempt's isn't", async () => {
  const { signIn, service, signedIn, asked, answerWith } = await begin();
  expect(answerWith("other")).toBe(false);
  expect(signIn.deliverCallback("com.quorvel.tessan://plandrel/callback?state")).toBe(false);
  expect(signIn.inProgress).toBe(true);

  // The token answer is set first, because delivering the callback lets the exchange go ahead.
  service.answer(200, tokenAnswer());
  expect(answerWith()).toBe(true);
  expect(await signedIn).toMatchObject({ baseURL: MAKER.service, refreshToken: "refresh-2" });
  const traded = new URLSearchParams(String(service.requests[0]?.body));
  expect(traded.get("code")).toBe("a-code");
  // The browser got only the challenge. Hashing the verifier sent with the code has to give the
  // same value, which ties the two requests together.
  const challenge = createHash("sha256")
    .update(String(traded.get("code_verifier")))
    .digest("base64url");
  expect(challenge).toBe(asked.code_challenge);
});

test.each([
  {
    what: "nobody comes back",
    // 595,000 ms have already passed, so this makes 605,000, beyond the limit of 600,000.
    end: () => vi.advanceTimersByTime(10_000),
    failure: "The Plandrel sign-in timed out. Please try again.",
  },
  { what: "the person cancels it", end: (person: AbortController) => person.abort(), failure: "" },
])("the wait for the browser ends when $what", async ({ end, failure }) => {
  const { signIn, person, signedIn, answerWith } = await begin();
  vi.advanceTimersByTime(595_000);
  expect(signIn.inProgress).toBe(true);
  const timers = vi.getTimerCount();
  end(person);
  await expect(signedIn).rejects.toMatchObject({ message: failure });
  expect(signIn.inProgress).toBe(false);
  expect(answerWith()).toBe(false);
  // One timer fewer shows that the time limit doesn't stay behind, even after a cancellation.
  expect(vi.getTimerCount()).toBe(timers - 1);
});

test("a browser that can't be opened ends the wait", async () => {
  const { signedIn } = await begin(vi.fn(() => Promise.reject(new Error("No browser."))));
  await expect(signedIn).rejects.toThrow("Could not open the Plandrel sign-in. Try again from Settings.");
});
