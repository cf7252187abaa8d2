import { Button } from "../controls/controls";
import { SwapIcon } from "../controls/icons";
import { send } from "./send";

export function PinButton({ isPinned }: { readonly isPinned: boolean }) {
  return (
    <Button
      kind="plain"
      class="icon-button"
      pressed={isPinned}
      title={isPinned ? "Unpin · Ctrl+L · Hide when you click away" : "Pin · Ctrl+L · Stay up when you click away"}
      label={isPinned ? "Unpin panel" : "Pin panel"}
      onClick={() => send("togglePanelPin")}
    >
      <SwapIcon name={isPinned ? "pin.fill" : "pin"} size={16} />
    </Button>
  );
}
