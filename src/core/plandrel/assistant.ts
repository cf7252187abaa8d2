import { type JSONObject, JSONValue } from "../values/json";
import { trim } from "../values/text";
import type { PlandrelClient } from "./plandrelClient";
import { PlandrelError } from "./plandrelError";

const TIMEOUT = 120_000;

/** What the service's AI is called until the account says otherwise. */
export const AI_NAME = "Quorvel's AI";

/** A question for the AI that the company's service runs. The app has no key of its own. */
export interface AssistantRequest {
  readonly task: "draft" | "list" | "picture";
  readonly instructions: string;
  /** What there is to choose from, as text. */
  readonly catalog: string;
  readonly message: string;
  /** The JSON schema that the answer follows. */
  readonly schema: JSONObject;
  readonly image?: AssistantImage;
}

interface AssistantImage {
  readonly mediaType: string;
  /** Base64. */
  readonly data: string;
}

/** Who answers such questions: the service's AI, or the demo. */
export interface Assistant {
  /** "Quorvel's AI", as the person reads it. */
  readonly name: string;
  /**
   * Gives a text that should be JSON by the request's schema. It is outside input like any other. With `onText` it comes
   * also while it is written.
   */
  ask(request: AssistantRequest, signal: AbortSignal, onText?: (piece: string) => void): Promise<string>;
}

export async function askAssistant(
  client: PlandrelClient,
  { task, instructions, catalog, message, schema, image }: AssistantRequest,
  signal: AbortSignal,
  onText?: (piece: string) => void,
): Promise<string> {
  const stream = onText && client.canStream ? { onText, started: false } : null;
  const messages = [{ role: "user", content: message }];
  const body = {
    ...{ task, instructions, catalog, messages, schema },
    ...(image && { image: { mediaType: image.mediaType, data: image.data } }),
    ...(stream && { stream: true }),
  };
  const answer = await client.send(
    {
      ...{ method: "POST", path: "/api/tessan/assistant", scope: "assistant", timeout: TIMEOUT, body },
      ...(stream && { stream }),
    },
    signal,
  );
  const [text = "", stopReason = ""] = [answer.text, answer.stopReason].map(value => JSONValue.string(value) ?? "");
  const streamed = stream?.started ?? false;
  const refused = REFUSALS.get(stopReason);
  if (refused) throw new PlandrelError("refused", refused, { status: 200, code: stopReason, streamed });
  if (trim(text) !== "") return text;
  throw new PlandrelError("unavailable", "Quorvel's AI didn't answer. Try again.", { streamed });
}

const REFUSALS: ReadonlyMap<string, string> = new Map([
  ["refusal", "Quorvel's AI declined that request. Try saying it another way."],
  ["max_tokens", "The answer was too long. Try asking for less at once."],
]);
