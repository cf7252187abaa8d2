import { trim } from "../values/text";

export type HelpBlock =
  | { readonly kind: "heading" | "tip" | "paragraph"; readonly text: string }
  | { readonly kind: "steps" | "bullets"; readonly items: readonly string[] };

const STEP = /^[0-9]+\.\s+/;

/** Splits a help text into blocks. "## " begins a heading, "1. " a step, "- " a bullet and "Tip: " a tip. */
export function helpBlocks(lines: readonly string[]): readonly HelpBlock[] {
  const blocks: HelpBlock[] = [];
  for (const block of lines.map(lineBlock)) {
    const last = blocks.at(-1);
    if (last?.kind === block.kind && "items" in last && "items" in block) {
      blocks[blocks.length - 1] = { kind: last.kind, items: [...last.items, ...block.items] };
    } else {
      blocks.push(block);
    }
  }
  return blocks;
}

function lineBlock(line: string): HelpBlock {
  if (line.startsWith("## ")) return { kind: "heading", text: trim(line.slice(3)) };
  if (STEP.test(line)) return { kind: "steps", items: [line.replace(STEP, "")] };
  if (line.startsWith("- ")) return { kind: "bullets", items: [line.slice(2)] };
  if (line.startsWith("Tip: ")) return { kind: "tip", text: line.slice(5) };
  return { kind: "paragraph", text: line };
}
