import { type JSONObject, jsonNumberValue, objectValue } from "../values/json";
import { prefixFittingUTF16 } from "../values/text";
import { type ChatGPTCommand, chatGPTCommand } from "./chatGPTCommand";

/** A command as the service passes it on. */
export interface SentCommand {
  /** Its place in the order of the link's commands. */
  readonly number: number;
  /** Who sent it, as the service names them. */
  readonly by: string;
  readonly command: ChatGPTCommand;
  /** Stands for ChatGPT's request. The same one may come again. Whatever changes the quote has one. */
  readonly request: string | null;
}

export interface CommandBatch {
  /** In their order. */
  readonly commands: readonly SentCommand[];
  /** The number after which the next batch begins. */
  readonly last: number;
}

/** Null for what is no batch. A command that this version doesn't know is left out. */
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
