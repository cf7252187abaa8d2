import { constants, inflateRawSync } from "node:zlib";
import type { Inflate } from "../../core/pdf/combine/streamDecoder";

/** Skips the header and never looks for the checksum: PDFs with a wrong one, or cut short, are read all the same. */
export const inflate: Inflate = (data, limit) => {
  try {
    return inflateRawSync(data.subarray(2), { finishFlush: constants.Z_SYNC_FLUSH, maxOutputLength: limit });
  } catch {
    return null;
  }
};
