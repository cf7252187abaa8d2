import { Decimal } from "../../values/decimal";
import { trim } from "../../values/text";

const AMOUNT = /^(-?)\$?((?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d*)?|\.\d+)$/;

/** An amount or a quantity as it is typed: "-$1,234.56", ".5". Null for what might be meant otherwise: "12,34". */
export function typedDecimal(typed: string): Decimal | null {
  const [, sign = "", figure = ""] = AMOUNT.exec(trim(typed)) ?? [];
  return Decimal.parse(sign + figure.replaceAll(",", ""));
}
