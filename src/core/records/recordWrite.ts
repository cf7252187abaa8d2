import type { PlandrelClient, ServiceRequest } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { reasonOfDoubt } from "../values/errors";
import type { JSONObject } from "../values/json";
import { joinPresent } from "../values/text";
import type { RecordView } from "./documents/recordView";

/** Thrown by a save after which the record has to be loaded again. The message is shown to the user. */
export class RecordEditError extends Error {
  override name = "RecordEditError";

  constructor(
    /**
     * "conflict": the record was changed by a colleague, and nothing was saved. "uncertain": the save may have
     * succeeded.
     */
    readonly kind: "conflict" | "uncertain",
    message: string,
    /** The current record, if a save succeeded but Books didn't return all of the changes. Null in all other cases. */
    readonly saved: RecordView | null = null,
  ) {
    super(message);
  }
}

interface WriteOptions {
  readonly signal?: AbortSignal | undefined;
  /** Whether a response with status 409 means that a colleague changed the record. Default: always. */
  readonly isConflict?: (error: PlandrelError) => boolean;
}

/** Sends a change without retrying. `doubt`: text of the `RecordEditError` if it is unknown whether the change was saved. */
export async function writeOnce(
  client: PlandrelClient,
  request: ServiceRequest,
  doubt: string,
  { signal, isConflict = () => true }: WriteOptions = {},
): Promise<JSONObject> {
  const dispatch = { sent: false };
  try {
    return await client.send({ ...request, dispatch }, signal);
  } catch (error) {
    if (!dispatch.sent) throw error;
    if (!(error instanceof PlandrelError)) throw new RecordEditError("uncertain", doubt);
    const { status, message } = error;
    if (status === 409 && isConflict(error)) throw new RecordEditError("conflict", message);
    if (status >= 400 && status < 500 && status !== 408) throw error;
    throw new RecordEditError("uncertain", joinPresent([reasonOfDoubt(message), doubt], " "));
  }
}
