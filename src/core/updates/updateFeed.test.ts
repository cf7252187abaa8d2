import { expect, test } from "vitest";
import { isSignedBy } from "../../main/updates/signature";
import { UPDATE_FEED } from "./updateConfiguration";
import { installerAddress, isNewerBuild, readUpdate } from "./updateFeed";

const FILE = "QuorvelTessan-0.17.0-1675-0a1b2c3-windows-x64.exe";
/** Signed with `openssl pkeyutl -sign -rawin`. Never change the expected format, because installed apps accept no other. */
const KEY = "zWr3eV3U96rYaNYXVa+hWxRQqsb2e8LQ21euRC+guMM=";
const FEED = {
  version: "0.17.0",
  build: "1675",
  file: FILE,
  url: installerAddress(FILE),
  size: 104_857_600,
  sha256: "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855",
  signature: "zfGQ4mm+r1tsLta3wMhKXEoXndp7LfI7w9D7TCWHZ6H13b+xwrx2fthoWGqaZLp36B5dzTGwvGSNS+lSj+DVCQ==",
};

const read = (text: string, key = KEY) => readUpdate(text, { feed: UPDATE_FEED, key }, isSignedBy);

test("a feed signed with OpenSSL is accepted", () => expect(read(JSON.stringify(FEED))).toEqual(FEED));

const OTHER = FILE.replace("1675", "1676");
const notSigned = "The update feed's signature does not match this app, so no update was installed.";
const invalid = (reason: string) => `The update feed is not valid: ${reason}.`;
test.each([
  { changes: { version: "0.18.0" }, message: notSigned },
  { changes: { build: "1676" }, message: notSigned },
  { changes: { file: OTHER, url: installerAddress(OTHER) }, message: notSigned },
  { changes: { size: FEED.size + 1 }, message: notSigned },
  { changes: { sha256: FEED.sha256.replace("e", "f") }, message: notSigned },
  { changes: { signature: FEED.signature.slice(4) }, message: notSigned },
  { changes: { signature: ` ${FEED.signature}` }, message: notSigned },
  { changes: { size: 419_430_400 }, message: notSigned },
  { changes: { size: 419_430_401 }, message: invalid("the size is out of range") },
  { changes: { size: 0 }, message: invalid("the size is out of range") },
  { changes: { size: 1.5 }, message: invalid("the size is out of range") },
  { changes: { size: "1" }, message: invalid("size is missing") },
  { changes: { build: undefined, size: undefined }, message: invalid("build is missing") },
  { changes: { version: "0.17.0\n" }, message: invalid("the version is malformed") },
  { changes: { file: `../${FILE}` }, message: invalid("the installer name is unexpected") },
  { changes: { url: `https://elsewhere.example/${FILE}` }, message: /download is not on tessan\.quorvel\.example/ },
  { changes: { sha256: FEED.sha256.toUpperCase() }, message: invalid("the checksum is malformed") },
])("a feed with $changes is refused", ({ changes, message }) =>
  expect(() => read(JSON.stringify({ ...FEED, ...changes }))).toThrow(message),
);

test.each(["null", "[]", "<html>"])("%s is no feed", text =>
  expect(() => read(text)).toThrow(invalid("it is not an object")),
);

test("another key accepts nothing", () =>
  expect(() => read(JSON.stringify(FEED), `${"A".repeat(43)}=`)).toThrow(notSigned));

test.each([
  { candidate: "1675", current: "1674.1", isNewer: true },
  { candidate: "1674.10", current: "1674.9", isNewer: true },
  { candidate: "1674.1.0", current: "1674.1", isNewer: false },
  { candidate: "1674", current: "1674.1", isNewer: false },
  { candidate: "1", current: "", isNewer: true },
  { candidate: "next", current: "", isNewer: false },
])("build $candidate is newer than “$current”: $isNewer", ({ candidate, current, isNewer }) =>
  expect(isNewerBuild(candidate, current)).toBe(isNewer),
);
