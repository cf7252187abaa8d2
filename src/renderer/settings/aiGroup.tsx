/*
 * Shows the AI's status in the settings, with a longer explanation of what is sent to it behind
 * "Details". It has no controls of its own and sends no commands; the name and status come from
 * `ai`.
 */
import type { AISettings } from "../../core/settings/settingsView";
import { classes } from "../controls/controls";
import { Group } from "./group";

export function AIGroup({ ai: { name, isAvailable, status } }: { readonly ai: AISettings }) {
  // The status is set in the small caption style while the AI isn't available, and as normal text
  // otherwise.
  return (
    <Group label="AI" symbol="list.bullet.clipboard" details={<Details name={name} />}>
      <p className={classes(!isAvailable && "caption")}>
        {status} Details says what {name} is sent.
      </p>
    </Group>
  );
}

/**
 * Apart from the name, these texts are fixed. They tell users which data leaves the computer, so
 * they have to be updated whenever that data changes.
 */
function Details({ name }: Pick<AISettings, "name">) {
  return (
    <>
      <p>
        When Paste a list can't settle some lines, or you give it a picture of a list, {name} can read them for you to
        check before adding, and Describe a quote drafts with it. Tessan's AI comes from Quorvel's Plandrel, through
        your Quorvel sign-in: there's no API key to add.
      </p>
      <p className="caption">
        Only the text of the lines you ask about and the line after each (with the prices, phone numbers, and email
        addresses Tessan recognizes taken out), the list's matched SKUs, and the catalog's SKUs and names are sent;
        never catalog prices, the quote's customer, or your Zoho records. A name written in a line is sent with it. A
        picture of a list you ask it to read is sent whole, with the catalog's SKUs. The Plandrel sends it to the model
        it uses (Anthropic's Claude or OpenAI's GPT) on Quorvel's account, and keeps none of it.
      </p>
      <p className="caption">
        Describe a quote, in the composer (Ctrl+Shift+D), sends what you type or dictate, the catalog's SKUs and names,
        and the quote's SKUs, quantities, and charges; never prices, stock, or Zoho records.
      </p>
    </>
  );
}
