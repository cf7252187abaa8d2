import { useEffect, useEffectEvent, useState } from "react";
import type { ListPictureState } from "../../core/cabinetList/listView";
import { describe } from "../../core/values/errors";
import { whenAnswered } from "../bridge/bridge";
import { send } from "../panel/send";
import { ListPictureSender } from "./pictures/listPictureSender";

const SENDERS: Parameters<ListPictureSender["readFile"]>[1] = {
  picture: picture => send("readListPicture", picture),
  pdf: pdf => send("readListPdf", pdf),
};

/** A picture or a PDF of the list: made small here, then read by the AI. `onLines` is told that the list's text has more lines. */
export function useListPicture(picture: ListPictureState, onLines: () => void) {
  const { canRead, about, reading, count } = picture;
  const [sender] = useState(() => new ListPictureSender());
  const [preparing, setPreparing] = useState<string | null>(null);
  const [problem, setProblem] = useState<string | null>(null);
  const [taken, setTaken] = useState(count);
  const takeLines = useEffectEvent(onLines);

  useEffect(() => () => sender.drop(), [sender]);
  useEffect(() => {
    if (count === taken) return;
    setTaken(count);
    takeLines();
  }, [count, taken]);

  async function read(file: File | null | undefined) {
    if (!file || reading !== null || preparing !== null) return;
    setProblem(canRead ? null : about);
    if (!canRead) return;
    try {
      await sender.readFile(file, SENDERS, setPreparing);
      whenAnswered(() => setPreparing(null)); // By then the main process says that it reads.
    } catch (error) {
      setProblem(describe(error) || "Tessan couldn't open that file.");
      setPreparing(null);
    }
  }

  function stop() {
    sender.drop();
    setPreparing(null);
    send("cancelListPicture");
  }

  return { read, stop, problem, progress: reading ?? preparing };
}
