/*
 * Writes a package.json, and sometimes an Info.plist, into a temporary folder and checks what
 * readIdentity() makes of them. The tests cover the stamp of a packaged build, the values used
 * when it is missing, the version of an app run from its source, and the conditions for updates.
 * Each test has a new folder, which is deleted afterwards.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { UPDATE_FEED } from "../../core/updates/updateConfiguration";
import { readIdentity } from "./identity";

let folder = "";
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "identity-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

/**
 * Call it once per test: mkdirSync() throws if the app's folder already exists.
 */
function identity(description: object, { packaged = true, plist = "" } = {}) {
  const app = join(folder, "app");
  mkdirSync(app);
  writeFileSync(join(app, "package.json"), JSON.stringify(description));
  if (plist) {
    // "Config" goes beside "app" and not into it, because infoPlistVersion() starts from the
    // parent of the app's folder.
    mkdirSync(join(folder, "Config"));
    writeFileSync(join(folder, "Config", "Info.plist"), plist);
  }
  return readIdentity(app, packaged);
}

const stamp = { bundleID: "com.quorvel.tessan.preview.pr223", version: "0.16.0", build: "1674.1", revision: "0a1b2c3" };

// The stamp's 0.16.0 wins over the package's own 0.1.0, and the preview number 223 comes from the
// end of the bundle ID.
test("a stamped build is what its stamp says", () =>
  expect(identity({ productName: "Tessan Preview", version: "0.1.0", quorvel: stamp })).toEqual({
    ...stamp,
    preview: "223",
    productName: "Tessan Preview",
    updates: null,
  }));

// Empty strings in a stamp count as missing, so both cases must give the same identity, with the
// version taken from the package itself.
test.each([
  { what: "no stamp", description: {} },
  { what: "an empty stamp", description: { quorvel: { bundleID: "", version: "", revision: "" } } },
])("a build with $what is the released app's", ({ description }) =>
  expect(identity({ version: "0.1.0", ...description })).toEqual({
    bundleID: "com.quorvel.tessan",
    version: "0.1.0",
    build: "",
    revision: null,
    preview: null,
    productName: "Quorvel Tessan",
    updates: null,
  }),
);

/**
 * The line break between the tags and the spaces around the number are deliberate: the first must
 * not prevent a match, and the others must be trimmed.
 */
const plist = "<dict><key>CFBundleShortVersionString</key>\n\t<string> 0.17.0 </string></dict>";

// The stamp's 0.16.0 is expected nowhere here, because an app that isn't packaged ignores the
// stamp's version.
test.each([
  { what: "its property list", plist, version: "0.17.0" },
  { what: "its package without a property list", plist: "", version: "0.1.0" },
  { what: "its package when the property list has none", plist: "<dict></dict>", version: "0.1.0" },
])("an app run from its source has the version of $what", ({ plist, version }) =>
  expect(identity({ version: "0.1.0", quorvel: stamp }, { packaged: false, plist }).version).toBe(version),
);

const TRIED = "https://trial.example/tessan/windows-update.json";
/**
 * 43 Base64 characters and one "=" encode 32 bytes. With 42 characters and "==" it is 31, which a
 * case below expects to be refused.
 */
const released = { bundleID: "com.quorvel.tessan", updateFeed: UPDATE_FEED, updateKey: `${"A".repeat(43)}=` };

// Each case differs from `released` in at most one respect. As the first case shows that the
// unchanged stamp is accepted, a null in another case is due to that one difference.
test.each([
  { what: "A released build", changes: {}, updates: { feed: released.updateFeed, key: released.updateKey } },
  { what: "One run from its source", changes: {}, packaged: false, updates: null },
  { what: "A preview", changes: { bundleID: stamp.bundleID }, updates: null },
  { what: "One that is tried", changes: { updateFeed: TRIED }, updates: { feed: TRIED, key: released.updateKey } },
  { what: "One with another feed", changes: { updateFeed: `${UPDATE_FEED}?` }, updates: null },
  { what: "One without a key", changes: { updateKey: "" }, updates: null },
  { what: "One with a key of 31 bytes", changes: { updateKey: `${"A".repeat(42)}==` }, updates: null },
])("$what updates itself by $updates", ({ changes, packaged = true, updates }) =>
  expect(identity({ quorvel: { ...released, ...changes } }, { packaged }).updates).toEqual(updates),
);
