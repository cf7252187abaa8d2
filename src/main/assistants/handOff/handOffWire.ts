import { createHmac, randomBytes, timingSafeEqual } from "node:crypto";
import { type JSONObject, objectValue } from "../../../core/values/json";

// What the app and a sender have to agree on. A sender that was started before an update is of an older version.

const HEX = /^[\da-f]{64}$/;

export const HandOffWire = {
  version: 1,
  /** Of a line, in bytes without its end. */
  helloLimit: 512,
  messageLimit: 1024 * 1024,
  answerLimit: 512 + 4096,
  /** How long a connection lives, in milliseconds. */
  deadline: 10_000,
  connections: 4,
  /** Before 32 digits. */
  pipePrefix: "\\\\.\\pipe\\quorvel-tessan-handoff-",

  /** That the app knows the secret. */
  serverProof(secret: Buffer, clientNonce: string, serverNonce: string): string {
    return proof(secret, "Tessan hand-off: the app's proof.", clientNonce, serverNonce);
  },

  /** That the sender knows it, and sent this body. */
  clientProof(secret: Buffer, clientNonce: string, serverNonce: string, body: string): string {
    return proof(secret, "Tessan hand-off: a quote's proof.", clientNonce, serverNonce, body);
  },
};

/** Each role has a context of its own, or a stranger could answer a side with that side's own proof. */
function proof(secret: Buffer, ...parts: readonly string[]): string {
  return createHmac("sha256", secret).update(parts.join("\n")).digest("hex");
}

export function newNonce(): string {
  return randomBytes(32).toString("hex");
}

export function isHex(value: unknown): value is string {
  return typeof value === "string" && HEX.test(value);
}

/** Takes as long for a near miss as for any other. */
export function sameHex(left: unknown, right: unknown): boolean {
  return isHex(left) && isHex(right) && timingSafeEqual(Buffer.from(left, "hex"), Buffer.from(right, "hex"));
}

export function wireLine(fields: object): string {
  return `${JSON.stringify({ v: HandOffWire.version, ...fields })}\n`;
}

/** Null unless the line is an object of this version with exactly these keys beside "v". */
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
