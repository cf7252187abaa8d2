import { singleSpaced } from "../../language/patterns";
import type { Assistant } from "../../plandrel/assistant";
import { TessanError } from "../../values/errors";
import { type JSONObject, parseJSONObject } from "../../values/json";
import { excerpt, joinPresent } from "../../values/text";
import type { ListPicture } from "./listPicture";
import { listPictureProblem } from "./pictureCheck";
import { listPictureRequest } from "./pictureRequest";

/** Maximum number of characters. A longer note would push the list off the screen. */
const LONGEST_NOTE = 200;

/** Lines that the AI read from a picture, for the user to check. */
export interface ListPictureReading {
  readonly lines: readonly string[];
  /** Remark of the AI about the picture, such as text that it couldn't read with certainty. Null if there is none. */
  readonly note: string | null;
}

/**
 * Has the AI read a list from a picture. Throws an error with a message for the user if that fails, or if the picture
 * contains no list.
 */
export async function readListPicture(
  image: ListPicture,
  catalog: string,
  assistant: Assistant,
  signal: AbortSignal,
): Promise<ListPictureReading> {
  const reading = await transcribed(image, catalog, assistant, signal);
  if (reading.lines.length > 0) return reading;
  const nothing = `${assistant.name} didn't find a cabinet list in the picture.`;
  throw TessanError.message(joinPresent([nothing, reading.note ?? ""], " "));
}

/** Has the AI write out the list in a picture. Returns no lines if the picture contains no list. */
export async function transcribed(
  image: ListPicture,
  catalog: string,
  assistant: Assistant,
  signal: AbortSignal,
): Promise<ListPictureReading> {
  const problem = listPictureProblem(image);
  if (problem) throw TessanError.message(problem);
  const answer = await assistant.ask(listPictureRequest(image, catalog), signal);
  const { lines, note } = answeredJSON(answer);
  if (!Array.isArray(lines)) throw TessanError.message(`${assistant.name}'s answer couldn't be read. Try again.`);
  return {
    lines: lines.map(oneLine).filter(line => line !== ""),
    note: sentence(excerpt(oneLine(note), LONGEST_NOTE)) || null,
  };
}

/**
 * Extracts the JSON object from the AI's answer, because some AI models write text around it. Returns an empty object
 * if there is none.
 */
export function answeredJSON(answer: string): JSONObject {
  return parseJSONObject(answer.slice(answer.indexOf("{"), answer.lastIndexOf("}") + 1));
}

function oneLine(value: unknown): string {
  return typeof value === "string" ? singleSpaced(value) : "";
}

export function sentence(text: string): string {
  const isEnded = text === "" || /[.!?…]$/.test(text);
  return `${text.charAt(0).toUpperCase()}${text.slice(1)}${isEnded ? "" : "."}`;
}
