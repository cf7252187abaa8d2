import { useEffect, useEffectEvent, useState, useSyncExternalStore } from "react";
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

interface Preparing {
  /** "Preparing page 1 of 3…", or null while nothing is prepared. */
  readonly progress: string | null;
  /** Why a file can't be read. */
  readonly problem: string | null;
}

/** The page's own, so that it goes on while the list waits with its composer. */
const sender = new ListPictureSender();
let state: Preparing = { progress: null, problem: null };
let redraw = () => {};

function change(changes: Partial<Preparing>): void {
  state = { ...state, ...changes };
  redraw();
}

/** One sheet shows it at a time. */
function subscribe(draw: () => void): () => void {
  redraw = draw;
  return () => {
    redraw = () => {};
    change({ problem: null });
  };
}

/** Pictures or a PDF of the list: made small here, then read by the AI. `onLines` is told that the list's text has more lines. */
export function useListPicture(picture: ListPictureState, onLines: () => void) {
  const { canRead, about, reading, count } = picture;
  const { progress, problem } = useSyncExternalStore(subscribe, () => state);
  /** Said beside what comes of the others. */
  const [notTaken, setNotTaken] = useState<string | null>(null);
  const [taken, setTaken] = useState(count);
  const takeLines = useEffectEvent(onLines);

  useEffect(() => {
    if (count === taken) return;
    setTaken(count);
    takeLines();
  }, [count, taken]);

  async function read(given: Iterable<File>) {
    const { taken: files, leftOut } = listFiles(given);
    if (files.length === 0) return;
    if (reading !== null || progress !== null) {
      setNotTaken(`Not taken, since another list was being read: ${named([...files, ...leftOut])}.`);
      return;
    }
    change({ problem: canRead ? null : about });
    if (!canRead) return;
    setNotTaken(
      leftOut.length > 0 ? `Not taken: ${named(leftOut)}. Tessan reads pictures, or one PDF at a time.` : null,
    );
    try {
      await sender.readFiles(files, SENDERS, line => change({ progress: line }));
      whenAnswered(() => {
        if (!sender.isPreparing) change({ progress: null }); // By then the main process says that it reads.
      });
    } catch (error) {
      change({ progress: null, problem: describe(error) || "Tessan couldn't open that file." });
    }
  }

  /** The list is dropped, too. */
  function drop() {
    sender.drop();
    change({ progress: null });
  }

  function stop() {
    drop();
    send("cancelListPicture");
  }

  return { read, drop, stop, problem, notTaken, progress: reading ?? progress };
}

function named(files: readonly File[]): string {
  const names = files.slice(0, 3).map(({ name }) => `“${excerpt(name, LONGEST_NAME)}”`);
  const more = files.length - names.length;
  return new Intl.ListFormat("en-US").format(more > 0 ? [...names, `${more} more`] : names);
}
