import type { ReactNode } from "react";
import { Button, classes, Spinner } from "../controls/controls";
import { Sheet } from "../controls/sheet";
import { PictureSheet } from "./pictureSheet";
import { usePicture } from "./usePicture";

interface QuotePictureProps {
  readonly pictureRequest: number | null;
  readonly pictureStale: string | null;
}

/** Draws nothing until a picture is asked for. */
export function QuotePicture({ pictureRequest, pictureStale }: QuotePictureProps) {
  const { isBusy, picture, error, make, close } = usePicture(pictureRequest);
  if (isBusy) {
    return (
      <Frame onClose={close}>
        <Progress onCancel={close} />
      </Frame>
    );
  }
  if (picture) {
    return (
      <Frame onClose={close}>
        <PictureSheet picture={picture} problem={error} whyStale={pictureStale} onMake={make} onClose={close} />
      </Frame>
    );
  }
  return error === null ? null : (
    <Frame isSmall onClose={close}>
      <Failure error={error} onClose={close} />
    </Frame>
  );
}

interface FrameProps {
  readonly isSmall?: boolean;
  readonly onClose: () => void;
  readonly children: ReactNode;
}

/** The same one for the wait and for the pages, so that nothing jumps and the focus finds its way back. */
function Frame({ isSmall, onClose, children }: FrameProps) {
  return (
    <Sheet label="Quote picture" class={classes("picture-sheet", isSmall && "small")} leave={onClose} holdsWork={false}>
      {children}
    </Sheet>
  );
}

/** A slow shop can make it last, so it can be given up. Not by an Enter that was meant for the pages. */
function Progress({ onCancel }: { readonly onCancel: () => void }) {
  return (
    <div ref={focusSheet} className="picture-progress">
      <Spinner />
      <p data-news>Creating quote picture…</p>
      <Button kind="plain" small title="Cancel · Esc" onClick={onCancel}>
        Cancel
      </Button>
    </div>
  );
}

function focusSheet(content: HTMLElement | null): void {
  content?.parentElement?.focus();
}

function Failure({ error, onClose }: { readonly error: string; readonly onClose: () => void }) {
  return (
    <div className="picture-failure">
      <h2 className="title">Quote picture</h2>
      <p className="selectable" data-news="problem">
        {error}
      </p>
      <Button kind="primary" autoFocus onClick={onClose}>
        OK
      </Button>
    </div>
  );
}
