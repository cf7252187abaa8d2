import { Decimal } from "./decimal";
import { trim } from "./text";

/** Allows commas only between thousands. Rejects "0,125", which may mean 0.125. */
const FIGURE = /^([-−]?)(?:\$\s?)?((?:[1-9]\d{0,2}(?:,\d{3})+|\d+)(?:\.\d*)?|\.\d+)$/;
const PIECES = /(?<=[\d.])\s?(?:pcs?|pieces?|units?|ea|each|x)\.?$/i;

/** Reads "-$1,234.56", "−60" and ".5". Null for ambiguous input, such as "189,50" or "1e5". */
export function parseNumber(typed: string): Decimal | null {
  const [, sign = "", figure = ""] = FIGURE.exec(trim(typed)) ?? [];
  return Decimal.parse((sign && "-") + figure.replaceAll(",", ""));
}

/** "5 pcs" becomes 5. Null for units that may mean another quantity, such as "2 dozen". */
export function parseQuantity(typed: string): Decimal | null {
  const text = trim(typed);
  return text.includes("$") ? null : parseNumber(text.replace(PIECES, ""));
}
