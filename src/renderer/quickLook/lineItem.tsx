import type { DOMAttributes, KeyboardEvent } from "react";
import { chordOf } from "../../core/bridge/keys";
import { IconButton } from "../controls/controls";
import { send } from "../panel/send";

interface QuickLookButtonProps {
  /** Null for a line that sells no item of the catalog. */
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

/** For the element of a whole line: its right-click, and the keys of whatever has the focus in it. */
export function lineItemMenu(itemID: string | null, canOpen = true): DOMAttributes<HTMLElement> {
  if (itemID === null) return {};
  return {
    onMouseDown: event => {
      if (event.button !== 2) return;
      // The focus stays where it is, and no word is selected on the way to the menu.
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

/** A field's text doesn't count: it is selected whenever the field gets the focus. */
function hasSelectedText(): boolean {
  return getSelection()?.isCollapsed === false;
}

function keyAction(event: KeyboardEvent, canOpen: boolean): "look" | "open" | null {
  const keys = chordOf(event);
  if (keys === "Ctrl+KeyI") return "look";
  return canOpen && keys === "Ctrl+Alt+KeyI" ? "open" : null;
}
