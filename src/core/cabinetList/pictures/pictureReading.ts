import { singleSpaced } from "../../language/patterns";
import type { Assistant } from "../../plandrel/assistant";
import { TessanError } from "../../values/errors";
import { type JSONObject, parseJSONObject } from "../../values/json";
import { excerpt, joinPresent } from "../../values/text";
import type { ListPicture } from "./listPicture";
import { listPictureProblem } from "./pictureCheck";
import { listPictureRequest } from "./pictureRequest";

/** In characters. A longer note would push the list out of sight. */
const LONGEST_NOTE = 200;

/** What the AI wrote out of a picture, for a person to check. */
export interface ListPictureReading {
  readonly lines: readonly string[];
  /** A sentence about what it is unsure of. */
  readonly note: string | null;
}

/** Fails with a sentence for the person, also when there is no list in the picture. */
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

/** Also gives a reading without lines. */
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

/** Some models write something around their JSON. Empty where there is none. */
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
