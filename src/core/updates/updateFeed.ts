import { TessanError } from "../values/errors";
import { isObject } from "../values/json";
import { isBase64, siteOf, UPDATE_FEED, type UpdateConfiguration } from "./updateConfiguration";

const LARGEST_INSTALLER = 400 * 1024 * 1024;
const NUMBER = String.raw`\d+(?:\.\d+)*`;
const DOTTED = new RegExp(`^${NUMBER}$`);
const INSTALLER = new RegExp(`^QuorvelTessan-${NUMBER}-${NUMBER}-[\\da-f]{7}-windows-x64\\.exe$`);
/** Required properties of the update feed, with their types. */
const MEMBERS = {
  version: "string",
  build: "string",
  file: "string",
  url: "string",
  size: "number",
  sha256: "string",
  signature: "string",
} as const satisfies { readonly [Name in keyof Update]: string };
const NOT_SIGNED = "The update feed's signature does not match this app, so no update was installed.";

/** Newest build of the app, as described by the update feed. */
export interface Update {
  readonly version: string;
  /** Build number such as "1674.1". The newer of two builds is found by this number, not by `version`. */
  readonly build: string;
  /** File name of the installer. */
  readonly file: string;
  readonly url: string;
  readonly size: number;
  /** Checksum of the installer, in lower-case hexadecimal digits. */
  readonly sha256: string;
  readonly signature: string;
}

/** True if the text was signed with the private key that belongs to `key`. Signature and key are Base64. */
export type CheckSignature = (text: string, signature: string, key: string) => boolean;

export function installerName(version: string, build: string, revision: string): string {
  return `QuorvelTessan-${version}-${build}-${revision}-windows-x64.exe`;
}

/** Address of an installer, which is on the same site as the update feed. */
export function installerAddress(file: string, feed = UPDATE_FEED): string {
  return `${siteOf(feed)}/downloads/${file}`;
}

/** Text that is signed for each update. Installed apps expect exactly this format, so it must never change. */
export function signedStatement({ version, build, file, size, sha256 }: Omit<Update, "url" | "signature">): string {
  return `Quorvel Tessan update for Windows
version=${version}
build=${build}
file=${file}
size=${size}
sha256=${sha256}
`;
}

/** Reads the update feed. Throws a message for the user if it is incomplete or has no valid signature. */
export function readUpdate(text: string, { feed, key }: UpdateConfiguration, isSigned: CheckSignature): Update {
  const found = parsed(text);
  if (!isObject(found)) throw invalid("it is not an object");
  for (const [name, type] of Object.entries(MEMBERS)) {
    if (typeof found[name] !== type) throw invalid(`${name} is missing`);
  }
  const update = found as unknown as Update;
  const fault = faultOf(update, feed);
  if (fault) throw invalid(fault);
  const { signature } = update;
  if (!isBase64(signature, 64) || !isSigned(signedStatement(update), signature, key)) {
    throw TessanError.message(NOT_SIGNED);
  }
  return update;
}

/** Build 1675 is newer than 1674.1, and 1674.10 is newer than 1674.9. An invalid build number counts as the oldest. */
export function isNewerBuild(candidate: string, current: string): boolean {
  const [left = [], right = []] = [candidate, current].map(numbers);
  const differences = (left.length > right.length ? left : right).map((_, at) => (left[at] ?? 0) - (right[at] ?? 0));
  return (differences.find(difference => difference !== 0) ?? 0) > 0;
}

function numbers(build: string): readonly number[] {
  return DOTTED.test(build) ? build.split(".").map(Number) : [];
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

function faultOf({ version, build, file, url, size, sha256 }: Update, feed: string): string | null {
  if (!DOTTED.test(version) || !DOTTED.test(build)) return "the version is malformed";
  if (!INSTALLER.test(file)) return "the installer name is unexpected";
  if (url !== installerAddress(file, feed)) return `the download is not on ${siteOf(feed).replace("https://", "")}`;
  if (!Number.isSafeInteger(size) || size <= 0 || size > LARGEST_INSTALLER) return "the size is out of range";
  return /^[\da-f]{64}$/.test(sha256) ? null : "the checksum is malformed";
}

function invalid(reason: string): TessanError {
  return TessanError.message(`The update feed is not valid: ${reason}.`);
}
