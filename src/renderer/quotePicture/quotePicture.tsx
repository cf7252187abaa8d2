import { type ReactNode, useLayoutEffect, useRef } from "react";
import { Button, classes, Spinner } from "../controls/controls";
import { Sheet } from "../controls/sheet";
import { type PictureAction, useActionKeys } from "./pictureActions";
import { PictureSheet } from "./pictureSheet";
import { usePicture } from "./usePicture";

interface QuotePictureProps {
  readonly pictureRequest: number | null;
  readonly pictureStale: string | null;
}

/** Sheet with the quote picture. Draws nothing until a picture is requested. */
export function QuotePicture({ pictureRequest, pictureStale }: QuotePictureProps) {
  const { isBusy, picture, error, queuedActions, make, queueAction, close } = usePicture(pictureRequest);
  if (isBusy) {
    return (
      <Frame onClose={close}>
        <Progress queued={queuedActions.at(-1) ?? null} onAction={queueAction} onCancel={close} />
      </Frame>
    );
  }
  if (picture) {
    return (
      <Frame onClose={close}>
        <PictureSheet
          picture={picture}
          problem={error}
          queuedActions={queuedActions}
          whyStale={pictureStale}
          onMake={make}
          onClose={close}
        />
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

/** Dialog for the quote picture. It stays open while its content changes, so that nothing jumps. */
function Frame({ isSmall, onClose, children }: FrameProps) {
  return (
    <Sheet label="Quote picture" class={classes("picture-sheet", isSmall && "small")} leave={onClose} holdsWork={false}>
      {children}
    </Sheet>
  );
}

interface ProgressProps {
  /** Last action that the user requested before the picture was ready. Null if there is none. */
  readonly queued: PictureAction | null;
  readonly onAction: (...action: PictureAction) => void;
  readonly onCancel: () => void;
}

const FOLLOWS: { readonly [Name in PictureAction[0]]: string } = {
  copyPicture: " It is copied as soon as it's there.",
  savePicture: " It can be saved as soon as it's there.",
  savePicturePdf: " Its PDF can be saved as soon as it's there.",
};

/** Progress display with a Cancel button. The button doesn't get the focus, so that an early Enter can't cancel. */
function Progress({ queued, onAction, onCancel }: ProgressProps) {
  const content = useRef<HTMLDivElement>(null);
  useActionKeys(content, onAction);
  useLayoutEffect(() => content.current?.parentElement?.focus(), []);
  return (
    <div ref={content} className="picture-progress">
      <Spinner />
      <p data-news>Creating quote picture…{queued && FOLLOWS[queued[0]]}</p>
      <Button kind="plain" small title="Cancel · Esc" onClick={onCancel}>
        Cancel
      </Button>
    </div>
  );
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
