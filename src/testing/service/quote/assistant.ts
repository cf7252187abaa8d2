/*
 * Plays the AI behind the assistant route. A request is checked field by field, and then gets the
 * next answer that a test has queued, or else one made up from the request and the records. The
 * answer goes back whole or, if the request asks for a stream, as events. Made-up answers depend
 * on the task: SKUs of the records for a picture, a draft from the user's words, or values that
 * fit the request's schema.
 */
import { LARGEST_PICTURE } from "../../../core/cabinetList/pictures/listPicture";
import { skuCore, skuProductLine } from "../../../core/catalog/sku";
import { type JSONObject, objectArray, objectValue, stringifyJSON } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { COLOURS } from "../../records/cabinets";
import { type Answer, Content, Refusal, type RouteRequest, type Routes } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";

export const ASSISTANT = "POST /api/tessan/assistant";

/**
 * Counted in UTF-16 units, so a cut can fall inside an emoji. The pieces are only meaningful when
 * joined.
 */
const STREAMED_AT_ONCE = 20;

interface Said extends JSONObject {
  /** JSON, unless the AI ignores the schema. */
  readonly text: string;
  /** With "refusal" or "max_tokens", the text isn't a usable answer. */
  readonly stopReason?: string;
}

export class ServiceAI {
  /** Next answers, in order. After the last, answers are made up from the request. */
  readonly toSay: Said[] = [];
}

export const assistantRoutes: Routes = {
  [ASSISTANT]: { scope: "assistant", answer },
};

/** Checks for each field of a request. Unknown fields are refused. */
const FORM: { readonly [member: string]: (value: unknown, request: JSONObject) => boolean } = {
  task: value => value === "draft" || value === "list" || value === "picture",
  instructions: isFilled,
  catalog: value => typeof value === "string",
  // Exactly one message is allowed, so an earlier conversation can't be sent along.
  messages: value => objectArray(value)?.length === 1 && objectArray(value)?.every(isQuestion) === true,
  schema: value => objectValue(value)?.type === "object",
  // A picture is required for the task "picture" and refused for the others.
  image: (value, { task }) => (task === "picture" ? isPicture(value) : value === undefined),
  stream: value => value === undefined || value === true,
};

function answer({ zoho, body }: RouteRequest): Answer {
  // The names in the form reveal missing fields, and those in the body reveal unknown ones. A
  // field without a check, such as “model”, counts as wrong.
  const wrong = Object.keys({ ...FORM, ...body }).find(member => !FORM[member]?.(body[member], body));
  if (wrong) return new Refusal(400, { error: `The AI can't take this “${wrong}”.`, code: "invalid_request" });
  // Taken only after the checks, so a refused request doesn't use up a queued answer.
  const said = zoho.of(ServiceAI).toSay.shift() ?? { text: stringifyJSON(madeUp(zoho, body)) };
  return body.stream ? new Content("text/event-stream", events(said)) : said;
}

function isFilled(value: unknown): boolean {
  return typeof value === "string" && value !== "";
}

function isQuestion({ role, content, ...others }: JSONObject): boolean {
  return role === "user" && isFilled(content) && Object.keys(others).length === 0;
}

function isPicture(value: unknown): boolean {
  const { mediaType, data, ...others } = objectValue(value) ?? {};
  // The start of the Base64 text must fit the media type, so JPEG data labelled as PNG is refused.
  const begins = mediaType === "image/jpeg" ? "/9j/" : mediaType === "image/png" ? "iVBOR" : null;
  const isOfType = begins !== null && typeof data === "string" && data.startsWith(begins);
  // The limit applies to the length of the Base64 text, not to the bytes that it encodes.
  return isOfType && data.length <= LARGEST_PICTURE && Object.keys(others).length === 0;
}

/**
 * A text of 45 units gives pieces of 20, 20 and 5. The last event repeats the whole text and
 * carries the stop reason, if there is one. An empty text gives only that last event.
 */
async function* events(said: Said): AsyncGenerator<string> {
  for (let from = 0; from < said.text.length; from += STREAMED_AT_ONCE) {
    yield event("delta", { text: said.text.slice(from, from + STREAMED_AT_ONCE) });
  }
  yield event("done", said);
}

function event(name: string, data: JSONObject): string {
  // The blank line ends the event, so the data must stay on a single line.
  return `event: ${name}\ndata: ${stringifyJSON(data)}\n\n`;
}

function madeUp({ items }: ZohoRecords, { task, schema, catalog, messages }: JSONObject): unknown {
  if (task === "picture") {
    const white = items.filter(({ sku }) => fieldText(sku).endsWith("_WS"));
    // Takes the white items at places 0, 40, 80 and so on, which keeps the list short. The
    // quantities then count up from 1.
    const few = white.filter((_, place) => place % 40 === 0);
    const lines = few.map(({ sku }, place) => `${skuCore(fieldText(sku))} x${place + 1}`);
    return { lines, note: "The stand-in can't see, so these are items of its catalog." };
  }
  if (task === "draft")
    return draftOf(
      fieldText(objectArray(messages)?.[0]?.content),
      items.map(({ sku }) => fieldText(sku)),
    );
  // Takes what stands before the first " | " of each line, so "B30_WS | Base 30 | x" gives B30_WS.
  const skus = new Set(Array.from(fieldText(catalog).matchAll(/^(.+?) \| /gm), ([, sku]) => sku));
  const asked = fieldText(objectArray(messages)?.[0]?.content).match(/^L\d+ .*\n.*/gm) ?? [];
  const suggestions = asked.map(text => ({
    line: text.split(" ", 1)[0],
    sku: text.split(/[\s,.]+/).find(word => skus.has(word)) ?? null,
    reason: "The stand-in can't think, and takes the first SKU that the question names.",
  }));
  return filled(schema, suggestions);
}

/**
 * Drafts a line for each SKU in the text, with the number before it, as in "2 B30". Items are white unless a colour is
 * named.
 */
function draftOf(message: string, skus: readonly string[]): unknown {
  // Only words inside the tags count. Without them the text is empty, no line is drafted, and the
  // message asks for SKUs.
  const [, said = ""] = /<said>\n(.*?)\n<\/said>/s.exec(message) ?? [];
  // "2 b30, B15" gives B30 with "2" and B15 without a count, which becomes 1 below. If a SKU is
  // named twice, the later mention wins.
  const counts = new Map(
    Array.from(said.matchAll(/(?:(\d{1,3}) )?\b([a-z]+\d+)/gi), ([, count, core = ""]) => [core.toUpperCase(), count]),
  );
  // If several colours are named, the first in the order of the records wins, not the first in the
  // text.
  const [line = "WS"] = [...COLOURS].flatMap(([each, colour]) => (new RegExp(colour, "i").test(said) ? each : []));
  // SKUs without a product line go with any colour.
  const lines = skus
    .filter(sku => counts.has(skuCore(sku)) && ["", line].includes(skuProductLine(sku)) && !sku.endsWith("x"))
    .map(sku => ({ action: "add", sku, quantity: Number(counts.get(skuCore(sku)) ?? 1), source: "said" }));
  return {
    lines,
    message: lines.length > 0 ? null : "The stand-in can't think. Name SKUs of its catalog, such as 2 B30.",
  };
}

/** Makes up a value that fits the schema. Lists have one entry for each suggestion, and unknown fields stay empty. */
function filled(schema: unknown, suggestions: readonly JSONObject[], known?: unknown): unknown {
  const { type, properties, items } = objectValue(schema) ?? {};
  // A schema may give one type or a list of them, such as "string" or "null".
  const types = [type].flat();
  if (types.includes("object")) {
    const members = Object.entries(objectValue(properties) ?? {});
    const value = (name: string, member: unknown) => filled(member, suggestions, objectValue(known)?.[name]);
    return Object.fromEntries(members.map(([name, member]) => [name, value(name, member)]));
  }
  // Comes after objects, so an object that may be null is still filled in, while other such fields
  // become null unless a suggestion has a value of that name.
  if (known !== undefined || types.includes("null")) return known ?? null;
  // Each entry takes its values from its own suggestion. Lists inside an entry get no suggestions
  // and stay empty.
  if (types.includes("array")) return suggestions.map(each => filled(items, [], each));
  return types.includes("boolean") ? false : types.includes("string") ? "" : 0;
}
