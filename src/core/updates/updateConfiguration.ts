import { MAKER } from "../maker";
import { AppStorageIdentity } from "../storage/appStorageIdentity";
import { byteCount } from "../values/base64";

export const RELEASE_HOST = MAKER.releases.replace("https://", "");
/** The only address that a new version is looked for at. */
export const UPDATE_FEED = `${MAKER.releases}/windows-update.json`;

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
  return isReleased && feed === UPDATE_FEED && isBase64(key, 32) ? { feed, key } : null;
}

/** Whether a value is Base64 of exactly so many bytes. */
export function isBase64(value: unknown, bytes: number): value is string {
  return (
    typeof value === "string" && /^[A-Za-z\d+/]+={0,2}$/.test(value) && byteCount(value.replace(/=+$/, "")) === bytes
  );
}
