/*
 * Converts what DesignsModel knows about a quote into display data, without starting a read. While
 * the sign-in can't list designs, the setup message takes the place of the rows and the empty
 * text.
 */
import type { DesignsSection } from "../../core/designs/designsView";
import { LinkedDesign } from "../../core/designs/linkedDesign";
import type { DocumentRecord } from "../../core/documents/document";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";

/** Section with the designs of a quote. Null in the demo, whose quotes have no designs. */
export function designsSection(app: AppModel, quote: DocumentRecord): DesignsSection | null {
  if (app.connection.isDemo) return null;
  const { designsMessage } = app.serviceAccess;
  const { designs, problem } = app.designs.of(quote);
  // `designs` is null until the first list arrives, so this stays false while the answer is
  // unknown.
  const isNone = designsMessage === null && designs?.length === 0;
  // Rows and notice can appear together, because a failed reload keeps the earlier designs.
  return {
    loading: app.designs.isAwaited(quote),
    canRefresh: designsMessage === null,
    setupMessage: designsMessage,
    rows: designsMessage === null ? (designs ?? []).map(designRow) : [],
    empty: isNone ? "No designs you can open are linked to this quote or its customer." : null,
    notice: problem,
  };
}

function designRow(design: LinkedDesign): DesignsSection["rows"][number] {
  const { id, name, updatedAt } = design;
  const changed = updatedAt === null ? "" : `changed ${Format.dateShort(updatedAt)}`;
  return {
    id,
    name,
    distinctTitle: joinPresent([name, changed], ", "),
    details: joinPresent([LinkedDesign.reason(design), LinkedDesign.summary(design), changed], " · "),
  };
}
