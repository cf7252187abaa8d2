import type { LeftEdit } from "../../core/records/editorsView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";

/** What wasn't saved of a record that somebody has left. */
export function LeftEditBanner({ edit: { key, text } }: { readonly edit: LeftEdit }) {
  return (
    <div className="banner unasked" title={text}>
      <Icon name="exclamationmark.triangle" size={16} />
      <span data-news="problem">{text}</span>
      <Button kind="plain" small onClick={() => send("openLeftEdit", key)}>
        Open it
      </Button>
    </div>
  );
}
