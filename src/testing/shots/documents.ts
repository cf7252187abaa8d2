import { DocumentKind } from "../../core/documents/documentKind";
import { directoryShots, recordShots } from "../pages/records/recordShots";
import { NORMAL, type Shot, SMALLEST } from "../shot";
import { demoShowing, sectionsShowing } from "../states/recordStates";

export const SHOTS: readonly Shot[] = [
  ...DocumentKind.allCases.flatMap(kind => recordShots(kind, kind === "invoices" ? "partially" : "")),
  ...directoryShots("invoices"),
  { name: "quotes-sections", state: sectionsShowing, viewport: NORMAL },
  { name: "quotes-sections-small", state: sectionsShowing, viewport: SMALLEST },
  { name: "items-number-small", state: demoShowing("items", "inv-002"), viewport: SMALLEST },
];
