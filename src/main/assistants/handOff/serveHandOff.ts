/*
 * Handles the receiving end of a hand-off: one connection brings a greeting, one message and one
 * answer, in that order. The greeting yields the function that computes the proof expected for a
 * body, and a quote reaches `receive` only if its proof matches. Content that can't be accepted is
 * answered with a status and a text, whereas a failed greeting or read closes the connection
 * without an answer.
 */
import type { Socket } from "node:net";
import { type HandOffDelivery, QuoteHandOffError, QuoteHandOffRequest } from "../../../core/assistants/quoteHandOff";
import { answerGreeting, type BodyProof } from "./greeting";
import { HandOffWire, parseLine, sameHex, wireLine } from "./handOffWire";
import { LineReader } from "./lineReader";

export type ReceiveHandOff = (request: QuoteHandOffRequest) => HandOffDelivery;

interface Answer {
  readonly status: HandOffDelivery["status"] | "invalid" | "unauthorized";
  readonly message: string;
}

/** Receives one quote over a connection, if the sender knows the secret. Never throws. */
export async function serveHandOff(
  connection: Socket,
  secret: Buffer,
  receive: ReceiveHandOff,
  deadline: number,
): Promise<void> {
  const lines = new LineReader(connection, deadline);
  try {
    const proofOf = await answerGreeting(connection, lines, secret);
    // Thrown only to reach the catch below, which closes the connection without a word.
    if (!proofOf) throw new Error("No greeting");
    const answer = answerTo(await lines.next(HandOffWire.messageLimit), proofOf, receive);
    connection.removeAllListeners("data").resume(); // ignores further data
    connection.end(wireLine(answer));
  } catch {
    connection.destroy();
  }
}

function answerTo(line: string, proofOf: BodyProof, receive: ReceiveHandOff): Answer {
  const { proof, body } = parseLine(line, ["proof", "body"]) ?? {};
  if (typeof proof !== "string" || typeof body !== "string") {
    return { status: "invalid", message: "The hand-off wasn't in Tessan's format." };
  }
  // Compared before the body is parsed, so a sender without the secret can't get its text as far
  // as `parse` or `receive`.
  if (!sameHex(proof, proofOf(body))) {
    return { status: "unauthorized", message: "The hand-off didn't prove it knows this Tessan's key." };
  }
  try {
    const delivery = receive(QuoteHandOffRequest.parse(body));
    return { status: delivery.status, message: delivery.status === "refused" ? delivery.reason : "" };
  } catch (error) {
    if (error instanceof QuoteHandOffError) return { status: "invalid", message: error.message };
    // Reached by unexpected errors from `parse` and from `receive`. The details stay in the log,
    // and the sender gets a general text.
    console.error(error);
    return { status: "invalid", message: "The quote couldn't be read." };
  }
}
