/*
 * Gives the window's page the `tessan` object through which it talks to the app. Messages leave
 * through `post` on a socket, and updates come back through `receive`. Key presses use a blocking
 * request instead, because the page must know whether a press is taken before its key handler
 * returns. The counter `posted` links the two ways, and states from both end in `show`.
 */
import type { KeyPress } from "../../../../core/bridge/keys";
import type { KeyAnswer, PageBridge } from "../../../../core/bridge/pageBridge";
import { CatchUp } from "../../page/catchUp";
import { decideKeys } from "../../page/decideKeys";
import { decode, encode } from "./codec";
import { keepFocus } from "./keepFocus";
import { moveByPage } from "./moveByPage";
import type { KeyQuestion, WindowMessage, WindowUpdate } from "./protocol";

/**
 * Read right away, because `currentScript` is null once this script has finished running.
 */
const script = document.currentScript;
const socket = new WebSocket(
  `${new URL("socket", location.href).href.replace("http", "ws")}?${script?.dataset.ticket}`,
);
script?.remove();
socket.binaryType = "arraybuffer";

/**
 * If more bytes than this are unsent, a key press doesn't wait for them. Waiting blocks the page, which might keep it
 * from sending them.
 */
const LARGE = 50_000;

let posted = 0;
const opened = new Promise<void>(done => {
  socket.onopen = () => done();
});

function post(message: WindowMessage): void {
  const data = encode(message); // Encoded at once, because the page may change the objects afterwards.
  // Counts at once, even if the socket isn't open yet, so that the number follows the order of
  // posting.
  posted += 1;
  if (socket.readyState === WebSocket.OPEN) socket.send(data);
  else void opened.then(() => socket.send(data));
}

const onState = new Set<(state: unknown, isDue: boolean) => void>();
const onAppeared = new Set<() => void>();
const catchUp = new CatchUp({ draw: state => show(state, true), ask: () => void ask(null) });
const requests = new Map<number, { done(value: unknown): void; failed(error: Error): void }>();

socket.onmessage = ({ data }) => receive(decode(data) as WindowUpdate);

function receive(update: WindowUpdate): void {
  switch (update.kind) {
    case "state":
      show(update.state, false);
      break;
    case "appeared":
      for (const listener of onAppeared) listener();
      break;
    case "reply":
      requests.get(update.id)?.done(update.value);
      requests.delete(update.id);
      break;
    case "failure":
      requests.get(update.id)?.failed(new Error(update.reason));
      requests.delete(update.id);
  }
}

function show(state: unknown, isDue: boolean): void {
  // `catchUp` learns of the state before the page's listeners do.
  catchUp.state(state, isDue);
  for (const listener of onState) listener(state, isDue);
}

function subscribe<Listener>(listeners: Set<Listener>, listener: Listener): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

const bridge: PageBridge = {
  send(name, ...args) {
    catchUp.intent(name);
    post({ kind: "intent", name, args });
  },
  invoke(name, ...args) {
    // The count before posting serves as the id: the first message has 0, the next 1. It is unique
    // because `post` raises the count each time.
    const id = posted;
    post({ kind: "request", id, name, args });
    // Registered after posting but still in time, since no socket event can run before this code
    // returns.
    return new Promise((done, failed) => requests.set(id, { done, failed }));
  },
  field: report => post({ kind: "field", report }),
  ready: () => post({ kind: "ready" }),
  drag: page => post({ kind: "drag", page }),
  onState: listener => subscribe(onState, listener),
  onAppeared: listener => subscribe(onAppeared, listener),
};
Object.defineProperty(window, "tessan", { value: Object.freeze(bridge), enumerable: true });

const keyAddress = new URL("key", location.href);

function ask(press: KeyPress | null): boolean {
  const canWaitForMessages = socket.readyState === WebSocket.OPEN && socket.bufferedAmount <= LARGE;
  // After 7 posted messages the question carries 7, so that the answer can take them into account.
  // 0 means that it waits for none.
  const question: KeyQuestion = { press, after: canWaitForMessages ? posted : 0 };
  const request = new XMLHttpRequest();
  // `false` makes the request block the page. Socket updates can't be handled meanwhile, so the
  // answer brings the states along.
  request.open("POST", keyAddress, false);
  request.send(JSON.stringify(question));
  const { isTaken, states }: KeyAnswer = JSON.parse(request.responseText);
  for (const state of states) show(state, true);
  return isTaken;
}

decideKeys({
  isTaken: ask,
  typed(sign) {
    // Outside of leaving, or for an empty sign, the message carries null and the sign stays with
    // the current state.
    const isForNext = catchUp.isLeaving && sign !== "";
    post({ kind: "typed", forNext: isForNext ? sign : null });
    return isForNext;
  },
  catchUp: () => catchUp.run(),
});

// Capturing at the window runs before the handlers of the page's elements, so they can't stop the
// event first.
addEventListener("pointerdown", ({ clientX: x, clientY: y }) => post({ kind: "pressed", x, y }), { capture: true });
addEventListener("load", () => post({ kind: "loaded" }));
addEventListener("contextmenu", event => event.preventDefault());
// Cancels navigations, so that a link or form can't replace the app's page in its window.
navigation.addEventListener("navigate", event => event.preventDefault());
document.documentElement.spellcheck = false;

keepFocus(() => post({ kind: "focused" }));
moveByPage(post);
