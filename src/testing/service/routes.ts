import { Readable } from "node:stream";
import type { KoaContextWithOIDC } from "oidc-provider";
import { type JSONObject, stringifyJSON } from "../../core/values/json";
import type { Person } from "./account";
import type { ZohoRecords } from "./zoho/zoho";

/** Routes by method and path, such as "GET /api/tessan/account". */
export type Routes = { readonly [route: string]: Route };

export interface Route {
  /** Scope that the sign-in must have. Null for web pages that need no sign-in. */
  readonly scope: string | null;
  answer(request: RouteRequest): Answer | Promise<Answer>;
}

export interface RouteRequest {
  /** Address at which the app reaches the service. */
  readonly origin: string;
  readonly person: Person;
  readonly zoho: ZohoRecords;
  readonly query: Fields;
  readonly body: JSONObject;
}

export type Fields = { readonly [name: string]: string };
export type Answer = JSONObject | Content | Refusal;

/** Successful response that isn't JSON: bytes, or a stream whose pieces are sent as they arrive. */
export class Content {
  constructor(
    readonly type: string,
    readonly body: Uint8Array | AsyncIterable<string | Uint8Array>,
  ) {}
}

export class Refusal {
  constructor(
    readonly status: number,
    /** Without a body, the response is a web page, as from a server that doesn't know the request. */
    readonly body?: { readonly error?: string; readonly code?: string; readonly [name: string]: unknown },
    readonly headers: Fields = {},
  ) {}
}

export const UNKNOWN_TOKEN = new Refusal(401, { error: "This sign-in has ended.", code: "invalid_token" });
export const INSUFFICIENT_SCOPE = new Refusal(
  403,
  { error: "This sign-in doesn't allow that.", code: "insufficient_scope" },
  { "WWW-Authenticate": 'Bearer error="insufficient_scope"' },
);
export const OTHER_ORGANIZATION = new Refusal(400, {
  error: "This person works in another organization.",
  code: "organization",
});

/** Joins the routes of all features. Throws if two names are equal after `plain` has simplified them. */
export function joined<Entry>(
  tables: readonly { readonly [name: string]: Entry }[],
  plain = (name: string) => name,
): { readonly [name: string]: Entry } {
  const entries = tables.flatMap(table => Object.entries(table));
  const names = entries.map(([name]) => plain(name));
  const twice = names.find((name, place) => names.indexOf(name) !== place);
  if (twice) throw new Error(`The stand-in has two routes named "${twice}".`);
  return Object.fromEntries(entries);
}

export function give(ctx: KoaContextWithOIDC, answer: Answer): void {
  if (answer instanceof Content) {
    giveContent(ctx, answer);
    return;
  }
  const { status, body, headers } = answer instanceof Refusal ? answer : new Refusal(200, answer);
  ctx.status = status;
  ctx.set({ ...headers });
  if (body) {
    ctx.type = "json";
    ctx.body = stringifyJSON(body);
  } else {
    givePage(ctx, `Plandrel can't answer that (${status}).`);
  }
}

function giveContent(ctx: KoaContextWithOIDC, { type, body }: Content): void {
  ctx.status = 200;
  ctx.type = type;
  if (body instanceof Uint8Array) {
    ctx.body = Buffer.from(body);
  } else {
    const stream = Readable.from(body, { objectMode: false });
    ctx.body = stream;
    stream.on("error", () => ctx.res.destroy()); // Koa reports the error, but would leave the app waiting.
  }
}

export function givePage(ctx: KoaContextWithOIDC, sentence: string): void {
  ctx.type = "html";
  ctx.body = pageOf(sentence);
}

/** Web page for a browser. `text` is HTML. */
export function webPage(text: string): Content {
  return new Content("text/html", new TextEncoder().encode(pageOf(text)));
}

function pageOf(text: string): string {
  return `<!doctype html><title>Plandrel</title><link rel="icon" href="data:,"><p>${text}</p>`;
}
