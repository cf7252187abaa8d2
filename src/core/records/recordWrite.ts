import type { PlandrelClient, ServiceRequest } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import type { JSONObject } from "../values/json";
import { joinPresent } from "../values/text";
import type { RecordView } from "./documents/recordView";

/** A save after which the record has to be read again before the next. Its message is shown as it stands. */
export class RecordEditError extends Error {
  override name = "RecordEditError";

  constructor(
    /** "conflict": the record had changed since it was read, and nothing was saved. "uncertain": it may have landed. */
    readonly kind: "conflict" | "uncertain",
    message: string,
    /** The record as it is in Books after a save of which not everything shows there. */
    readonly saved: RecordView | null = null,
  ) {
    super(message);
  }
}

/**
 * Sends a change once. Fails with a `RecordEditError` unless it is sure that nothing was saved. `doubt` is what the
 * person is told when that isn't sure, after the cause.
 */
export async function writeOnce(
  client: PlandrelClient,
  request: ServiceRequest,
  doubt: string,
  signal?: AbortSignal,
): Promise<JSONObject> {
  const dispatch = { sent: false };
  try {
    return await client.send({ ...request, dispatch }, signal);
  } catch (error) {
    if (!dispatch.sent) throw error;
    if (!(error instanceof PlandrelError)) throw new RecordEditError("uncertain", doubt);
    const { status, message } = error;
    if (status === 409) throw new RecordEditError("conflict", message);
    if (status >= 400 && status < 500 && status !== 408) throw error;
    throw new RecordEditError("uncertain", joinPresent([message, doubt], " "));
  }
}
