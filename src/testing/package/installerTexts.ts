import { readFileSync } from "node:fs";
import { inflateRawSync } from "node:zlib";

/** Marks the beginning of the data in an NSIS installer or uninstaller. */
const MARK = Buffer.from("\xef\xbe\xad\xdeNullsoftInst", "latin1");

/** Decodes an installer and its uninstaller, so that a test can search for texts. */
export function installerTexts(file: string): string {
  const blocks = blocksOf(readFileSync(file));
  return blocks
    .flatMap(block => [block, block.subarray(1)])
    .map(block => block.toString("utf16le"))
    .join("\n");
}

/** Each block begins with its size. The highest bit of the size means that the block is compressed. */
function blocksOf(file: Buffer): Buffer[] {
  const mark = file.indexOf(MARK);
  if (mark < 0) return [file];
  const blocks: Buffer[] = [];
  for (let at = mark + 24; at + 4 < file.length; ) {
    const size = file.readUInt32LE(at);
    const end = at + 4 + (size & 0x7fffffff);
    const block = file.subarray(at + 4, end);
    if (end > file.length || block.length === 0) break;
    blocks.push(...blocksOf(size >>> 31 ? inflateRawSync(block) : block));
    at = end;
  }
  return blocks;
}
