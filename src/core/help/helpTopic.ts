import type { SymbolName } from "../bridge/symbols";
import type { HelpShortcut } from "../controls/shortcut";

/** Groups of help topics, in reading order. */
export const HELP_GROUPS = [
  { title: "Start here", ids: ["getting-started", "connect", "demo", "modes", "sync"] },
  { title: "Find things", ids: ["items", "item-stock", "assembled", "item-edit", "customers", "documents"] },
  {
    title: "Make a quote",
    ids: [
      "quote",
      "quote-totals",
      "quote-undo",
      "quote-books",
      "new-customer",
      "load-quote",
      "picture",
      "paste-list",
      "trim",
      "ai-assistants",
      "describe-quote",
      "quote-packages",
    ],
  },
  {
    title: "Records in Zoho",
    ids: ["edit-quote", "edit-invoice", "payments-received", "packages-returns", "send-to-customers", "pdf"],
  },
  {
    title: "Payments and sales",
    ids: [
      "square-payments",
      "checkout",
      "sales-orders",
      "pickups",
      "refunds",
      "refund-review",
      "sales-history",
      "square-sales",
      "checkout-review",
      "shopify-orders",
      "after-go-live",
      "go-live-exceptions",
      "shopify-refund-outside",
    ],
  },
  { title: "Keys and assistants", ids: ["command-palette", "shortcuts", "chatgpt"] },
  {
    title: "Settings and safety",
    ids: [
      "settings",
      "appearance",
      "appearance-custom",
      "appearance-sync",
      "updates",
      "troubleshooting",
      "privacy",
      "privacy-ai",
    ],
  },
] as const;

export type HelpTopicID = (typeof HELP_GROUPS)[number]["ids"][number];

/** Help text for salespeople. Must use the same labels as the app, and be correct whatever the user's preferences are. */
export interface HelpTopic {
  readonly id: HelpTopicID;
  readonly title: string;
  readonly symbol: SymbolName;
  /** One sentence, also shown in the list of topics. */
  readonly summary: string;
  /** Lines in the format of `helpBlocks`: "## " begins a heading. */
  readonly paragraphs: readonly string[];
  readonly shortcuts: readonly HelpShortcut[];
  /**
   * Other words that find the topic, in lower case. Avoid words of palette commands, because the topic would be listed
   * before them.
   */
  readonly keywords: readonly string[];
}
