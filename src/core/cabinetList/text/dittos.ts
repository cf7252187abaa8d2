import { linesOf } from "../rows/listRows";

const DITTO = /^(?:"|''|[”″〃]|ditto|do\.)$/i;

/** A mark under a word or a cell stands for what is there in the line above. */
export function withoutDittos(text: string): string {
  if (!/(?<!\S)(?:["”″〃]|''|ditto|do\.)(?!\S)/i.test(text)) return text;
  let above: readonly string[] = [];
  return linesOf(text)
    .map(line => {
      const pieces = line.trimStart().split(/[\t|]/.test(line) ? /(\s*[\t|]\s*)/ : /(\s+)/);
      above = pieces.map((piece, place) => (DITTO.test(piece) ? (above[place] ?? piece) : piece));
      return above.join("");
    })
    .join("\n");
}
