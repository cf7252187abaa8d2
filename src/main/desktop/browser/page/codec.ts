import { isObject } from "../../../../core/values/json";

type Path = readonly (string | number)[];

/**
 * Value that JSON can't represent. `content` is the length of binary data in bytes, or the name of another value, such
 * as "NaN".
 */
type Gap = readonly [path: Path, content: number | string];

/** Encodes a message as JSON if possible, or else as bytes. Throws for values that can't be sent, such as functions. */
export function encode(message: unknown): string | Uint8Array<ArrayBuffer> {
  if (isJSON(message)) return JSON.stringify(message);
  const gaps: Gap[] = [];
  const parts: Uint8Array[] = [];
  const body = withGaps(message, [], gaps, parts);
  const head = new TextEncoder().encode(JSON.stringify([body, gaps]));
  const encoded = new Uint8Array(parts.reduce((size, part) => size + part.length, 4 + head.length));
  new DataView(encoded.buffer).setUint32(0, head.length);
  let end = 4;
  for (const part of [head, ...parts]) {
    encoded.set(part, end);
    end += part.length;
  }
  return encoded;
}

export function decode(data: string | ArrayBuffer): unknown {
  if (typeof data === "string") return JSON.parse(data);
  let end = 4 + new DataView(data).getUint32(0);
  const [body, gaps]: [unknown, Gap[]] = JSON.parse(new TextDecoder().decode(data.slice(4, end)));
  for (const [path, content] of gaps) {
    if (typeof content === "number") {
      fill(body, path, new Uint8Array(data.slice(end, end + content)));
      end += content;
    } else {
      fill(body, path, content === "undefined" ? undefined : Number(content));
    }
  }
  return body;
}

function isJSON(value: unknown): boolean {
  if (typeof value === "number") return Number.isFinite(value);
  if (typeof value === "string" || typeof value === "boolean" || value === null) return true;
  if (Array.isArray(value)) return value.every(isJSON);
  if (!isObject(value)) return false;
  for (const name in value) if (value[name] !== undefined && !isJSON(value[name])) return false;
  return true;
}

function withGaps(value: unknown, path: Path, gaps: Gap[], parts: Uint8Array[]): unknown {
  if (value instanceof Uint8Array) {
    parts.push(value);
    gaps.push([path, value.length]);
    return null;
  }
  if (Array.isArray(value)) return value.map((item, index) => withGaps(item, [...path, index], gaps, parts));
  if (isObject(value)) {
    const fields = Object.entries(value).filter(([, field]) => field !== undefined);
    return Object.fromEntries(fields.map(([name, field]) => [name, withGaps(field, [...path, name], gaps, parts)]));
  }
  if (isJSON(value)) return value;
  if (value !== undefined && typeof value !== "number") throw new TypeError(`No plain data: ${path.join(".")}`);
  gaps.push([path, String(value)]);
  return null;
}

/**
 * Puts a value at its path in a decoded message. The path must already exist there, so that a damaged message can't
 * change a prototype.
 */
function fill(body: unknown, path: Path, value: unknown): void {
  let place = body as Record<string | number, unknown>;
  path.forEach((name, depth) => {
    if (!Object.hasOwn(place, name)) throw new Error("The message is damaged.");
    if (depth === path.length - 1) place[name] = value;
    else place = place[name] as Record<string | number, unknown>;
  });
}
