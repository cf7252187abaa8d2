/*
 * Helps the user connect an AI assistant by copying its setup in one of three formats. A click
 * requests the copy, waits for the answer and puts the result in `news`, which is shown beside the
 * buttons. An effect clears a success after a short time, while a failure stays. The raw settings
 * can also be read under "Details".
 */
import { useEffect, useState } from "react";
import type { QuotingConfiguration } from "../../core/assistants/quotingSetup";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Group } from "./group";
import { request, send } from "./send";

/**
 * In milliseconds, as the delay for `setTimeout`.
 */
const CONFIRMED_FOR = 1_600;

/**
 * Also serves as the mark of a failure: the effect and the text's style compare with it, so no
 * `done` text may be the same.
 */
const FAILED = "It could not be copied. Try again.";

/**
 * `satisfies` has the compiler check each `kind` against the keys of `QuotingConfiguration`, while
 * `as const` keeps the literal types.
 */
const COPIES = [
  { kind: "json", title: "Copy settings", done: "Settings copied" },
  { kind: "claudeCode", title: "Copy Claude Code command", done: "Command copied" },
  { kind: "codex", title: "Copy ChatGPT and Codex settings", done: "ChatGPT and Codex settings copied" },
] as const satisfies readonly { kind: keyof QuotingConfiguration; title: string; done: string }[];

export function AssistantsGroup({ json }: { readonly json: string }) {
  /** Result of the last copy attempt. Null while no result is shown. */
  const [news, setNews] = useState<{ readonly text: string } | null>(null);

  // The text is wrapped in an object so that each attempt gives a new value, even with the same
  // text, and restarts the timer. Example: after successes at 0 ms and 1,000 ms, the cleanup
  // cancels the first timer and the text goes at 2,600 ms, not at 1,600 ms.
  useEffect(() => {
    if (news === null || news.text === FAILED) return;
    const timer = setTimeout(() => setNews(null), CONFIRMED_FOR);
    // Runs before the next result is handled and also on unmounting, so no timer outlives the
    // component.
    return () => clearTimeout(timer);
  }, [news]);

  // The element for the result stays in place while it is empty; only its text and style change.
  return (
    <Group label="AI assistants" symbol="sparkles" details={<Details json={json} />}>
      <p>Add Tessan to the assistant's MCP servers:</p>
      <div className="button-row">
        {COPIES.map(({ kind, title, done }) => (
          <Button
            key={kind}
            onClick={async () => setNews({ text: (await request("copyAssistantSetup", kind)) ? done : FAILED })}
          >
            {title}
          </Button>
        ))}
        <span className={news?.text === FAILED ? "warning" : "accent"} data-news>
          {news?.text}
        </span>
      </div>
      <p className="caption">
        The assistant reads the catalog Tessan last synced (SKUs, names, descriptions, and selling prices), never your
        Zoho connection, customers, or stock, and can't change anything.
      </p>
      <div className="line-above">
        <Button onClick={() => send("openChatGPT")}>
          <Icon name="iphone" size={14} /> Talk to Tessan from your phone…
        </Button>
      </div>
    </Group>
  );
}

function Details({ json }: { readonly json: string }) {
  return (
    <>
      <p>
        Claude Desktop, Claude Code, the ChatGPT desktop app, Codex, Cursor, and other assistants that support MCP can
        quote from this computer's catalog.
      </p>
      <section aria-label="MCP server settings">
        <pre className="code">{json}</pre>
      </section>
      <p className="caption">
        The ChatGPT desktop app and Codex share their MCP servers: paste the ChatGPT and Codex settings into
        .codex\config.toml in your user folder, or in ChatGPT choose Settings › MCP servers › Add server › STDIO and
        enter the same command, argument, and environment variable.
      </p>
      <p className="caption">To try it without Zoho, add "--demo" to args after the script.</p>
      <p>
        ChatGPT on your phone can drive Tessan's panel too: scan a QR code, talk, and the panel shows, reads back, and
        builds the quote, through Quorvel's Plandrel.
      </p>
    </>
  );
}
