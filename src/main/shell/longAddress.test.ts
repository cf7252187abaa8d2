/*
 * Calls openInBrowser() with a desktop that records the address it is given, and then plays the
 * browser with fetch and plain sockets. Short addresses must arrive unchanged. Long ones must be
 * redirected once from a local server, which has to be gone afterwards, whether the browser came
 * or not.
 */
import { once } from "node:events";
import { connect } from "node:net";
import { afterEach, expect, test, vi } from "vitest";
import { openInBrowser } from "./longAddress";

const LONG = `https://plandrel.example/#${"x".repeat(2_100)}`;

afterEach(() => void vi.useRealTimers());

/** `handed` is the address that the desktop is asked to open. */
async function opening(address: string, byDesktop = async () => {}) {
  let outcome = Promise.resolve("");
  const handed = await new Promise<string>(hand => {
    const openAddress = (short: string) => {
      hand(short);
      return byDesktop();
    };
    // Turns a rejection into a text at once, so it can't count as unhandled before the test awaits
    // it.
    outcome = openInBrowser({ openAddress }, address).then(
      () => "opened",
      (error: Error) => error.message,
    );
  });
  // The outcome is wrapped in an object so that it isn't awaited here. For a long address it
  // settles only after the test has made its request.
  return { handed, outcome };
}

const ask = (address: string, method = "GET") => fetch(address, { method, redirect: "manual" });

function connected(address: string) {
  // A connection that sends no request. resume() discards incoming data, without which the socket
  // might never reach its end and its "close" event.
  const socket = connect(Number(new URL(address).port), "127.0.0.1");
  return once(socket, "connect").then(() => socket.resume());
}

test("an address that Windows takes is opened as it is", async () => {
  // Exactly the 2,000 characters that are still opened directly. LONG itself has 2,126.
  const address = LONG.slice(0, 2_000);
  const { handed, outcome } = await opening(address);
  expect([handed, await outcome]).toEqual([address, "opened"]);
});

test("a longer one is given once, to whoever knows the path, and then nothing is left", async () => {
  const { handed, outcome } = await opening(LONG);
  expect(handed).toMatch(/^http:\/\/127\.0\.0\.1:\d+\/[\w-]{36}$/);
  const spareClosed = once(await connected(handed), "close");
  // A wrong path, an added query and a wrong method. They are sent before the right request to
  // show that they don't use up the single redirect.
  const wrong = [ask(new URL("/", handed).href), ask(`${handed}?to=https://other.example`), ask(handed, "POST")];
  expect((await Promise.all(wrong)).map(({ status }) => status)).toEqual([404, 404, 404]);

  // Of three requests at the same time, one gets the redirect. The others get a 404 or lose their
  // connection when the server closes, which counts as null.
  const answers = await Promise.all([1, 2, 3].map(() => ask(handed).catch(() => null)));
  const redirects = answers.filter(answer => answer?.headers.has("location"));
  expect(redirects.map(answer => [answer?.status, Object.fromEntries(answer?.headers ?? [])])).toMatchObject([
    [303, { location: LONG, "cache-control": "no-store" }],
  ]);
  expect(await outcome).toBe("opened");
  await spareClosed;
  await expect(connected(handed)).rejects.toThrow("ECONNREFUSED");
});

test("two at a time lead each to its own address, escaped for the header", async () => {
  const both = [await opening(`${LONG}″`), await opening(`${LONG}\r\nSet-Cookie: a`)];
  const answers = await Promise.all(both.map(({ handed }) => ask(handed)));
  // The double prime becomes its three UTF-8 bytes. The URL parser removes the line break, so the
  // text after it stays part of the address and can't become a header.
  expect(answers.map(({ headers }) => headers.get("location"))).toEqual([`${LONG}%E2%80%B3`, `${LONG}Set-Cookie:%20a`]);
});

test.each([
  { what: "no browser starts", byDesktop: () => Promise.reject(new Error("No browser.")), after: 0, why: "No browser" },
  { what: "none comes in a minute", byDesktop: async () => {}, after: 60_000, why: "didn't ask" },
])("it fails and stops listening when $what", async ({ byDesktop, after, why }) => {
  // Only these two are faked, because the server and its sockets need the real event loop.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const { handed, outcome } = await opening(LONG, byDesktop);
  vi.advanceTimersByTime(after);
  expect(await outcome).toContain(why);
  await expect(connected(handed)).rejects.toThrow("ECONNREFUSED");
});

test("the wait for the browser doesn't keep the app running", async () => {
  const holding = () => process.getActiveResourcesInfo().filter(kind => kind === "TCPServerWrap" || kind === "Timeout");
  const before = holding();
  const { handed } = await opening(LONG);
  // The list contains only what keeps the process alive, so an unreferenced server and timer don't
  // appear in it. The count may even fall if something older ends meanwhile.
  expect(holding().length).toBeLessThanOrEqual(before.length);
  await ask(handed);
});
