import { randomBytes } from "node:crypto";
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { nodeFiles } from "../../storage/nodeFiles";
import { HandOffWire, isHex, parseLine, wireLine } from "./handOffWire";

/** Address at which the app receives quotes, and a secret that only this user's programs can read. */
export interface HandOffKey {
  readonly endpoint: string;
  readonly secret: Buffer;
}

export function handOffDirectory(dataFolder: string): string {
  return join(dataFolder, "Handoff");
}

/** Address at which the app receives quotes. On Windows, it is a pipe with a new name at each start. */
export function newEndpoint(folder: string, platform: NodeJS.Platform): string {
  return platform === "win32" ? HandOffWire.pipePrefix + randomBytes(16).toString("hex") : socketFile(folder);
}

/** False if the path is too long for a socket. Node would cut it off and use a different path. */
export function hasRoomForSocket(folder: string, platform: NodeJS.Platform): boolean {
  return platform === "win32" || Buffer.byteLength(socketFile(folder)) <= (platform === "darwin" ? 103 : 107);
}

export function keyText({ endpoint, secret }: HandOffKey): string {
  return wireLine({ endpoint, secret: secret.toString("hex") }).trimEnd();
}

/** Reads the app's address and secret, which programs need to send quotes to the app. Null if either is invalid. */
export function parseKey(text: string, folder: string, platform: NodeJS.Platform): HandOffKey | null {
  const { endpoint, secret } = parseLine(text, ["endpoint", "secret"]) ?? {};
  const isKey = isHex(secret) && isEndpoint(endpoint, folder, platform);
  return isKey ? { endpoint, secret: Buffer.from(secret, "hex") } : null;
}

/** Null if the file doesn't exist. */
export function readKeyFile(folder: string): string | null {
  const bytes = nodeFiles.read(keyFile(folder));
  return bytes && Buffer.from(bytes).toString();
}

/** Writes a temporary file first, so that the key file is never incomplete or readable by other users. */
export function writeKeyFile(folder: string, text: string): void {
  const temporary = join(folder, `handoff.${randomBytes(8).toString("hex")}.tmp`);
  try {
    writeFileSync(temporary, text, { mode: 0o600, flag: "wx" });
    nodeFiles.rename(temporary, keyFile(folder));
  } catch (error) {
    nodeFiles.remove(temporary);
    throw error;
  }
}

export function removeKeyFile(folder: string): void {
  nodeFiles.remove(keyFile(folder));
}

function keyFile(folder: string): string {
  return join(folder, "handoff.json");
}

function socketFile(folder: string): string {
  return join(folder, "tessan.sock");
}

function isEndpoint(value: unknown, folder: string, platform: NodeJS.Platform): value is string {
  if (platform !== "win32") return value === socketFile(folder);
  const { pipePrefix } = HandOffWire;
  const isPipe = typeof value === "string" && value.startsWith(pipePrefix);
  return isPipe && /^[\da-f]{32}$/.test(value.slice(pipePrefix.length));
}
