import { type JSONObject, JSONValue } from "../../core/values/json";
import { type Answer, Refusal, type RouteRequest, type Routes } from "./routes";

export const READ_LOOK = "GET /api/tessan/appearance";
export const SAVE_LOOK = "PUT /api/tessan/appearance";
export const REMOVE_LOOK = "DELETE /api/tessan/appearance";

export const appearanceRoutes: Routes = {
  [READ_LOOK]: { scope: "payments", answer: ({ zoho, person }) => ({ account: zoho.of(Looks).of(person.email) }) },
  [SAVE_LOOK]: { scope: "payments", answer: save },
  [REMOVE_LOOK]: { scope: "payments", answer: remove },
};

/** Saved appearance settings of each account, by email address. */
export class Looks {
  private readonly copies = new Map<string, JSONObject>();
  private saves = 0;

  of(email = ""): JSONObject | null {
    return this.copies.get(email) ?? null;
  }

  /** Saves without checking the revision, so that tests can simulate another device. */
  save(email = "", appearance: unknown, updatedBy: string): JSONObject {
    this.saves += 1;
    const copy = { appearance, revision: this.saves, updatedAt: Date.now(), updatedBy };
    this.copies.set(email, copy);
    return copy;
  }

  remove(email = ""): void {
    this.copies.delete(email);
  }
}

function save(request: RouteRequest): Answer {
  const { zoho, person, body } = request;
  return conflict(request) ?? { account: zoho.of(Looks).save(person.email, body.appearance, "tessan") };
}

function remove(request: RouteRequest): Answer {
  const refusal = conflict(request);
  if (refusal) return refusal;
  request.zoho.of(Looks).remove(request.person.email);
  return {};
}

/** Refuses a change that isn't based on the latest revision. */
function conflict({ zoho, person, body }: RouteRequest): Refusal | null {
  const account = zoho.of(Looks).of(person.email);
  const isLatest = JSONValue.string(body.baseRevision) === String(account?.revision ?? 0);
  return isLatest ? null : new Refusal(409, { code: "appearance_conflict", account });
}
