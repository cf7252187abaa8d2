import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import type { RecordKind } from "../../core/records/recordKind";
import { TessanError } from "../../core/values/errors";
import type { PlandrelAccess, ServiceAccess } from "../plandrel/serviceAccess";

/** Permissions for editing. The company's service grants or refuses each of them separately. */
export type EditGrant = "sales" | Exclude<RecordKind, "quote" | "salesOrder"> | "receipts" | "catalog" | "customers";

/**
 * Sends the editors' requests to the company's service. Remembers missing permissions, so that editing is blocked
 * without asking again.
 */
export class EditAccess {
  private readonly refusals = new WeakMap<PlandrelClient, Map<EditGrant, string>>();

  constructor(private readonly service: ServiceAccess) {}

  /** Why records that need this permission can't be edited now. Null if they can. */
  blocker(grant: EditGrant): string | null {
    const { access, connection } = this.service;
    if (!access) return connection.whyNoZoho;
    const refused = (other: EditGrant) => this.refusals.get(access.client)?.get(other) ?? null;
    // Editing items requires the permission to edit quotes, but not the reverse.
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

/** Permission that the user needs to edit this type of record. */
export function grantOf(kind: RecordKind): EditGrant {
  return kind === "quote" || kind === "salesOrder" ? "sales" : kind;
}
