/*
 * Sets the tax rate and location that new quotes start with, and refreshes the choices offered for
 * them. Each selection is sent as a command at once. Warnings, sync progress and a notice come
 * ready-made in `defaults`.
 */
import type { QuoteDefaults } from "../../core/quote/choices/defaultsView";
import { Button, Dropdown, Spinner } from "../controls/controls";
import { ToldChange } from "../controls/toldChange";
import { Group, Problem } from "./group";
import { send } from "./send";

export function QuoteDefaultsGroup({ defaults }: { readonly defaults: QuoteDefaults }) {
  // `disabled` locks the whole card, including the refresh button, which `refreshDisabled` can
  // also lock alone. Warnings use their text as React key, so each text should occur once.
  // `ToldChange` gets the progress as words, since the visible line shows it only as a spinner.
  return (
    <Group label="Quote defaults" symbol="text.bubble" disabled={defaults.disabled}>
      <Dropdown
        title="Default tax rate"
        class="setting wide"
        value={defaults.taxID}
        options={defaults.taxOptions}
        onChange={id => send("setDefaultTax", id)}
      />
      <Dropdown
        title="Default Books location"
        class="setting wide"
        value={defaults.locationID}
        options={defaults.locationOptions}
        onChange={id => send("setDefaultLocation", id)}
      />
      <p className="caption">
        New quotes use these defaults. You can override them in each quote; saved customer tax rates and exemptions take
        precedence.
      </p>
      {defaults.warnings.map(text => (
        <Problem key={text} text={text} />
      ))}
      <div className="text-and-button">
        <p className="caption">
          {defaults.syncing && <Spinner mini title="Syncing quote choices" />} {defaults.summary}
        </p>
        <Button disabled={defaults.refreshDisabled} onClick={() => send("refreshQuoteChoices")}>
          Refresh quote choices
        </Button>
      </div>
      <ToldChange text={defaults.syncing ? "Syncing quote choices…" : defaults.summary} />
      {defaults.notice && <Problem text={defaults.notice} />}
    </Group>
  );
}
