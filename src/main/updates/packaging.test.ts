import { generateKeyPairSync } from "node:crypto";
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { packageDescription } from "../../../scripts/package/appFolder.mjs";
import { publicKey } from "../../../scripts/package/signedFeed.mjs";
import { UPDATE_FEED } from "../../core/updates/updateConfiguration";
import { temporaryFolder } from "../../testing/computer/stage";
import { readIdentity } from "../shell/identity";

const { privateKey: key } = generateKeyPairSync("ed25519");
const stamp = { version: "0.17.0", build: "1675", revision: "0a1b2c3" };
const released = { ...stamp, bundleID: "com.quorvel.tessan", productName: "Quorvel Tessan", preview: null };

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
  writeFileSync(join(folder, "package.json"), JSON.stringify(await packageDescription({ ...stamp, ...release })));
  expect(readIdentity(folder, true)).toEqual(identity);
});
