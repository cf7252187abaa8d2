import { createHmac, randomBytes, timingSafeEqual } from "node:crypto";
import { type JSONObject, objectValue } from "../../../core/values/json";

// Protocol between the app and the programs that send quotes. A program that was started before an update still uses
// the older version.

const HEX = /^[\da-f]{64}$/;

export const HandOffWire = {
  version: 1,
  /** Maximum length of the first message in bytes, without the line break. */
  helloLimit: 512,
  messageLimit: 1024 * 1024,
  answerLimit: 512 + 4096,
  /** Ms after which a connection is closed, even if it is still in use. */
  deadline: 10_000,
  connections: 4,
  /** Start of a Windows pipe's name, followed by 32 hex digits. */
  pipePrefix: "\\\\.\\pipe\\quorvel-tessan-handoff-",

  /** Proves to the sender that the app knows the secret. */
  serverProof(secret: Buffer, clientNonce: string, serverNonce: string): string {
    return proof(secret, "Tessan hand-off: the app's proof.", clientNonce, serverNonce);
  },

  /** Proves to the app that the sender knows the secret and has sent this body. */
  clientProof(secret: Buffer, clientNonce: string, serverNonce: string, body: string): string {
    return proof(secret, "Tessan hand-off: a quote's proof.", clientNonce, serverNonce, body);
  },
};

/**
 * Signs the `parts` with the secret. The first part says whether the app or the sender signs, so that their signatures
 * can't be swapped.
 */
function proof(secret: Buffer, ...parts: readonly string[]): string {
  return createHmac("sha256", secret).update(parts.join("\n")).digest("hex");
}

export function newNonce(): string {
  return randomBytes(32).toString("hex");
}

export function isHex(value: unknown): value is string {
  return typeof value === "string" && HEX.test(value);
}

/** Compares two hex texts in constant time, so that an attacker can't guess a proof digit by digit. */
export function sameHex(left: unknown, right: unknown): boolean {
  return isHex(left) && isHex(right) && timingSafeEqual(Buffer.from(left, "hex"), Buffer.from(right, "hex"));
}

export function wireLine(fields: object): string {
  return `${JSON.stringify({ v: HandOffWire.version, ...fields })}\n`;
}

/** Parses a JSON object with exactly these keys. Null if the line contains anything else, or another protocol version. */
export function parseLine(line: string, keys: readonly string[]): JSONObject | null {
  const fields = objectIn(line);
  const isExact =
    fields && Object.keys(fields).length === keys.length + 1 && keys.every(key => Object.hasOwn(fields, key));
  return isExact && fields.v === HandOffWire.version ? fields : null;
}

function objectIn(line: string): JSONObject | null {
  try {
    return objectValue(JSON.parse(line));
  } catch {
    return null;
  }
}
