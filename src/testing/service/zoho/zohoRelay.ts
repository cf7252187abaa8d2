import { MAKER } from "../../../core/maker";
import { type JSONObject, objectValue } from "../../../core/values/json";
import type { ZohoService } from "../../../core/zoho/plandrelZoho";
import { SAM } from "../account";
import { type Answer, Content, type Fields, joined, Refusal, type RouteRequest, type Routes } from "../routes";
import { ZOHO, ZOHO_WRITE, type ZohoRecords } from "./zoho";
import * as features from "./zohoFeatures";

/** Routes by service, method and path, such as "inventory GET items/:id". `:id` stands for an ID of digits. */
export type ZohoRoutes = { readonly [route: `${ZohoService} ${"GET" | "POST"} ${string}`]: ZohoRoute };
export type ZohoRoute = (request: ZohoRequest) => Answer | Promise<Answer>;

/** Request to Zoho, with the query and body that Zoho would get. */
export interface ZohoRequest extends RouteRequest {
  /** IDs in the path, by their names in the route. */
  readonly ids: Fields;
}

const ID = /:(\w+)/g;

/** Routes of the service that pass requests on to Zoho. `own` has additional Zoho routes of a test. */
export function zohoRelay(own: ZohoRoutes = {}): Routes {
  const table = zohoTable(own);
  return {
    [ZOHO]: { scope: "zoho", answer: request => read(table, request) },
    [ZOHO_WRITE]: { scope: "zoho", answer: request => write(table, request) },
  };
}

/** Response of the service when the app reads Zoho with this query, without a network. */
export function readZoho(zoho: ZohoRecords, query: Fields): JSONObject {
  const answer = read(zohoTable(), { origin: MAKER.service, person: SAM, zoho, query, body: {} });
  if (answer instanceof Promise || answer instanceof Content || answer instanceof Refusal) {
    throw new Error(`Zoho's ${query.path} can only be read through a service that runs.`);
  }
  return answer;
}

type Table = (name: string, request: RouteRequest) => ReturnType<ZohoRoute>;

function zohoTable(own: ZohoRoutes = {}): Table {
  const routes = joined<ZohoRoute>([...Object.values(features), own], name => name.replace(ID, ":id"));
  const rows = Object.entries(routes).map(([name, route]) => ({
    pattern: new RegExp(`^${name.replaceAll(".", "\\.").replace(ID, "(?<$1>\\d+)")}$`),
    route,
  }));
  return (name, request) => {
    for (const { pattern, route } of rows) {
      const match = pattern.exec(name);
      if (match) return route({ ...request, ids: { ...match.groups } });
    }
    throw new Error(`The stand-in for Zoho doesn't know ${name}.`);
  };
}

function read(table: Table, request: RouteRequest): ReturnType<Table> {
  const { service, path, organizationId: _, ...query } = request.query;
  return table(`${service} GET ${path}`, { ...request, query });
}

function write(table: Table, request: RouteRequest): ReturnType<Table> {
  const { service, path, query, body } = request.body;
  return table(`${service} POST ${path}`, { ...request, query: fields(query), body: objectValue(body) ?? {} });
}

function fields(query: JSONObject[string]): Fields {
  return Object.fromEntries(Object.entries(objectValue(query) ?? {}).map(([name, value]) => [name, String(value)]));
}
