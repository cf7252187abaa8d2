import { useRef } from "react";
import type { ListPictureState } from "../../core/cabinetList/review/listView";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { useIsRead } from "../controls/useIsRead";
import { send } from "../panel/send";
import { LIST_FILES } from "./pictures/listFile";
import type { useListPicture } from "./useListPicture";

interface PictureBarProps {
  readonly picture: ListPictureState;
  readonly file: ReturnType<typeof useListPicture>;
  /** True while a file is dragged over the sheet. */
  readonly isTargeted: boolean;
}

export function PictureBar({ picture, file, isTargeted }: PictureBarProps) {
  const { canRead, about, message, failed } = picture;
  const { problem, notTaken, progress, stop } = file;
  const said = problem ?? message;
  const isProblem = problem !== null || failed;
  const chooser = useRef<HTMLInputElement>(null);
  const isRead = useIsRead(progress ? null : said);

  function press() {
    if (progress) stop();
    else if (canRead) chooser.current?.click();
    else send("showSettings");
  }

  return (
    <section
      className={classes("drop-zone list-picture", isTargeted && "targeted")}
      aria-label="Picture of a list"
      onClickCapture={ignoreSecondClick}
    >
      <Icon name="photo" size={20} />
      <div>
        {notTaken && (
          <p className="selectable sheet-error" data-news="problem">
            {notTaken}
          </p>
        )}
        {!progress && said && (
          <p className={classes("selectable", isProblem && "sheet-error")} data-news={isProblem ? "problem" : true}>
            {said}
          </p>
        )}
        {progress ? (
          <p data-news>
            {progress} <Spinner mini title="Reading the list" />
          </p>
        ) : (
          <p>Have a picture or PDF of the list? Paste or drop it here, or choose one.</p>
        )}
        {!progress && said !== about && <p className="caption">{about}</p>}
      </div>
      <input
        ref={chooser}
        type="file"
        accept={LIST_FILES}
        multiple
        hidden
        aria-label="List pictures"
        onChange={({ currentTarget }) => {
          file.read(currentTarget.files ?? []);
          currentTarget.value = ""; // Allows choosing the same file again.
        }}
      />
      {/* A single button for all actions, so that it keeps the focus. */}
      <Button
        small
        title={progress || !canRead ? "" : "Choose a picture or a PDF of the list"}
        unread={!isRead}
        onClick={press}
      >
        {progress ? "Stop" : canRead ? "Choose picture…" : "Open Settings"}
      </Button>
    </section>
  );
}
