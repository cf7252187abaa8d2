/*
 * Delivers one quote over a local socket to a listening app and returns the outcome as a value.
 * The data folder leads to a key file, and its parsed key holds both the endpoint to connect to
 * and the secret. Both ends greet each other first; only then is the request checked, sent as one
 * line with its proof, and answered with one line. A missing key file or an endpoint where nobody
 * listens counts as not running, while other failures become refusals with a text for the reader.
 */
import { once } from "node:events";
import { connect, type Socket } from "node:net";
import { type HandOffDelivery, QuoteHandOffRequest } from "../../../core/assistants/quoteHandOff";
import { codeOf } from "../../storage/nodeFiles";
import { greet } from "./greeting";
import { type HandOffKey, handOffDirectory, hasRoomForSocket, parseKey, readKeyFile } from "./handOffKey";
import { HandOffWire, parseLine, wireLine } from "./handOffWire";
import { LineReader } from "./lineReader";

const NOT_RUNNING: HandOffDelivery = { status: "notRunning" };

/**
 * Sends a quote to the running app that stores its data in `dataFolder`. Returns errors as a refusal instead of
 * throwing them.
 */
export async function sendHandOff(
  request: QuoteHandOffRequest,
  dataFolder: string,
  { platform = process.platform, timeout = HandOffWire.deadline } = {},
): Promise<HandOffDelivery> {
  const folder = handOffDirectory(dataFolder);
  if (!hasRoomForSocket(folder, platform)) return NOT_RUNNING; // no app can listen at such a path
  let text: string | null;
  try {
    text = readKeyFile(folder);
  } catch {
    return refused("Tessan's hand-off key couldn't be read.");
  }
  if (text === null) return NOT_RUNNING;
  const key = parseKey(text, folder, platform);
  return key ? handOver(request, key, timeout) : refused("Tessan's hand-off key isn't in the expected form.");
}

async function handOver(request: QuoteHandOffRequest, key: HandOffKey, timeout: number): Promise<HandOffDelivery> {
  const connection = connect(key.endpoint);
  const lines = new LineReader(connection, timeout);
  try {
    await once(connection, "connect");
    // The inner catch takes every failure after connecting, so the outer one sees only a failed
    // connect. Without `await`, `finally` would destroy the socket while the exchange is still
    // going on.
    return await exchange(request, key, connection, lines).catch(() => refused("Tessan didn't answer in time."));
  } catch (error) {
    // ENOENT means that the endpoint doesn't exist, ECONNREFUSED that nothing accepts connections
    // there, as with a socket file whose process has ended.
    const isNobodyThere = ["ENOENT", "ECONNREFUSED"].includes(codeOf(error));
    return isNobodyThere ? NOT_RUNNING : refused("Tessan's hand-off channel couldn't be opened.");
  } finally {
    connection.destroy();
  }
}

async function exchange(
  request: QuoteHandOffRequest,
  { secret }: HandOffKey,
  connection: Socket,
  lines: LineReader,
): Promise<HandOffDelivery> {
  const prove = await greet(connection, lines, secret);
  if (!prove) {
    return refused("Something other than Tessan answered on its hand-off channel, so the quote wasn't sent.");
  }
  const problem = QuoteHandOffRequest.problem(request);
  if (problem !== null) return refused(problem); // the app closes the connection if a message is far too long
  const body = QuoteHandOffRequest.body(request);
  // The proof covers exactly this string, so the body travels as text and must not be serialized a
  // second time.
  connection.write(wireLine({ proof: prove(body), body }));
  return deliveryIn(await lines.next(HandOffWire.answerLimit));
}

function deliveryIn(answer: string): HandOffDelivery {
  const { status, message } = parseLine(answer, ["status", "message"]) ?? {};
  // An unreadable line ends here too, because the `{}` above leaves `message` undefined. Even a
  // success must carry a message, if an empty one.
  if (typeof message !== "string") return refused("Tessan's answer couldn't be read.");
  switch (status) {
    case "shown":
    case "replaced":
    case "throttled":
      return { status };
    case "unauthorized":
      return refused("Tessan's hand-off key changed while sending; send it again.");
    default:
      return refused(message || "Tessan refused it.");
  }
}

function refused(reason: string): HandOffDelivery {
  return { status: "refused", reason };
}
