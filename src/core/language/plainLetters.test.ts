import { expect, test } from "vitest";
import { plainLetters } from "./plainLetters";

test.each([
  ["w3o36, dbi8, wl242 and b3o", "w3036, db18, w1242 and b30"],
  ["l2 pcs sh0e m0ldlng", "12 pcs shoe molding"],
  ["trahs can, wlal 30x36", "trash can, wall 30x36"],
  ["l.s. 36, w.f. 3 x 42", "ls 36, wf 3 x 42"],
  ["b9l 2l 1r vsd3621l, wall30 roll-out18", "b9l 2l 1r vsd3621l, wall30 roll-out18"],
])("“%s” is meant as “%s”", (scanned, meant) => expect(plainLetters(scanned)).toBe(meant));
