import type { Socket } from "node:net";
import { HandOffWire, isHex, newNonce, parseLine, sameHex, wireLine } from "./handOffWire";
import type { LineReader } from "./lineReader";

/**
 * Computes a proof that the sender of a message knows the secret in the app's key file. The proof is valid only on one
 * connection.
 */
export type BodyProof = (body: string) => string;

/**
 * Handshake of the program that sends a quote. Null if the receiver can't prove that it is the app. The quote must not
 * be sent then.
 */
export async function greet(connection: Socket, lines: LineReader, secret: Buffer): Promise<BodyProof | null> {
  const clientNonce = newNonce();
  connection.write(wireLine({ nonce: clientNonce }));
  const { nonce, proof } = parseLine(await lines.next(HandOffWire.helloLimit), ["nonce", "proof"]) ?? {};
  const isApp = isHex(nonce) && sameHex(proof, HandOffWire.serverProof(secret, clientNonce, nonce));
  return isApp ? body => HandOffWire.clientProof(secret, clientNonce, nonce, body) : null;
}

/**
 * Answers a program that wants to send a quote. The returned function computes the quote's valid signature. Null if the
 * request is invalid.
 */
export async function answerGreeting(connection: Socket, lines: LineReader, secret: Buffer): Promise<BodyProof | null> {
  const { nonce } = parseLine(await lines.next(HandOffWire.helloLimit), ["nonce"]) ?? {};
  if (!isHex(nonce)) return null;
  const serverNonce = newNonce();
  connection.write(wireLine({ nonce: serverNonce, proof: HandOffWire.serverProof(secret, nonce, serverNonce) }));
  return body => HandOffWire.clientProof(secret, nonce, serverNonce, body);
}
