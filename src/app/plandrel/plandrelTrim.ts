import type { DesignTrim } from "../../core/trim/designTrim";
import { plandrelTrim, type TrimRequest } from "../../core/trim/plandrelTrim";
import { TessanError } from "../../core/values/errors";
import type { PlandrelPaymentModel } from "./plandrelPaymentModel";

const REPLACED = "The Plandrel sign-in changed while the design's counts were asked for. Ask again.";

/** Requests the toe kick and molding that a design needs. The service calculates them from the floor plan. */
export class PlandrelTrim {
  constructor(private readonly payments: PlandrelPaymentModel) {}

  /** Why a design's toe kick and molding can't be requested. Null if they can. */
  get trimMessage(): string | null {
    const { isDemo, isPreview, client } = this.payments;
    if (isDemo) return "Exact counts from a design aren't available with demo data.";
    if (isPreview) return "PR previews don't read Plandrel designs.";
    if (!client) return "Sign in to the Plandrel in Settings → Plandrel to get a design's exact counts.";
    if (!client.session.current.designs) return "Sign in again in Settings → Plandrel to get a design's exact counts.";
    return null;
  }

  async designTrim(request: TrimRequest, signal: AbortSignal): Promise<DesignTrim> {
    const { payments, trimMessage } = this;
    if (trimMessage) throw TessanError.message(trimMessage);
    const counts = await payments.throughPlandrel(client => plandrelTrim(client, request, signal), REPLACED);
    if (!counts) throw TessanError.message("The Plandrel isn't signed in.");
    return counts;
  }
}
