import { Decimal } from "./decimal";
import { trim } from "./text";

/** A comma counts only between thousands, and those begin with a digit that counts: "0,125" may be meant as an eighth. */
const FIGURE = /^([-−]?)\$?((?:[1-9]\d{0,2}(?:,\d{3})+|\d+)(?:\.\d*)?|\.\d+)$/;
const PIECES = /(?<=[\d.])\s?(?:pcs?|pieces?|units?|ea|each|x)\.?$/i;

/** A figure as a person types it: "-$1,234.56", "−60", ".5". Null for what may be meant otherwise: "189,50", "1e5". */
export function parseNumber(typed: string): Decimal | null {
  const [, sign = "", figure = ""] = FIGURE.exec(trim(typed)) ?? [];
  return Decimal.parse((sign && "-") + figure.replaceAll(",", ""));
}

/** "5 pcs" are 5. Other units may count otherwise: "2 dozen". */
export function parseQuantity(typed: string): Decimal | null {
  const text = trim(typed);
  return text.includes("$") ? null : parseNumber(text.replace(PIECES, ""));
}
