/*
 * Supplies the cards of the introduction for new users and works out which card follows a move.
 * `steps` builds the cards on each call, because their texts and shortcuts include the user's own
 * keys for opening the panel. `step` knows nothing of the cards and works only with the index,
 * offset and count it is given. Neither keeps any state, so the caller must hold the current
 * index.
 */
import { shortcut } from "../controls/shortcut";
import { SearchMode } from "../panel/searchMode";
import type { TourStep } from "./tourView";

/**
 * The order of the array is the order of the tour, since `step` moves by index. Only the last card
 * has a `signedOut` text, and `TourState.offersSetup` also concerns that card.
 */
export const OnboardingTour = {
  /** `openKeys` is the user's shortcut for opening the panel. */
  steps: (openKeys: string): readonly TourStep[] => [
    {
      symbol: "sparkles",
      title: "Welcome to Quorvel Tessan",
      message:
        "Look up items, customers, and sales documents in Zoho without leaving what you're doing. This tour takes about a minute. Skip it anytime.",
      shortcuts: [],
    },
    {
      symbol: "menubar.arrow.up.rectangle",
      title: "Open it from anywhere",
      message: `Tessan lives in the system tray as a small box icon. Press ${openKeys} in any app to open search, and Escape to close it.`,
      shortcuts: [shortcut(openKeys, "Open or close search"), shortcut("Esc", "Close search")],
    },
    {
      symbol: "square.grid.2x2",
      title: "Pick what to search",
      message:
        "Items, Customers, Quotes, and seven more document types each have a tab. Every mode remembers its own search.",
      shortcuts: [shortcut(SearchMode.shortcutRange(), "Choose a mode"), shortcut("← →", "Previous or next mode")],
    },
    {
      symbol: "magnifyingglass",
      title: "Find and copy",
      message: "Type a SKU, name, customer, or document number. Matches appear as you type.",
      shortcuts: [
        shortcut("↑ ↓", "Select a result"),
        shortcut("Enter", "Copy details"),
        shortcut("Ctrl+Shift+C", "Copy SKU, email, or number"),
        shortcut("Ctrl+Enter", "Open in Zoho"),
      ],
    },
    {
      symbol: "cart",
      title: "Build a quote",
      message:
        "Add items, choose a customer, and review the estimated total. Tessan creates a draft in Zoho Books only when you ask, and sends nothing to a customer until you send it yourself.",
      shortcuts: [
        shortcut("Alt+Enter", "Add item or use customer"),
        shortcut("Ctrl+0", "Show the quote"),
        shortcut("Ctrl+Enter", "Create the Books draft (in the quote)"),
      ],
    },
    {
      symbol: "command",
      title: "Find any command",
      message:
        "Press Ctrl+K and type what you want to do, such as “copy SKU” or “dark mode.” Each command shows its own shortcut, so it's an easy way to learn the keys.",
      shortcuts: [shortcut("Ctrl+K", "Open the command palette")],
    },
    {
      symbol: "questionmark.circle",
      title: "Help is always here",
      message: "Press Ctrl+H to search help topics or replay this tour.",
      signedOut: "Sign in to Quorvel in Settings, or try the demo first.",
      shortcuts: [shortcut("Ctrl+H", "Search help"), shortcut("Ctrl+,", "Open Settings")],
    },
  ],

  /** Index of the card to show next. Null after the last card. */
  step(current: number, offset: number, count: number): number | null {
    // Going back from the first card stays there: 0 - 1 gives -1, which is raised to 0.
    const next = Math.max(0, current + offset);
    // With seven cards, moving on from index 6 gives 7, which is not below the count, so the
    // result is null.
    return next < count ? next : null;
  },
};
