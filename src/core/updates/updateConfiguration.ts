import { MAKER } from "../maker";
import { AppStorageIdentity } from "../storage/appStorageIdentity";
import { byteCount } from "../values/base64";

export const RELEASE_HOST = MAKER.releases.replace("https://", "");
const FEED_FILE = "windows-update.json";
export const UPDATE_FEED = feedOn(MAKER.releases);

export function feedOn(site: string): string {
  return `${site}/${FEED_FILE}`;
}

export function siteOf(feed: string): string {
  return feed.slice(0, -FEED_FILE.length - 1);
}

/** Address where the app looks for updates, and the public key that checks their signatures. */
export interface UpdateConfiguration {
  readonly feed: string;
  /** Ed25519 public key: 32 bytes in Base64. */
  readonly key: string;
}

interface Build {
  readonly bundleID: string;
  readonly isPackaged: boolean;
  readonly feed: unknown;
  readonly key: unknown;
}

/** Address and key for the app's updates. Null if the build never looks for updates, such as a preview. */
export function updateConfiguration({ bundleID, isPackaged, feed, key }: Build): UpdateConfiguration | null {
  const isReleased = isPackaged && bundleID === AppStorageIdentity.releasedBundleID;
  return isReleased && isFeed(feed) && isBase64(key, 32) ? { feed, key } : null;
}

/** Accepts any https site, not only the company's own, so that updates can be tested. */
function isFeed(value: unknown): value is string {
  return typeof value === "string" && /^https:\/\/[^\s?#]+$/.test(value) && value.endsWith(`/${FEED_FILE}`);
}

/** True if the value is the Base64 text of exactly `bytes` bytes. */
export function isBase64(value: unknown, bytes: number): value is string {
  return (
    typeof value === "string" && /^[A-Za-z\d+/]+={0,2}$/.test(value) && byteCount(value.replace(/=+$/, "")) === bytes
  );
}
