import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import type { RecordKind } from "../../core/records/recordKind";
import { TessanError } from "../../core/values/errors";
import { NO_ORGANIZATION, type PlandrelAccess, type ServiceAccess } from "../plandrel/serviceAccess";

/** What the service grants one by one. */
type EditGrant = "sales" | "money";

/** The way to the service for all editors. A sign-in that it has refused an edit isn't tried again. */
export class EditAccess {
  private readonly refusals = new WeakMap<PlandrelClient, Map<EditGrant, string>>();

  constructor(private readonly service: ServiceAccess) {}

  /** Why no record of the kind can be edited now. */
  blocker(kind: RecordKind): string | null {
    const { access } = this.service;
    return access ? (this.refusals.get(access.client)?.get(grantOf(kind)) ?? null) : NO_ORGANIZATION;
  }

  async ask<Answer>(kind: RecordKind, request: (access: PlandrelAccess) => Promise<Answer>): Promise<Answer> {
    const { access } = this.service;
    if (!access) throw TessanError.message(NO_ORGANIZATION);
    try {
      return await request(access);
    } catch (error) {
      if (error instanceof PlandrelError && error.code === "insufficient_scope") {
        const refusals = this.refusals.get(access.client) ?? new Map<EditGrant, string>();
        this.refusals.set(access.client, refusals.set(grantOf(kind), error.message));
      }
      throw error;
    }
  }
}

function grantOf(kind: RecordKind): EditGrant {
  return kind === "quote" || kind === "salesOrder" ? "sales" : "money";
}
