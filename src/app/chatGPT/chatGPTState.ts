import type { ChatGPTBadgeState, ChatGPTWindowState } from "../../core/chatGPT/chatGPTView";
import { type ChatGPTStatus, SIGN_IN_FIRST } from "./chatGPTLink";

const NOT_IN_PREVIEW = "PR previews have no Plandrel sign-in, so ChatGPT control isn't available in one.";

export function chatGPTWindowState(status: ChatGPTStatus, isPreview: boolean): ChatGPTWindowState {
  const { state, email, problem, last } = status;
  const line = isPreview ? NOT_IN_PREVIEW : statusLine(status);
  return {
    window: "chatgpt",
    isOn: state !== "off",
    isUnavailable: state === "off" && (isPreview || email === null),
    status: line,
    last: last ? `Last: ${last.summary}.` : "",
    problem: problem === line ? null : problem,
    offersSignIn: !isPreview && email === null,
  };
}

/** Badge that the panel shows while ChatGPT can control the app. Null while ChatGPT control is off. */
export function chatGPTBadge({ state, last }: ChatGPTStatus): ChatGPTBadgeState | null {
  if (state === "off") return null;
  const { by = "", summary = "" } = last ?? {};
  return { isConnecting: state === "connecting", last: summary, lastInFull: by ? `${by}: ${summary}` : summary };
}

function statusLine({ state, email }: ChatGPTStatus): string {
  const who = email || "your Plandrel account";
  switch (state) {
    case "connecting":
      return "Connecting to the Plandrel…";
    case "on":
      return `On: ChatGPT, through the Plandrel as ${who}, can show things in Tessan's panel and build the quote.`;
    case "off":
      return email === null
        ? SIGN_IN_FIRST
        : `Off. Turned on, ChatGPT connected to the Plandrel as ${who} drives Tessan's panel.`;
  }
}
