/*
 * Answers requests to read or save a document of five kinds, and to list the active salespeople. A
 * save finds the document, compares the version that the client last saw, checks that changes are
 * still allowed, applies them, and answers with a fresh read, so the client has the next version
 * at once. Expected refusals are returned as answers, not thrown.
 */
import { type EditedKind, RecordKind } from "../../../core/records/recordKind";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type Route, type RouteRequest, type Routes } from "../routes";
import { Documents } from "../zoho/zohoDocuments";
import { changesOf, Invalid, Salespeople } from "./recordChanges";
import { recordRow } from "./recordRow";

export const SALESPEOPLE = "GET /api/tessan/salespeople";
export const readRoute = (kind: EditedKind) => `GET ${RecordKind.path(kind)}`;
export const saveRoute = (kind: EditedKind) => `PUT ${RecordKind.path(kind)}`;

const KINDS: readonly EditedKind[] = ["quote", "salesOrder", "invoice", "retainerInvoice", "creditNote"];
const UNKNOWN = new Refusal(404, { code: "not_found" });
const CHANGED = new Refusal(409, { code: "record_changed" });

export const recordRoutes: Routes = {
  [SALESPEOPLE]: { scope: "payments", answer: ({ zoho }) => ({ salespeople: zoho.of(Salespeople).active }) },
  ...Object.fromEntries(KINDS.flatMap(routesOf)),
};

/**
 * Gives name and route pairs, which `flatMap` joins into one list for `Object.fromEntries`: five
 * kinds make ten routes.
 */
function routesOf(kind: EditedKind): readonly (readonly [name: string, route: Route])[] {
  return [
    [readRoute(kind), { scope: "payments", answer: request => read(request, kind, request.query.id) }],
    [saveRoute(kind), { scope: "payments", answer: request => save(request, kind) }],
  ];
}

function read({ zoho }: RouteRequest, kind: EditedKind, id: unknown): Answer {
  const document = zoho.of(Documents).find(RecordKind.documentKind(kind), fieldText(id));
  return document ? { record: recordRow(kind, document) } : UNKNOWN;
}

function save(request: RouteRequest, kind: EditedKind): Answer {
  const { zoho, body } = request;
  const [documentKind, id] = [RecordKind.documentKind(kind), fieldText(body.id)];
  const document = zoho.of(Documents).find(documentKind, id);
  if (!document) return UNKNOWN;
  const { version, blocked } = recordRow(kind, document);
  // Compared before `blocked`, so a client with an old copy learns that the document has changed,
  // even if it is also blocked by now.
  if (body.version !== version) return CHANGED;
  if (blocked) return new Refusal(400, { error: String(blocked), code: "not_editable" });
  try {
    // `changesOf` runs before `change` is called. If it throws, nothing is stored.
    zoho.of(Documents).change(documentKind, id, changesOf(zoho, kind, document, body));
  } catch (error) {
    // Only `Invalid` is turned into a refusal with its message. Any other error goes on to the
    // caller.
    if (error instanceof Invalid) return new Refusal(400, { error: error.message, code: "invalid_request" });
    throw error;
  }
  return read(request, kind, id);
}
