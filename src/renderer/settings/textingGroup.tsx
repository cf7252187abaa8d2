import { Group } from "./group";

export function TextingGroup({ texting }: { readonly texting: string }) {
  return (
    <Group label="Texting" symbol="message">
      <p>{texting}</p>
      <p className="caption">
        Quotes and payment links are emailed through Zoho Books, which attaches their PDF and marks a quote sent.
      </p>
    </Group>
  );
}
