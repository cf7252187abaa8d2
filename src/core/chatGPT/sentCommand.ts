import { type JSONObject, jsonNumberValue, objectValue } from "../values/json";
import { prefixFittingUTF16 } from "../values/text";
import { type ChatGPTCommand, chatGPTCommand } from "./chatGPTCommand";

/** Command from ChatGPT, as received from the service. */
export interface SentCommand {
  /** Commands are numbered in the order in which ChatGPT sent them. */
  readonly number: number;
  /** Name of the user who sent the command, as the service knows it. */
  readonly by: string;
  readonly command: ChatGPTCommand;
  /** ID of ChatGPT's request, by which a repeated request is recognized. Never null for a command that changes the quote. */
  readonly request: string | null;
}

export interface CommandBatch {
  /** Sorted by number. */
  readonly commands: readonly SentCommand[];
  /** Highest command number so far. The next request asks for commands with higher numbers. */
  readonly last: number;
}

/** Reads ChatGPT's commands from a response of the service. Null if the response is invalid. */
export function commandBatch({ commands, seq }: JSONObject): CommandBatch | null {
  const last = wholeNumber(seq);
  if (!Array.isArray(commands) || last === null) return null;
  const known = commands.map(sentCommand).filter(command => command !== null);
  return { commands: known.sort((one, other) => one.number - other.number), last };
}

function sentCommand(value: unknown): SentCommand | null {
  const { seq, by, request = null, ...sent } = objectValue(value) ?? {};
  const number = wholeNumber(seq);
  const command = chatGPTCommand(sent.command);
  if (number === null || typeof by !== "string" || !command || !isDigest(request)) return null;
  const needsRequest = command.kind !== "state" && command.kind !== "show";
  return needsRequest && request === null ? null : { number, by: prefixFittingUTF16(by, 80), command, request };
}

function wholeNumber(value: unknown): number | null {
  const number = jsonNumberValue(value);
  return Number.isSafeInteger(number) ? number : null;
}

function isDigest(value: unknown): value is string | null {
  return value === null || (typeof value === "string" && /^[\w-]{22}$/.test(value));
}
