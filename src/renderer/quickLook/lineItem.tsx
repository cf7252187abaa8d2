import type { DOMAttributes, KeyboardEvent } from "react";
import { chordOf } from "../../core/bridge/keys";
import { IconButton } from "../controls/controls";
import { send } from "../panel/send";

interface QuickLookButtonProps {
  /** Null if the line has no catalog item. */
  readonly itemID: string | null;
  readonly canOpen?: boolean;
  readonly tabIndex?: number;
}

export function QuickLookButton({ itemID, canOpen = true, tabIndex = 0 }: QuickLookButtonProps) {
  if (itemID === null) return null;
  return (
    <IconButton
      symbol="info.circle"
      size={14}
      class="quick-look-button"
      label="Quick Look at this item"
      title={canOpen ? "Quick Look · right-click the line to open the item in Items" : "Quick Look"}
      tabIndex={tabIndex}
      onlyLooks
      onClick={() => send("quickLook", itemID, canOpen)}
    />
  );
}

/**
 * Event handlers for a whole line: right-click opens the item's menu, and shortcuts work wherever the focus is in the
 * line.
 */
export function lineItemMenu(itemID: string | null, canOpen = true): DOMAttributes<HTMLElement> {
  if (itemID === null) return {};
  return {
    onMouseDown: event => {
      if (event.button !== 2) return;
      // Keeps the focus, and prevents the right-click from selecting a word.
      event.preventDefault();
      event.stopPropagation();
    },
    onContextMenu: event => {
      if (hasSelectedText()) return;
      event.preventDefault();
      send("showLineItemMenu", itemID, canOpen);
    },
    onKeyDown: event => {
      const action = keyAction(event, canOpen);
      if (!action) return;
      event.preventDefault();
      event.stopPropagation();
      if (event.repeat) return;
      if (action === "look") send("quickLook", itemID, canOpen);
      else send("openItem", itemID);
    },
  };
}

/** True if the user has selected text. Ignores input fields, which select their text whenever they get the focus. */
function hasSelectedText(): boolean {
  return getSelection()?.isCollapsed === false;
}

function keyAction(event: KeyboardEvent, canOpen: boolean): "look" | "open" | null {
  const keys = chordOf(event);
  if (keys === "Ctrl+KeyI") return "look";
  return canOpen && keys === "Ctrl+Alt+KeyI" ? "open" : null;
}
