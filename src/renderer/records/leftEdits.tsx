import type { LeftEdit } from "../../core/records/editorsView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";

/** What wasn't saved of records that somebody has left. */
export function LeftEdits({ edits }: { readonly edits: readonly LeftEdit[] }) {
  return edits.map(({ key, name, text }) => (
    <div key={key} className="banner unasked" title={text}>
      <Icon name="exclamationmark.triangle" size={16} />
      <span data-news="problem">{text}</span>
      <Whose name={name}>
        <Button kind="plain" small onClick={() => send("openLeftEdit", key)}>
          Open it
        </Button>
      </Whose>
    </div>
  ));
}
