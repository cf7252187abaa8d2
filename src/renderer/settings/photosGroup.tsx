/*
 * Shows the state of the cabinet photos and sends commands to update or remove them.
 */
import type { PhotoSettings } from "../../core/catalog/photosView";
import { Button, Spinner } from "../controls/controls";
import { Group, Problem } from "./group";
import { send } from "./send";

export function PhotosGroup({ photos: { summary, notice, refreshing } }: { readonly photos: PhotoSettings }) {
  // Both buttons are disabled during an update, so neither a second update nor a removal can be
  // started from here until it ends.
  return (
    <Group label="Cabinet photos" symbol="photo">
      <p role="status">{summary}</p>
      <div className="button-row">
        <Button disabled={refreshing} onClick={() => send("refreshPhotos")}>
          Update photos
        </Button>
        {refreshing && <Spinner mini title="Updating photos" />}
        <Button class="at-end" disabled={refreshing} onClick={() => send("removePhotos")}>
          Remove saved photos
        </Button>
      </div>
      {notice && <Problem text={notice} />}
    </Group>
  );
}
