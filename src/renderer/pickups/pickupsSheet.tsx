/*
 * Shows the pickups in sections and, when one is being put on hold, the dialog for it. The lists
 * come from `pickups`, and refreshing or closing only sends a message. A row's hold request passes
 * up through its section to `hold`, which stores the pickup and so opens the dialog beside the
 * list sheet.
 */
import type { PickupRow, PickupSectionState, PickupsState } from "../../core/pickups/pickupsView";
import { classes } from "../controls/controls";
import { send } from "../panel/send";
import { useUnsent } from "../panel/unsent";
import { ListSheet } from "../shop/listSheet";
import { HoldDialog } from "./holdDialog";
import { Pickup } from "./pickup";

export function PickupsSheet({ pickups }: { readonly pickups: PickupsState }) {
  const { isDemo, intro, truncated, holds, outcome, sections } = pickups;
  // If no section has rows, the list sheet shows the first section's `empty` text, and the
  // sections get null so that it isn't repeated. This is also true without any sections, and then
  // there is no text.
  const isEmpty = sections.every(({ rows }) => rows.length === 0);
  /** Pickup that the user is putting on hold, as it was when the dialog opened. Null while the dialog is closed. */
  const [held, hold] = useUnsent<PickupRow | null>("pickupToHold", null);
  return (
    <>
      <ListSheet
        {...pickups}
        title={isDemo ? "Pickups · Demo" : "Pickups"}
        empty={(isEmpty && sections[0]?.empty) || null}
        {...(!isDemo && { onRefresh: () => send("refreshPickups") })}
        onClose={() => send("closePickups")}
      >
        {intro && (
          <div className="list-intro">
            <p className="caption">{intro}</p>
            <strong className={classes("warning", holds === 0 && "unseen")}>On hold: {holds}</strong>
          </div>
        )}
        {truncated && <p className="caption warning">{truncated}</p>}
        {sections.map(section => (
          <Section key={section.section} section={isEmpty ? { ...section, empty: null } : section} onHold={hold} />
        ))}
        <p hidden data-news>
          {outcome}
        </p>
      </ListSheet>
      {held && <HoldDialog pickup={held} onClose={() => hold(null)} />}
    </>
  );
}

interface SectionProps {
  readonly section: PickupSectionState;
  /**
   * Takes the whole row, because the dialog needs its name, number and revision as well as its id.
   */
  readonly onHold: (pickup: PickupRow) => void;
}

/**
 * Shows `empty` whenever it is set, without looking at `rows`.
 */
function Section({ section: { section, title, empty, rows }, onHold }: SectionProps) {
  return (
    <section className="list-section" aria-label={title}>
      <h3 className={classes("section-label", section === "overdue" && "warning")}>{title}</h3>
      {empty && (
        <p className="caption" data-news>
          {empty}
        </p>
      )}
      <ol className="shop-rows">
        {rows.map(row => (
          <Pickup key={row.id} pickup={row} onHold={() => onHold(row)} />
        ))}
      </ol>
    </section>
  );
}
