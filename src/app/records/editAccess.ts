import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import type { RecordKind } from "../../core/records/recordKind";
import { TessanError } from "../../core/values/errors";
import type { PlandrelAccess, ServiceAccess } from "../plandrel/serviceAccess";

/** What the service lets a sign-in change, or doesn't, one by one. */
export type EditGrant = "sales" | Exclude<RecordKind, "quote" | "salesOrder"> | "receipts" | "catalog" | "customers";

/** The way to the service for all editors. What it has refused a sign-in isn't tried again with that one. */
export class EditAccess {
  private readonly refusals = new WeakMap<PlandrelClient, Map<EditGrant, string>>();

  constructor(private readonly service: ServiceAccess) {}

  /** Why nothing of the kind can be edited now. */
  blocker(grant: EditGrant): string | null {
    const { access, connection } = this.service;
    if (!access) return connection.whyNoZoho;
    const refused = (other: EditGrant) => this.refusals.get(access.client)?.get(other) ?? null;
    // Whoever may not edit quotes may not edit items either, but not the other way round.
    return refused(grant) ?? (grant === "catalog" ? refused("sales") : null);
  }

  async ask<Answer>(grant: EditGrant, request: (access: PlandrelAccess) => Promise<Answer>): Promise<Answer> {
    const { access, connection } = this.service;
    if (!access) throw TessanError.message(connection.whyNoZoho);
    try {
      return await request(access);
    } catch (error) {
      if (error instanceof PlandrelError && error.code === "insufficient_scope") {
        const refusals = this.refusals.get(access.client) ?? new Map<EditGrant, string>();
        this.refusals.set(access.client, refusals.set(grant, error.message));
      }
      throw error;
    }
  }
}

/** What the service says of one kind of money's records would be wrong words for another, so each is asked for. */
export function grantOf(kind: RecordKind): EditGrant {
  return kind === "quote" || kind === "salesOrder" ? "sales" : kind;
}
