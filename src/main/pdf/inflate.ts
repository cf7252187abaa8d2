import { constants, inflateRawSync } from "node:zlib";
import type { Inflate } from "../../core/pdf/combine/streamDecoder";

/** Ignores the zlib header and checksum, so that PDFs with wrong checksums or truncated data can be read. */
export const inflate: Inflate = (data, limit) => {
  try {
    return inflateRawSync(data.subarray(2), { finishFlush: constants.Z_SYNC_FLUSH, maxOutputLength: limit });
  } catch {
    return null;
  }
};
