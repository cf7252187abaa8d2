import { isQuoteText } from "../../core/quote/textImport/parseQuoteText";
import { Task } from "../http/runtime";
import type { AppPlatform } from "../shell/platform";
import type { Toast } from "./toast";

/**
 * A text or a PNG. Null is the text of a record while none is selected. The label says what is copied: "SKU". `done` is called
 * once it is on the clipboard.
 */
export type Copy = (copied: string | Uint8Array | null, label: string, done?: () => void) => void;

/** Gives whether it is on the clipboard, for a window that doesn't show the panel's news. */
type Copying = (...copied: Parameters<Copy>) => Promise<boolean>;

export interface Copier extends Copying {
  /**
   * For a text that is still to come. Once something else was copied, here or in another program, or asked for, a paste would
   * give that customer this one, so it only says that it is there.
   */
  later(): Copy;
  /** The same for what people paste right after the press. If it isn't there at once, the clipboard is emptied. */
  soon(): Copy;
  /** Removes what the app has copied, and keeps earlier requests from copying anything. It was for somebody else. */
  empty(): void;
}

/**
 * Says that a text is copied once it is on the clipboard, or that it isn't. Where there is none that is said too: whoever
 * hears nothing pastes what was there before.
 */
export function copier(platform: AppPlatform, toast: Toast): Copier {
  let wishes = 0;
  /** What the app has copied last, since it was started. A picture has no text. */
  let own: string | null = null;
  let emptying: Promise<void> | null = null;
  const onClipboard = () => platform.readText().catch(() => null);
  const copying = async ([text, label, done]: Parameters<Copy>, say: "show" | "answer"): Promise<boolean> => {
    if (!text) {
      startEmptying();
      toast.show(text === null ? "Nothing is selected to copy." : `There is no ${inSentence(label)} to copy.`, true);
      return false;
    }
    wishes += 1;
    let isCopied = false;
    const task = new Task(async () => {
      try {
        if (emptying) await emptying;
        await (typeof text === "string" ? platform.copy(text) : platform.copyImage(text));
        isCopied = true;
        own = typeof text === "string" ? text : "";
        toast[say](`${label} copied`, false, () => own === text || (own === "" && typeof text !== "string"));
        done?.();
      } catch (error) {
        toast[say](`${label} could not be copied. Try again.`, true);
        throw error;
      }
    });
    await task.done;
    return isCopied;
  };
  const copy: Copying = (...copied) => copying(copied, "show");
  const later = (): Copy => {
    wishes += 1;
    const wish = wishes;
    const before = onClipboard();
    let isLate = false;
    queueMicrotask(() => (isLate = true));
    const isReplaced = async () => {
      const now = await onClipboard();
      return !(isSameText(now, own) || isSameText(now, await before));
    };
    return async (text, label, done) => {
      const isOver = wish !== wishes || (text && isLate && (await isReplaced()));
      if (!isOver) void copying([text, label, done], isLate ? "answer" : "show");
      else if (text) toast.answer(`${label} can be copied now`);
    };
  };
  const emptyNow = async () => {
    const text = await onClipboard();
    if (text === null || !(isSameText(text, own) || isQuoteText(text))) return;
    await platform.copy("");
    own = "";
  };
  const startEmptying = () => {
    emptying = emptyNow().catch(console.error);
  };
  const empty = () => {
    wishes += 1;
    startEmptying();
  };
  const soon = (): Copy => {
    const copyLater = later();
    let isCopied = false;
    queueMicrotask(() => isCopied || startEmptying());
    return (text, label, done) => {
      isCopied = Boolean(text);
      copyLater(text, label, done);
    };
  };
  return Object.assign(copy, { later, soon, empty });
}

/** What a text lacks until its record has been saved, or read whole. */
interface Lack {
  /** "Quote details from before your save" */
  readonly label: string;
  readonly settled: Promise<unknown>;
}

/** Copies a text about a record as it is now, and again once that has all of it. `text` gives null for another record. */
export function copyWhole(copy: Copier, label: string, text: () => string | null, lack: Lack | null): void {
  const first = text();
  copy(first, (first && lack?.label) || label);
  if (!first || !lack) return;
  const copyAgain = copy.later();
  void lack.settled.then(() => {
    const now = text();
    if (now && now !== first) copyAgain(now, label);
  });
}

/** Windows may give it back with other line breaks. */
function isSameText(one: string | null, other: string | null): boolean {
  return one?.replaceAll("\r", "") === other?.replaceAll("\r", "");
}

/** "SKU" keeps its capitals. */
export function inSentence(label: string): string {
  return label.replace(/^\p{Lu}(?!\p{Lu})/u, letter => letter.toLowerCase());
}
