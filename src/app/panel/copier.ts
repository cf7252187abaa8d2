import { isQuoteText } from "../../core/quote/textImport/parseQuoteText";
import { Task } from "../http/runtime";
import type { AppPlatform } from "../shell/platform";
import type { Toast } from "./toast";

/**
 * Copies a text, or a PNG given as bytes. Null means that no record is selected. `label` names the content in messages:
 * "SKU".
 */
export type Copy = (copied: string | Uint8Array | null, label: string, done?: () => void) => void;

/**
 * Copies the content, and resolves to true if that succeeded. Windows without the panel's toasts need this result for
 * their own message.
 */
type Copying = (...copied: Parameters<Copy>) => Promise<boolean>;

export interface Copier extends Copying {
  /**
   * Returns a function to call when a pending text has loaded. It copies the text, unless the user has copied something
   * else meanwhile.
   */
  later(): Copy;
  /**
   * Returns a function to copy a text that is still loading. Clears text copied earlier by the app, so that the user
   * doesn't paste it meanwhile.
   */
  soon(): Copy;
  /**
   * Clears text that the app has copied, and cancels pending copies, so that the user can't paste text about another
   * customer.
   */
  empty(): void;
}

/**
 * Copies to the clipboard and shows a toast. If there is nothing to copy, clears the app's earlier text, so that it
 * isn't pasted by mistake.
 */
export function copier(platform: AppPlatform, toast: Toast): Copier {
  let requests = 0;
  /**
   * Text that the app copied last. Empty if it copied a picture or cleared the clipboard. Null if it has copied nothing
   * since its start.
   */
  let lastCopied: string | null = null;
  let emptying: Promise<void> | null = null;
  const onClipboard = () => platform.readText().catch(() => null);
  const copying = async ([text, label, done]: Parameters<Copy>, say: "show" | "answer"): Promise<boolean> => {
    if (!text) {
      startEmptying();
      toast.show(text === null ? "Nothing is selected to copy." : `There is no ${inSentence(label)} to copy.`, true);
      return false;
    }
    requests += 1;
    let isCopied = false;
    const task = new Task(async () => {
      try {
        if (emptying) await emptying;
        await (typeof text === "string" ? platform.copy(text) : platform.copyImage(text));
        isCopied = true;
        lastCopied = typeof text === "string" ? text : "";
        toast[say](
          `${label} copied`,
          false,
          () => lastCopied === text || (lastCopied === "" && typeof text !== "string"),
        );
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
    requests += 1;
    const request = requests;
    const before = onClipboard();
    let isLate = false;
    queueMicrotask(() => (isLate = true));
    const isReplaced = async () => {
      const now = await onClipboard();
      return !(isSameText(now, lastCopied) || isSameText(now, await before));
    };
    return async (text, label, done) => {
      const isOver = request !== requests || (text && isLate && (await isReplaced()));
      if (!isOver) void copying([text, label, done], isLate ? "answer" : "show");
      else if (text) toast.answer(`${label} can be copied now`);
    };
  };
  const emptyNow = async () => {
    const text = await onClipboard();
    if (text === null || !(isSameText(text, lastCopied) || isQuoteText(text))) return;
    await platform.copy("");
    lastCopied = "";
  };
  const startEmptying = () => {
    emptying = emptyNow().catch(console.error);
  };
  const empty = () => {
    requests += 1;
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

/** Describes a text that is incomplete because its record is still loading or being saved. */
interface Lack {
  /** Describes the copied text in the toast, with the reason why it isn't final: "Quote details from before your save". */
  readonly label: string;
  readonly settled: Promise<unknown>;
}

/**
 * Copies a record's text now, and again if more of it loads later. `text` returns null if another record is selected by
 * then.
 */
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

/** Ignores differences in line breaks, because Windows may change them on the clipboard. */
function isSameText(one: string | null, other: string | null): boolean {
  return one?.replaceAll("\r", "") === other?.replaceAll("\r", "");
}

/** "Quote details" becomes "quote details", but "SKU" keeps its capitals. */
export function inSentence(label: string): string {
  return label.replace(/^\p{Lu}(?!\p{Lu})/u, letter => letter.toLowerCase());
}
