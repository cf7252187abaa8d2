import { expect, test } from "vitest";
import { decodeSalesRep } from "./picture";

// The emoji starts at the 120th UTF-16 unit, so the limit would split its surrogate pair. It is
// dropped whole, which leaves 119 letters.
test.each([
  [
    { name: " Ana \n Ruiz ", phone: "(614)\t555-0134", email: 5 },
    { name: "Ana Ruiz", phone: "(614) 555-0134", email: "" },
  ],
  [{ email: `${"a".repeat(119)}🗄️` }, { name: "", phone: "", email: "a".repeat(119) }],
  [{ name: "Ana", phone: " " }, null],
  [["Ana"], null],
  [undefined, null],
])("decodeSalesRep %#", (value, rep) => expect(decodeSalesRep(value)).toEqual(rep));
