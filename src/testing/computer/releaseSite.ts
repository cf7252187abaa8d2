/*
 * Signs a feed for an installer, serves both from a local server and sends the global `fetch`
 * there until the test finishes. A site comes from `with`, which resolves only once the server
 * listens and `fetch` is replaced. It has to be called while a test runs, because the cleanup is
 * tied to that test.
 */
import { generateKeyPairSync } from "node:crypto";
import { once } from "node:events";
import { writeFileSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import { onTestFinished, vi } from "vitest";
import { publicKey, signedFeed } from "../../../scripts/package/signedFeed.mjs";
import { UPDATE_FEED } from "../../core/updates/updateConfiguration";
import { installerName, type Update } from "../../core/updates/updateFeed";
import { temporaryFolder } from "./stage";

/**
 * Taken before the spy exists, so that the redirecting mock doesn't call itself.
 */
const realFetch = globalThis.fetch;

/** Local website with one new version of the app. All requests of the app are redirected there. */
export class ReleaseSite {
  private constructor(
    public key: string,
    public feed: Update,
    public installer: string,
  ) {}

  static async with(installer: string, build = "1675"): Promise<ReleaseSite> {
    // The key pair is new for each site, so its feed only matches the key in its own
    // `configuration`.
    const { privateKey } = generateKeyPairSync("ed25519");
    const file = join(temporaryFolder(), installerName("0.17.0", build, "0a1b2c3"));
    writeFileSync(file, installer);
    const feed = JSON.parse(await signedFeed(file, { version: "0.17.0", build }, privateKey));
    const site = new ReleaseSite(publicKey(privateKey), feed, installer);
    await site.open();
    return site;
  }

  /** Update settings of a build that uses this site. */
  get configuration() {
    return { feed: UPDATE_FEED, key: this.key };
  }

  private async open(): Promise<void> {
    const server = createServer(({ url = "" }, response) => {
      // Built anew for each request, so a test can change the public fields while the site is
      // running.
      const content = {
        "/windows-update.json": JSON.stringify(this.feed),
        [`/downloads/${this.feed.file}`]: this.installer,
      };
      const found = content[url];
      // Port 0 lets the system pick a free one, which is read below once the server listens.
      response.writeHead(found === undefined ? 404 : 200).end(found);
    }).listen(0, "127.0.0.1");
    await once(server, "listening");
    const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
    const fetching = vi.spyOn(globalThis, "fetch");
    // Swaps only the scheme and host of https URLs and keeps the path, which selects the content.
    fetching.mockImplementation((url, init) => realFetch(String(url).replace(/^https:\/\/[^/]+/, address), init));
    onTestFinished(() => {
      fetching.mockRestore();
      // Open connections would otherwise hold up the closing of the server.
      server.closeAllConnections();
      server.close();
    });
  }
}
