import { useEffect, useEffectEvent, useState, useSyncExternalStore } from "react";
import type { ListPictureState } from "../../core/cabinetList/review/listView";
import { describe } from "../../core/values/errors";
import { excerpt } from "../../core/values/text";
import { whenAnswered } from "../bridge/bridge";
import { send } from "../panel/send";
import { listFiles } from "./pictures/listFile";
import { ListPictureSender } from "./pictures/listPictureSender";

/** Maximum length of a file name in messages, in characters. */
const LONGEST_NAME = 40;

const SENDERS: Parameters<ListPictureSender["readFiles"]>[1] = {
  picture: picture => send("readListPicture", picture),
  pdf: pdf => send("readListPdf", pdf),
};

interface Preparing {
  /** Text such as "Preparing page 1 of 3…". Null if no file is being prepared. */
  readonly progress: string | null;
  /** Why a file can't be read. Null if there is no error. */
  readonly problem: string | null;
}

/** Created outside the component, so that a file is still prepared while the sheet is hidden. */
const sender = new ListPictureSender();
let state: Preparing = { progress: null, problem: null };
let redraw = () => {};

function change(changes: Partial<Preparing>): void {
  state = { ...state, ...changes };
  redraw();
}

/** Sets the function that redraws the sheet. One is enough, because only one sheet is open at a time. */
function subscribe(draw: () => void): () => void {
  redraw = draw;
  return () => {
    redraw = () => {};
    change({ problem: null });
  };
}

/**
 * Prepares pictures or a PDF of a list for the AI to read. Calls `onLines` when the AI has added lines to the list's
 * text.
 */
export function useListPicture(picture: ListPictureState, onLines: () => void) {
  const { canRead, about, reading, count } = picture;
  const { progress, problem } = useSyncExternalStore(subscribe, () => state);
  /** Message about files that were ignored. */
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
        if (!sender.isPreparing) change({ progress: null }); // The main process now shows the progress.
      });
    } catch (error) {
      change({ progress: null, problem: describe(error) || "Tessan couldn't open that file." });
    }
  }

  /**
   * Stops preparing a file for the AI. Doesn't cancel a request that was already sent to the AI, because closing the
   * list does that.
   */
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
