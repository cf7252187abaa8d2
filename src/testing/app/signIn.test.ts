/*
 * Signs in through a browser link and disturbs the token renewals that follow: late answers,
 * missing answers, revocation and a killed app. The service counts the requests by route, which
 * tells a test how far the app has come. renew returns once the renewal has reached the service,
 * not once it is answered, so the next step of a test falls into the time between.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import type { Fault } from "../service/faults";
import { type Service, startService } from "../service/service";
import { type RunningApp, startApp } from "./app";
import { signIn } from "./signingIn";

let service: Service;
let app: RunningApp;
beforeEach(async () => {
  // Tokens live 60 s, so each request renews them first. Without an organization and appearance sync, the app requests
  // only the account.
  const person = { email: "sam@quorvel.example" };
  // The link of the browser comes back by starting the app again with it. app is assigned below,
  // before any sign-in can use this function.
  service = await startService({ person, tokenLife: 60, openLink: link => void app.startAgain(link) });
  app = await startApp({
    service: service.address,
    files: { "appearance-sync-v1.json": { off: [person.email] } },
  });
  await openSettings();
});
afterEach(async () => {
  // The app goes first, so that it doesn't lose its service while it is still running.
  await app.stop();
  await service.stop();
});

const settings = () => app.page("settings");
const openSettings = async () => {
  await app.screen.keyboard.press("Control+Comma");
  await app.inFront("settings");
};
const text = async () => (await settings()).locator("body").innerText();
const asked = (route: string) => service.asked.filter(request => request.route === route).length;
/** Refreshes the account. The fault applies to the token renewal before the request. */
const renew = async (fault: Fault) => {
  // Counted before the click, since the sign-in has already made requests to the same route.
  const before = asked("POST /api/oauth/token");
  service.next("POST /api/oauth/token", fault);
  await (await settings()).getByRole("button", { name: "Refresh account" }).click();
  await expect.poll(() => asked("POST /api/oauth/token")).toBe(before + 1);
};

test("a person signs in through the browser, and stays signed in until it is revoked elsewhere", async () => {
  await signIn(app);
  await expect.poll(text).toContain(service.person.email);
  await renew({ late: 200, doneAfter: 0 });
  await app.restart(); // Restarts before the response arrives.
  await openSettings();
  await expect.poll(text).toContain(service.person.email);

  const refresh = (await settings()).getByRole("button", { name: "Refresh account", disabled: false });
  // Holds this very element. A locator would look for an enabled button again and wait if the app
  // had removed it.
  const button = await refresh.elementHandle();
  service.revokeAll();
  await button?.dispatchEvent("click"); // The button may be gone already, if the app has noticed the end of the sign-in.
  await expect.poll(text).toContain("The Plandrel sign-in expired or was disconnected.");
  await signIn(app);
  await expect.poll(text).toContain(service.person.email);
  await expect.poll(text).not.toContain("expired");
});

test("a callback from somewhere else signs nobody in", async () => {
  // Takes the issuer out of the callback: "?code=a&iss=b&state=c" becomes "?code=a&state=c". The
  // app must notice that it is missing.
  service.openLink = link => void app.startAgain(link.replace(/&iss=[^&]*/, ""));
  await signIn(app);
  await expect.poll(text).toContain("The sign-in response did not come from the Plandrel. Start signing in again.");
  await app.restart();
  await openSettings();
  await (await settings()).getByRole("button", { name: "Sign in to Quorvel" }).waitFor();
  // The code was refused before it was exchanged, and the restart hasn't tried it again.
  expect(asked("POST /api/oauth/token")).toBe(0);
});

test("an app killed right after a renewal starts again signed in", async () => {
  await signIn(app);
  await expect.poll(text).toContain(service.person.email);
  // The account is requested only after the renewal has been answered, so this request shows that
  // the app has its new tokens. Leaving it open keeps the app at that point.
  service.next("GET /api/tessan/account", { answer: "never" });
  const before = asked("GET /api/tessan/account");
  await (await settings()).getByRole("button", { name: "Refresh account" }).click();
  // Polls every millisecond, so that the kill follows the renewal as closely as possible.
  await expect.poll(() => asked("GET /api/tessan/account"), { interval: 1 }).toBe(before + 1);
  // SIGKILL gives the app no chance to save anything on the way out. The new tokens must be on
  // disk by now.
  await app.restart("SIGKILL");
  await openSettings();
  await expect.poll(text).toContain(service.person.email);
});

test("a quit waits two seconds for a renewal that never ends", async () => {
  await signIn(app);
  await expect.poll(text).toContain(service.person.email);
  await renew({ answer: "never" });
  const began = performance.now();
  await app.screen.locator(".tray").click();
  await app.screen.getByRole("menuitem", { name: "Quit" }).click();
  // A quit that waited for the renewal without a limit would hang here.
  expect(await app.ended).toBe(0);
  // Leaves 100 ms of tolerance below the two seconds. Quitting at once, without waiting, would
  // fail.
  expect(performance.now() - began).toBeGreaterThan(1_900);
});
