import { type HelpBlock, helpBlocks } from "../../core/help/helpBlocks";
import type { HelpArticle } from "../../core/help/helpView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ShortcutTable } from "../controls/keys";
import { send } from "./send";

export function Article({
  article: { id, symbol, title, summary, paragraphs, shortcuts },
}: {
  readonly article: HelpArticle;
}) {
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and has nothing in it that could take the focus
    <article className="help-article scroller selectable" aria-label={title} tabIndex={0}>
      <header>
        <span className="symbol-tile">
          <Icon name={symbol} size={24} />
        </span>
        <h2 className="title">{title}</h2>
        <p>{summary}</p>
      </header>
      <HelpBody lines={paragraphs} />
      {id === "chatgpt" && (
        <Button kind="primary" onClick={() => send("openChatGPT")}>
          <Icon name="iphone" size={14} /> Open Talk to Tessan from your phone
        </Button>
      )}
      {shortcuts.length > 0 && (
        <section>
          <h3 className="section-label">Shortcuts</h3>
          <ShortcutTable shortcuts={shortcuts} />
        </section>
      )}
    </article>
  );
}

function HelpBody({ lines }: { readonly lines: readonly string[] }) {
  // biome-ignore lint/suspicious/noArrayIndexKey: a topic's blocks never change
  return helpBlocks(lines).map((block, place) => <Block key={place} block={block} />);
}

function Block({ block }: { readonly block: HelpBlock }) {
  switch (block.kind) {
    case "heading":
      return <h3>{block.text}</h3>;
    case "steps":
      return <ol>{block.items.map(listItem)}</ol>;
    case "bullets":
      return <ul>{block.items.map(listItem)}</ul>;
    case "tip":
      return (
        <p className="help-tip">
          <Icon name="lightbulb" size={16} class="accent" />
          <span>
            <b>Tip</b> {block.text}
          </span>
        </p>
      );
    case "paragraph":
      return <p>{block.text}</p>;
  }
}

function listItem(text: string) {
  return <li key={text}>{text}</li>;
}
