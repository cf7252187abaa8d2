/*
 * Tests the packaging scripts together with the app code that reads their result. The first test
 * packs a description and reads it back as the app's identity. The others check when a release is
 * refused, which the scripts report by printing a reason and ending the process. `refusal` catches
 * that end and returns the reason.
 */
import { generateKeyPairSync } from "node:crypto";
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { packageDescription } from "../../../scripts/package/appFolder.mjs";
import { releaseAskedFor } from "../../../scripts/package/release.mjs";
import { checkBuild, publicKey } from "../../../scripts/package/signedFeed.mjs";
import { UPDATE_FEED } from "../../core/updates/updateConfiguration";
import { temporaryFolder } from "../../testing/computer/stage";
import { readIdentity } from "../shell/identity";

/**
 * A new key pair for each run, so the tests need no stored key.
 */
const { privateKey: key } = generateKeyPairSync("ed25519");
const stamp = { version: "0.17.0", build: "1675", revision: "0a1b2c3" };
const released = { ...stamp, bundleID: "com.quorvel.tessan", productName: "Quorvel Tessan", preview: null };

// Only the release with a key knows an update feed. Without a key `updates` is null, and the
// preview also gets its own bundle ID and name.
test.each([
  { release: { preview: null, key }, identity: { ...released, updates: { feed: UPDATE_FEED, key: publicKey(key) } } },
  { release: { preview: null, key: null }, identity: { ...released, updates: null } },
  {
    release: { preview: "223", key: null },
    identity: {
      ...{ ...stamp, bundleID: "com.quorvel.tessan.preview.pr223", productName: "Quorvel Tessan PR 223" },
      ...{ preview: "223", updates: null },
    },
  },
])("an app packed for $release knows what it is", async ({ release, identity }) => {
  const folder = temporaryFolder();
  // Goes through a real package.json, so the test fails if the packer and `readIdentity` disagree
  // about a field.
  writeFileSync(join(folder, "package.json"), JSON.stringify(await packageDescription({ ...stamp, ...release })));
  expect(readIdentity(folder, true)).toEqual(identity);
});

/** Reason why `npm run package` refuses to build a release, or null. */
async function refusal(work: () => unknown): Promise<string | null> {
  // Throwing stops the script where the real `exit` would, without ending the test run.
  const stopped = vi.spyOn(process, "exit").mockImplementation(() => {
    throw new Error("stopped");
  });
  const said = vi.spyOn(console, "error").mockReturnValue();
  try {
    await work();
  } catch {}
  // Only a call of `exit` counts as a refusal. If the work fails in another way, the result is
  // null, as for a success. The reason is the last message printed.
  const why = stopped.mock.calls.length > 0 ? String(said.mock.lastCall?.[0]) : null;
  vi.restoreAllMocks();
  return why;
}

test("a key that lies in the project makes no release, since whoever obeys Git would publish it", async () => {
  const pem = key.export({ type: "pkcs8", format: "pem" });
  const outside = join(temporaryFolder(), "release.pem");
  writeFileSync(outside, pem);
  // "release.pem" is a relative path and so lies in the project, while `outside` is in a temporary
  // folder.
  const asked = (file: string) =>
    refusal(() => releaseAskedFor(["--revision", "0a1b2c3", "--build", "1", "--key", file]));
  expect(await asked("release.pem")).toContain("The key lies inside the project");
  expect(await asked(outside)).toBeNull();
});

// An equal build is refused too, so each release needs a higher number. A further part is enough:
// "1675.1" is newer than "1675".
test.each([
  { what: "older", build: "1674", isRefused: true },
  { what: "the same", build: "1675", isRefused: true },
  { what: "newer", build: "1675.1", isRefused: false },
])("a build that is $what than the published one is refused: $isRefused", async ({ build, isRefused }) => {
  // Takes the place of the published feed, so the test needs no network.
  vi.stubGlobal("fetch", async () => Response.json({ build: "1675" }));
  onTestFinished(() => void vi.unstubAllGlobals());
  expect((await refusal(() => checkBuild({ ...stamp, build, preview: null, key }))) !== null).toBe(isRefused);
});
