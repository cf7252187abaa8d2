/*
 * Shows a finished quote picture with its pages, a choice of paper, and buttons to copy or save.
 * Buttons, shortcuts and actions queued during drawing all pass through `ask`, which sends the
 * request to the main process and shows the answer in the footer. Dragging a page takes a separate
 * path. Once the quote no longer matches the picture, these ways out are blocked and a banner
 * offers to make it again.
 */
import { type DragEvent, useEffect, useEffectEvent, useRef, useState } from "react";
import { choices } from "../../core/controls/choice";
import { Paper } from "../../core/quotePicture/paper";
import { PICTURE_PAPERS, type PicturePaper } from "../../core/quotePicture/picture";
import type { PictureStatus } from "../../core/quotePicture/pictureView";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import { dragPicturePage } from "../bridge/bridge";
import { Button, classes, Dropdown, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { request } from "../panel/send";
import { ButtonKeys } from "../quote/section";
import { type PictureAction, useActionKeys } from "./pictureActions";
import type { ShownPicture } from "./usePicture";

const PAPERS = choices(PICTURE_PAPERS, Paper.title);

interface Shown {
  readonly picture: ShownPicture;
  readonly isStale: boolean;
}

interface SheetProps extends Omit<Shown, "isStale"> {
  /**
   * Text for the banner that says why the picture is out of date. Null while it is current;
   * `isStale` is derived from this, which is why the props omit it.
   */
  readonly whyStale: string | null;
  /** Error message if the picture couldn't be made again. Null without an error. */
  readonly problem: string | null;
  /** Actions that the user requested before the picture was ready. */
  readonly queuedActions: readonly PictureAction[];
  /**
   * Draws the picture again on the given paper. Used both for a new paper size and for renewing a
   * stale picture.
   */
  readonly onMake: (paper: PicturePaper) => void;
  readonly onClose: () => void;
}

interface Wishing extends Shown {
  readonly onAction: (...action: PictureAction) => void;
}

export function PictureSheet({ picture, whyStale, problem, queuedActions, onMake, onClose }: SheetProps) {
  // A failed remake takes precedence over the note about missing photos.
  const lacks = problem ?? picture.note;
  // The initial value is enough, because the parent replaces this sheet with a progress display
  // during drawing. Each new result therefore mounts a new sheet with fresh state.
  const [status, setStatus] = useState<PictureStatus | null>(lacks === null ? null : { text: lacks, isProblem: true });
  // A count instead of a flag, because requests can overlap. If a copy is answered while a PDF is
  // still being prepared, the count drops from 2 to 1 and the spinner stays.
  const [unanswered, setUnanswered] = useState(0);
  const list = useRef<HTMLElement>(null);
  const isStale = whyStale !== null;
  // While the picture is stale, earlier success messages are hidden, since they no longer apply to
  // the current quote. A problem stays visible unless it has the same text as the banner, which
  // would show it twice.
  const said = status?.text === whyStale || (isStale && !status?.isProblem) ? null : status;

  async function ask(...action: PictureAction) {
    // Locking the buttons isn't enough, because the shortcuts and the queued actions also arrive
    // here.
    if (isStale) return;
    setUnanswered(count => count + 1); // Displays a spinner, because preparing a PDF of many pages takes seconds.
    // The length tells the two forms of the tuple apart for the type checker: saving has only a
    // name, copying also has a page.
    const answer = await (action.length === 1 ? request(action[0]) : request(...action));
    setUnanswered(count => count - 1);
    // Without an answer, the previous message stays.
    if (answer) setStatus(answer);
  }

  const followWishes = useEffectEvent(async () => {
    // Waits for each answer before the next request, so that the actions run in the order in which
    // they were requested.
    for (const action of queuedActions) await ask(...action);
    // Repeats the warning about missing photos, because the user hasn't read it yet.
    if (queuedActions.length === 0 || lacks === null) return;
    // Reads the latest status through the updater, because `status` in this closure is still the
    // one from before the actions. The last answer and the warning are joined into one message.
    setStatus(done => ({ text: joinPresent([done?.text ?? "", lacks], " "), isProblem: true }));
  });
  // Runs once per mounted sheet, so queued actions aren't repeated when the component renders
  // again.
  useEffect(() => void followWishes(), []);
  // The hook finds the surrounding dialog through `list`, so the shortcuts also work when the
  // focus is outside the pages.
  useActionKeys(list, ask);

  return (
    <>
      <Head picture={picture} onMake={onMake} />
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it */}
      <section ref={list} className="picture-pages scroller" aria-label="Pages" tabIndex={0}>
        <Pages picture={picture} isStale={isStale} onAction={ask} />
      </section>
      {isStale && <Stale why={whyStale} onMakeAgain={() => onMake(picture.paper)} />}
      <footer className="line-above">
        <Actions picture={picture} isStale={isStale} onAction={ask} onClose={onClose} />
        <p className={classes("caption", said?.isProblem && "warning")} data-news>
          {unanswered > 0 ? <Spinner mini /> : said?.text}
        </p>
      </footer>
    </>
  );
}

function Head({ picture: { pages, paper }, onMake }: Pick<SheetProps, "picture" | "onMake">) {
  return (
    <header className="line-below">
      <h2 className="title">Quote picture</h2>
      <Dropdown title="Paper size" showsTitle={false} value={paper} options={PAPERS} onChange={onMake} />
      <span className="caption" data-news>
        {Format.counted(pages.length, "page")}
      </span>
      <p className="caption">
        Copy it and paste into Messenger, WhatsApp, or email, or drag a page there. Save PDF makes one file to print or
        email, each page the paper's size.
      </p>
    </header>
  );
}

function Pages({ picture: { pages }, isStale, onAction }: Wishing) {
  // The browser's own drag is cancelled even for a stale picture, so in that case nothing is
  // dragged at all.
  function drag(event: DragEvent, place: number) {
    event.preventDefault(); // The browser would drag only the image, without file name and quote data.
    if (!isStale) dragPicturePage(place);
  }

  // `place` counts from 0 in actions and drags, but from 1 in visible text: "Copy page 2" requests
  // page 1. A single page has no caption, as the footer's copy button covers it.
  return pages.map(({ url, name }, place) => (
    <figure key={name}>
      {pages.length > 1 && (
        <figcaption className="caption">
          Page {place + 1} of {pages.length}
          <Button small locked={isStale} onClick={() => onAction("copyPicture", place)}>
            Copy page {place + 1}
          </Button>
        </figcaption>
      )}
      <img
        src={url}
        alt={pages.length > 1 ? `Quote picture page ${place + 1} of ${pages.length}` : "Quote picture"}
        title="Drag into a message or a folder"
        draggable
        onDragStart={event => drag(event, place)}
      />
    </figure>
  ));
}

function Stale({ why, onMakeAgain }: { readonly why: string; readonly onMakeAgain: () => void }) {
  return (
    <div className="banner">
      <Icon name="exclamationmark.triangle.fill" size={16} />
      <p data-news="problem">{why}</p>
      <Button small onClick={onMakeAgain}>
        Make again
      </Button>
    </div>
  );
}

/**
 * Copying takes the first page, while both save actions cover all pages. The copy button gets the
 * focus, so Enter copies right after the sheet opens. "Done" isn't locked, because a stale picture
 * can still be closed.
 */
function Actions({ picture: { pages, paper }, isStale, onAction, onClose }: Wishing & Pick<SheetProps, "onClose">) {
  const isOnePage = pages.length === 1;
  // For "long" paper the tooltip promises only the width of a page, for other papers a whole
  // sheet.
  const pdfPage = paper === "long" ? "the paper's width" : `a sheet of ${Paper.title(paper)}`;
  return (
    <div className="button-row">
      <Button title="Close · Esc" onClick={onClose}>
        Done
      </Button>
      <Button
        title={`Save every page in one PDF, each page ${pdfPage} · Ctrl+Shift+S`}
        locked={isStale}
        onClick={() => onAction("savePicturePdf")}
      >
        <Icon name="doc.text" />
        <span>
          Save PDF…
          <ButtonKeys keys="Ctrl+Shift+S" />
        </span>
      </Button>
      <Button
        title={isOnePage ? "Save as a PNG file · Ctrl+S" : "Save every page as PNG files in a folder · Ctrl+S"}
        locked={isStale}
        onClick={() => onAction("savePicture")}
      >
        <Icon name="square.and.arrow.down" />
        <span>
          Save…
          <ButtonKeys keys="Ctrl+S" />
        </span>
      </Button>
      <Button
        kind="primary"
        title="Copy to the clipboard · Ctrl+C"
        autoFocus
        locked={isStale}
        onClick={() => onAction("copyPicture", 0)}
      >
        <Icon name="doc.on.doc" />
        <span>
          {isOnePage ? "Copy picture" : "Copy page 1"}
          <ButtonKeys keys="Ctrl+C" />
        </span>
      </Button>
    </div>
  );
}
