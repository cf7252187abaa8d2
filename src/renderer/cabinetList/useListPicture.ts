import { useEffect, useEffectEvent, useState } from "react";
import type { ListPictureState } from "../../core/cabinetList/review/listView";
import { describe } from "../../core/values/errors";
import { excerpt } from "../../core/values/text";
import { whenAnswered } from "../bridge/bridge";
import { send } from "../panel/send";
import { listFiles } from "./pictures/listFile";
import { ListPictureSender } from "./pictures/listPictureSender";

/** Of a file, in characters. */
const LONGEST_NAME = 40;

const SENDERS: Parameters<ListPictureSender["readFiles"]>[1] = {
  picture: picture => send("readListPicture", picture),
  pdf: pdf => send("readListPdf", pdf),
};

/** One for the page: what is being prepared goes on while the list waits with its composer. */
const sender = new ListPictureSender();
/** What the sheet shows of it, while that is in sight. */
let show = { progress: (_line: string | null) => {}, problem: (_text: string) => {} };
/** What it would have shown since. */
let line: string | null = null;
let missed: string | null = null;

/** Pictures or a PDF of the list: made small here, then read by the AI. `onLines` is told that the list's text has more lines. */
export function useListPicture(picture: ListPictureState, onLines: () => void) {
  const { canRead, about, reading, count } = picture;
  const [preparing, setPreparing] = useState(sender.isPreparing ? line : null);
  const [problem, setProblem] = useState(missed);
  /** Said beside what comes of the others. */
  const [notTaken, setNotTaken] = useState<string | null>(null);
  const [taken, setTaken] = useState(count);
  const takeLines = useEffectEvent(onLines);

  useEffect(() => {
    missed = null;
    show = { progress: setPreparing, problem: setProblem };
    return () => {
      show = { progress: () => {}, problem: text => (missed = text) };
    };
  }, []);
  useEffect(() => {
    if (count === taken) return;
    setTaken(count);
    takeLines();
  }, [count, taken]);

  async function read(given: Iterable<File>) {
    const { taken: files, leftOut } = listFiles(given);
    if (files.length === 0) return;
    if (reading !== null || preparing !== null) {
      setNotTaken(`Not taken, since another list was being read: ${named([...files, ...leftOut])}.`);
      return;
    }
    setProblem(canRead ? null : about);
    if (!canRead) return;
    setNotTaken(
      leftOut.length > 0 ? `Not taken: ${named(leftOut)}. Tessan reads pictures, or one PDF at a time.` : null,
    );
    try {
      await sender.readFiles(files, SENDERS, text => {
        line = text;
        show.progress(text);
      });
      whenAnswered(() => {
        if (!sender.isPreparing) show.progress(null); // By then the main process says that it reads.
      });
    } catch (error) {
      show.problem(describe(error) || "Tessan couldn't open that file.");
      show.progress(null);
    }
  }

  /** The list is dropped, too. */
  function drop() {
    sender.drop();
    setPreparing(null);
  }

  function stop() {
    drop();
    send("cancelListPicture");
  }

  return { read, drop, stop, problem, notTaken, progress: reading ?? preparing };
}

function named(files: readonly File[]): string {
  const names = files.slice(0, 3).map(({ name }) => `“${excerpt(name, LONGEST_NAME)}”`);
  const more = files.length - names.length;
  return new Intl.ListFormat("en-US").format(more > 0 ? [...names, `${more} more`] : names);
}
