/*
 * Draws dialogs on the desktop page and returns the user's answer as a promise. `ask`, `askPath`
 * and `openFile` each give `openBox` a function that builds their content. `openBox` passes that
 * function an `answer` callback, which removes the box and settles the promise.
 */
import type { ChosenFile, OpenFileOptions, Question } from "../../desktop";
import { make } from "./make";
import type { PathQuestion } from "./protocol";
import { windowElement } from "./windows";

export function ask(question: Question, owner: number | null): Promise<number> {
  const { kind, title, message, detail, buttons, defaultButton, cancelButton } = question;
  // The reply is the place of the clicked button, and Escape counts as the cancel button. With
  // ["Replace", "Cancel"] and `cancelButton` 1, a click on the first gives 0 and Escape gives 1.
  return openBox(title, owner, cancelButton, answer => {
    const choices = buttons.map((textContent, place) =>
      make("button", { type: "button", textContent, autofocus: place === defaultButton, onclick: () => answer(place) }),
    );
    return [
      make("h2", { className: kind }, message),
      ...(detail ? [make("p", {}, detail)] : []),
      make("footer", {}, ...choices),
    ];
  });
}

export function askPath({ title, label, path, button }: PathQuestion, owner: number | null): Promise<string | null> {
  return openBox<string | null>(title, owner, null, answer => {
    const field = make("input", { value: path, autofocus: true, spellcheck: false });
    const done = (): void => {
      // A blank field leaves the box open, so the caller gets either null or a path that isn't
      // empty.
      if (field.value.trim()) answer(field.value.trim());
    };
    field.onkeydown = ({ key }) => {
      if (key === "Enter") done();
    };
    return [
      make("label", {}, label, field),
      make(
        "footer",
        {},
        make("button", { type: "button", textContent: button, onclick: done }),
        make("button", { type: "button", textContent: "Cancel", onclick: () => answer(null) }),
      ),
    ];
  });
}

export function openFile(options: OpenFileOptions, owner: number | null): Promise<ChosenFile | null> {
  const { title, type, maximumBytes } = options;
  return openBox<ChosenFile | null>(title, owner, null, answer => {
    const accept = type.extensions.map(extension => `.${extension}`).join();
    const field = make("input", { type: "file", accept, autofocus: true });
    // Choosing a file answers at once, so this box has no button to confirm.
    field.onchange = async () => {
      const file = field.files?.[0];
      if (!file) return;
      // The size is checked before reading, so that a file that is too large never fills the
      // memory. The caller then gets its name with null for the bytes; a file of exactly
      // `maximumBytes` is still read.
      const bytes = file.size > maximumBytes ? null : new Uint8Array(await file.arrayBuffer());
      answer({ name: file.name, bytes });
    };
    return [
      make("label", {}, type.name, field),
      make("footer", {}, make("button", { type: "button", textContent: "Cancel", onclick: () => answer(null) })),
    ];
  });
}

/** Opens a dialog that blocks the window `owner`, or no window if `owner` is null. Escape returns `cancelled`. */
function openBox<Reply>(
  title: string,
  owner: number | null,
  cancelled: Reply,
  content: (answer: (reply: Reply) => void) => readonly Node[],
): Promise<Reply> {
  return new Promise(done => {
    // Must not be called while `content` is still building the box, because `shade` is declared
    // further down and can't be used before that.
    const answer = (reply: Reply): void => {
      shade.remove();
      done(reply);
    };
    const box = make("section", { className: "box", role: "dialog", ariaLabel: title }, make("h1", {}, title));
    box.append(...content(answer));
    box.onkeydown = ({ key }) => {
      if (key === "Escape") answer(cancelled);
    };
    const shade = make("div", { className: "shade" }, box);
    // If `owner` is null or its window has no element, the shade covers the area of all windows
    // instead.
    (windowElement(owner) ?? document.getElementById("windows"))?.append(shade);
    const first = box.querySelector<HTMLElement>("[autofocus]");
    // Comes after the box is in the document, because a detached element can't take the focus.
    // Escape also depends on it: the box hears only keys pressed inside it.
    first?.focus();
    if (first instanceof HTMLInputElement && first.type === "text") selectName(first);
  });
}

/** Selects the file name in a path, without its ending, because users mostly change only the name. */
function selectName(field: HTMLInputElement): void {
  const start = Math.max(field.value.lastIndexOf("/"), field.value.lastIndexOf("\\")) + 1;
  const end = field.value.lastIndexOf(".");
  // In "/home/me/report.final.pdf" the start is 9 and the end 21, which selects "report.final". In
  // "/a.b/notes" the last dot is before the name, so the selection runs to the end of the field.
  field.setSelectionRange(start, end > start ? end : field.value.length);
}
