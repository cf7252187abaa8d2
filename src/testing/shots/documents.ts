import { DocumentKind } from "../../core/documents/documentKind";
import { directoryShots, recordShots } from "../pages/recordShots";
import { demoShowing } from "../pages/recordStates";
import { type Shot, SMALLEST } from "../shot";

export const SHOTS: readonly Shot[] = [
  ...DocumentKind.allCases.flatMap(kind => recordShots(kind, kind === "invoices" ? "partially" : "")),
  ...directoryShots("invoices"),
  { name: "items-number-small", state: demoShowing("items", "inv-002"), viewport: SMALLEST },
];
