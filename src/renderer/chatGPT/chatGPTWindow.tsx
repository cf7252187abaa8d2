import { useEffect, useRef, useState } from "react";
import { WINDOW_TITLES } from "../../core/bridge/windows";
import type { ChatGPTWindowState } from "../../core/chatGPT/chatGPTView";
import { OPENING_ADDRESS } from "../../core/chatGPT/openingMessage";
import { Button, Checkbox, classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Problem } from "../settings/group";
import { QRPicture } from "./qrPicture";
import { request, send } from "./send";

const CONFIRMED_FOR = 1_600;

export function ChatGPTWindow({ state }: { readonly state: ChatGPTWindowState }) {
  const page = useRef<HTMLDivElement>(null);
  // Lets the user scroll with the keyboard at once.
  useEffect(() => page.current?.focus(), []);
  return (
    <div ref={page} className="chatgpt scroller" tabIndex={-1}>
      <header>
        <QRPicture
          text={OPENING_ADDRESS}
          label="QR code that opens ChatGPT with a message about working in Quorvel Tessan"
        />
        <div>
          <h1 className="title">{WINDOW_TITLES.chatgpt}</h1>
          <p>
            Scan the code with your phone's camera. It opens ChatGPT with a first message; send it, then tap ChatGPT's
            voice button and talk: “show me customers”, “find Avery Morgan”, “search items for B30”, “add two of those”,
            “show me the quote”.
          </p>
          <div className="button-row">
            <CopyMessage />
            <Button onClick={() => send("openChatGPTHere")}>
              <Icon name="arrow.up.right.square" size={14} /> Open ChatGPT here
            </Button>
          </div>
        </div>
      </header>
      <p className="caption">
        Turned on, Tessan sends ChatGPT what its panel shows, through Quorvel's Plandrel, when ChatGPT asks and as the
        panel changes: the results, the selected result's details including prices and customers' contact details and
        addresses, and the quote. It works only from Quorvel's ChatGPT Business workspace, whose chats OpenAI doesn't
        train on, never from a personal ChatGPT account (Free, Plus or Pro), which OpenAI may train on.
      </p>
      <Control state={state} />
      <FinePrint />
    </div>
  );
}

function CopyMessage() {
  /** Result of the last click on "Copy message". Null again after a moment. */
  const [outcome, setOutcome] = useState<{ readonly isCopied: boolean } | null>(null);
  const said = outcome === null ? "Copy message" : outcome.isCopied ? "Copied" : "Not copied";

  useEffect(() => {
    if (outcome === null) return;
    const timer = setTimeout(() => setOutcome(null), CONFIRMED_FOR);
    return () => clearTimeout(timer);
  }, [outcome]);

  return (
    <>
      <Button onClick={async () => setOutcome({ isCopied: await request("copyChatGPTMessage") })}>
        <Icon name={outcome?.isCopied ? "checkmark" : "doc.on.doc"} size={14} />
        <span className="one-place">
          {["Copy message", "Copied", "Not copied"].map(text => (
            <span key={text} className={classes(text !== said && "unseen")}>
              {text}
            </span>
          ))}
        </span>
      </Button>
      <span hidden data-news>
        {outcome && said}
      </span>
    </>
  );
}

function Control({ state }: { readonly state: ChatGPTWindowState }) {
  const { isOn, isUnavailable, status, last, problem, offersSignIn } = state;
  return (
    <section className="card">
      <Checkbox
        isSwitch
        label={<strong>Let ChatGPT control Tessan</strong>}
        checked={isOn}
        disabled={isUnavailable}
        onChange={isWanted => send(isWanted ? "startChatGPT" : "stopChatGPT")}
      />
      <p className="chatgpt-status">
        <span data-news>{status}</span> <span data-news>{last}</span>
      </p>
      {problem && <Problem text={problem} />}
      {offersSignIn && (
        <Button kind="primary" onClick={() => send("openPlandrelSettings")}>
          Open Settings to sign in
        </Button>
      )}
    </section>
  );
}

function FinePrint() {
  return (
    <footer className="caption">
      <p>
        Needs the Quorvel Plandrel connector in Quorvel's ChatGPT Business workspace, signed in as the same Quorvel
        account as Tessan's Plandrel sign-in. When you connect it, tick Also allow Tessan voice control on the
        Plandrel's approval page. If you connected it before that box was there, disconnect it in the Plandrel (Account
        › AI agent access) and connect again, or ChatGPT is told it isn't allowed Tessan voice control.
      </p>
      <p>
        While this is on, ChatGPT can change the search mode, search, open a result and read it, show or hide the quote,
        add items, change or take off quote lines, and choose the quote's customer, as the panel's buttons do. It can't
        create or open the Books quote, email or text anyone, make payment links, submit sales orders, edit records,
        start a sync, clear the quote, or open anything in a browser: those stay yours. Showing things can make Tessan
        read from Zoho as it does when you look. While a sheet is open in Tessan, ChatGPT can only read the panel.
      </p>
      <p>
        The panel stays up while this is on; Esc and the shortcut still hide it. ChatGPT control is off whenever Tessan
        starts. ChatGPT decides whether its voice mode can use connectors; if a spoken request does nothing, type it in
        the chat.
      </p>
    </footer>
  );
}
