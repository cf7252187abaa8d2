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

/** Where a build finds new versions, and whose signature it believes. */
export interface UpdateConfiguration {
  readonly feed: string;
  /** An Ed25519 public key, as Base64 of its 32 bytes. */
  readonly key: string;
}

interface Build {
  readonly bundleID: string;
  readonly isPackaged: boolean;
  readonly feed: unknown;
  readonly key: unknown;
}

/** Null for a build that doesn't update itself: a preview, one run from its source, or one made without a key. */
export function updateConfiguration({ bundleID, isPackaged, feed, key }: Build): UpdateConfiguration | null {
  const isReleased = isPackaged && bundleID === AppStorageIdentity.releasedBundleID;
  return isReleased && isFeed(feed) && isBase64(key, 32) ? { feed, key } : null;
}

/** The maker's own, or that of a site on which an update is tried. */
function isFeed(value: unknown): value is string {
  return typeof value === "string" && /^https:\/\/[^\s?#]+$/.test(value) && value.endsWith(`/${FEED_FILE}`);
}

/** Whether a value is Base64 of exactly so many bytes. */
export function isBase64(value: unknown, bytes: number): value is string {
  return (
    typeof value === "string" && /^[A-Za-z\d+/]+={0,2}$/.test(value) && byteCount(value.replace(/=+$/, "")) === bytes
  );
}
