/*
 * Shows the two times of day at which the light and the dark look start. A committed time is sent
 * together with the name of the start it belongs to.
 */
import type { AppearanceState } from "../../core/appearance/appearanceView";
import { CommitField } from "../controls/fields";
import { send } from "./send";

/**
 * `start` is both the field read from the state and the argument of the message. `as const` keeps
 * these names as literal types, which both uses need.
 */
const STARTS = [
  { start: "lightFrom", label: "Light from" },
  { start: "darkFrom", label: "Dark from" },
] as const;

export function Schedule({ state }: { readonly state: AppearanceState }) {
  return (
    <div className="schedule">
      {STARTS.map(({ start, label }) => (
        // biome-ignore lint/a11y/noLabelWithoutControl: the component is one
        <label key={start}>
          {label}
          <CommitField
            type="time"
            label={label}
            value={state[start]}
            onCommit={time => send("setSchedule", start, time)}
          />
        </label>
      ))}
    </div>
  );
}
