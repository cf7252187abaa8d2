import type { Socket } from "node:net";
import { HandOffWire, isHex, newNonce, parseLine, sameHex, wireLine } from "./handOffWire";
import type { LineReader } from "./lineReader";

/** What proves, on this connection, that a body comes from somebody who knows the secret. */
export type BodyProof = (body: string) => string;

/** The sender's side. Null: a stranger answered, and must be told nothing. */
export async function greet(connection: Socket, lines: LineReader, secret: Buffer): Promise<BodyProof | null> {
  const clientNonce = newNonce();
  connection.write(wireLine({ nonce: clientNonce }));
  const { nonce, proof } = parseLine(await lines.next(HandOffWire.helloLimit), ["nonce", "proof"]) ?? {};
  const isApp = isHex(nonce) && sameHex(proof, HandOffWire.serverProof(secret, clientNonce, nonce));
  return isApp ? body => HandOffWire.clientProof(secret, clientNonce, nonce, body) : null;
}

/** The app's side. Null: nobody who hands over a quote begins like this. */
export async function answerGreeting(connection: Socket, lines: LineReader, secret: Buffer): Promise<BodyProof | null> {
  const { nonce } = parseLine(await lines.next(HandOffWire.helloLimit), ["nonce"]) ?? {};
  if (!isHex(nonce)) return null;
  const serverNonce = newNonce();
  connection.write(wireLine({ nonce: serverNonce, proof: HandOffWire.serverProof(secret, nonce, serverNonce) }));
  return body => HandOffWire.clientProof(secret, nonce, serverNonce, body);
}
